import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { onEvent } from '@/shell/events'
import { answerNext } from '@/shell/testAnswers'
import { accounts, startApp } from '../../../test/app'
import { button } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const switchNamed = (name: string) => screen.getByRole('switch', { name })

test('each change is saved at once and sent to the 我的 tab; a failed one is undone', async () => {
  const sentSettings: unknown[] = []
  onEvent('refreshDoctorXiaoXiTX', reminderSettings => sentSettings.push(reminderSettings))
  const yongHuGRXX = {
    GongHao: '1003',
    JieShouXXTZ: '1',
    ShengYinZD: 0,
    MianDaRao: 1,
    KaiShiSJ: '',
    JieShuSJ: '7:00'
  }
  open('html/More/XiaoXiTXContainer', { yongHuGRXX })
  await expect.element(switchNamed('接收新消息通知')).toBeChecked()
  await expect.element(switchNamed('声音震动')).not.toBeChecked()

  answerNext('time', '00:05')
  await button('开始时间').click()
  await expect.element(button('开始时间 0:05')).toBeVisible()

  await hospital.fail('UpdateYiShengXX', { refuse: '系统维护中' })
  await switchNamed('声音震动').click()
  await button('确定').click()
  await expect.element(switchNamed('声音震动')).not.toBeChecked()

  await switchNamed('免打扰').click()
  await expect.element(button('开始时间')).toBeVisible()
  await expect.element(button('结束时间')).toBeVisible()

  const doctorParams = { YiShengID: '1003', ZiXunBZ: 1 }
  expect(await hospital.calls('UpdateYiShengXX')).toEqual([
    { ...doctorParams, KaiShiSJ: '0:05' },
    { ...doctorParams, ShengYinZD: '1' },
    { ...doctorParams, MianDaRao: '0' }
  ])
  const unchangedFields = { JieShouXXTZ: '1', ShengYinZD: '0' }
  expect(sentSettings).toEqual([
    { ...unchangedFields, MianDaRao: '1', KaiShiSJ: '0:05', JieShuSJ: '7:00' },
    { ...unchangedFields, MianDaRao: '0', KaiShiSJ: '', JieShuSJ: '' }
  ])
})
