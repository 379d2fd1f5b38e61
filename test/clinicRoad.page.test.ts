import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { drag } from '@/kit/testing'
import { appService } from '@/script/api'
import type { VisitSaveForm } from '@/script/rows/visit'
import { session } from '@/script/session'
import { answerNext } from '@/shell/testAnswers'
import { isWindowOpen } from '@/shell/windows'
import { finishVisit, quickTap, search, startClinic, quickAnswer } from './visit'

const { hospital, open, running, lastAsked, loadSettings } = await startClinic('13800002002')
const [appointment] = running
const count = async (action: string) => (await hospital.calls(action)).length

test('from the queue to a signed visit with a western and a herbal prescription', async () => {
  await appService.post('SynYWQDoctor', { doctorIdType: 'QT', uid: session('ShenFenZH') })
  await loadSettings()
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await screen.getByText(String(appointment.BingRenXM)).click()
  // After a minute, the signature is approved.
  await hospital.stepTime(61_000)

  await quickTap('A', '诊断名称')
  await search('s z')
  await quickTap('湿疹', '菜单', '开西药方', '新增药品', '药品名称')
  await search('lltd')
  await quickTap('氯雷他定片', '天数', '1', '2', '确定', '完成')
  await quickTap('菜单', '开草药方')
  await expect.element(screen.getByText('填写处方贴数等信息')).toBeVisible()
  await quickTap('新增药品', '名称')
  await search('ff')
  await quickTap('防风', '剂量', '9', '确定', '完成', '完成就诊')
  await quickAnswer('草药处方贴数不能为空')
  await quickTap('处方贴数', '贴数', '5', '确定', '用法', '水煎服', '完成')
  await finishVisit()
  await quickAnswer('请先下载医生签名证书')
  await quickTap('下载证书')
  await expect.element(screen.getByText('未设置签名')).toBeVisible()
  await quickTap('关闭')
  answerNext('getUserInfo', { endTime: 1, nowTime: 2, existsStamp: false })
  await finishVisit()
  await quickAnswer('医生签名证书已到期，请先更新', '取消')
  await finishVisit()
  await quickAnswer('请先设置医生签名')
  await screen.getByLabelText('签名区').click()
  await drag(screen.getByLabelText('签名区'), 80, 30)
  await quickTap('保存签名')
  await expect.element(screen.getByText('已设置签名')).toBeVisible()
  await quickTap('关闭')
  expect(await count('SynYWQRecipe')).toBe(0)

  answerNext('signData', { status: 7, message: '用户取消' })
  await finishVisit()
  await quickAnswer('用户取消(7)')
  expect(await count('UpdateZhenJian')).toBe(0)

  const finish = screen.getByText('完成就诊').element() as HTMLElement
  finish.click()
  finish.click()
  await quickAnswer('的就诊吗？')
  await quickAnswer('完成接诊成功')
  finish.click()
  expect(isWindowOpen('ydzj_MessMainContainer')).toBe(false)
  await expect
    .element(screen.getByRole('listitem').filter({ hasText: String(appointment.BingRenXM) }))
    .toHaveTextContent('已完成')
  expect([await count('SynYWQRecipe'), await count('UpdateZhenJian')]).toEqual([2, 1])

  expect(await lastAsked('SynYWQRecipe')).toMatchObject({ patientSex: appointment.XingBie })
  const saved = (await lastAsked('UpdateZhenJian')) as VisitSaveForm
  expect(saved).toMatchObject({
    JiuZhenID: appointment.JieZhenUID,
    YiShengJZSList: [{ GuoMinShi: '青霉素过敏' }],
    YiShengJZAList: [{ ZhenDuanMC: '湿疹', ICD10: 'L30.900' }],
    YiShengJZMList: [
      {
        ChuFangJE: '16.40',
        YiShengJZMXList: [
          {
            YaoPinMC: '氯雷他定片',
            YiCiJL: 10,
            YiCiJLDW: 'mg',
            GeiYaoFSMC: '口服',
            YongYaoTS: '12',
            ShuLiang: 2,
            ChuFangZH: 1
          }
        ]
      },
      {
        ChuFangJE: '18.90',
        ZhongYaoTS: '5',
        DaiJianBZ: '',
        YaoPinTSFFMC: '水煎服',
        YiShengJZMXList: [{ YaoPinMC: '防风', YiCiJL: '9', YiCiJLDW: '克' }]
      }
    ]
  })
  const [kept] = (await appService.postList('GetJiuZhenDJ', { JiuZhenID: appointment.JiuZhenID }))!
  expect(kept.yiShengJZMList).toEqual(saved.YiShengJZMList.map(one => ({ ...one, YiShengZT: '1' })))

  saved.YiShengJZMList[0].YiShengJZMXList[0].YiCiJL = 100
  void appService.post('UpdateZhenJian', saved)
  await quickAnswer('病历内容与签名不符')
})
