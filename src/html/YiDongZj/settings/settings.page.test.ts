import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { appService } from '@/script/api'
import { prepareOnlineClinic } from '@/script/start/clientSettings'
import { goBack } from '@/shell/windows'
import { startApp } from '../../../../test/app'
import { button, isOnTop } from '../../../../test/screen'
import { quickAnswer } from '../../../../test/visit'

const { hospital, signIn, open } = await startApp()
await signIn('13800002002')
prepareOnlineClinic()

const openSettings = () => open('html/YiDongZj/ydzj_SheZhiContainer')
const choice = (name: string) => screen.getByRole('radio', { name, exact: true })
const saves = () => hospital.calls('UpdateYiShengXX')

test('a status needs a department, and a save sends all settings', async () => {
  await hospital.answer('GetYiShengXXList', [{ KeShiMC: '', YiShengJS: '简介', QiTa: 7 }], 2)
  openSettings()
  await choice('忙碌').click()
  await quickAnswer('请选择坐诊科室')
  expect(await saves()).toEqual([])

  await button('坐诊科室').click()
  await screen.getByPlaceholder('请输入拼音码搜索').fill('qk yx')
  await expect.element(screen.getByRole('listitem')).toHaveLength(1)
  await button('全科医学科').click()
  await expect.element(button('坐诊科室 全科医学科')).toBeVisible()
  await hospital.answer('GetYiShengXXList', await saves())
  await choice('忙碌').click()
  await expect.element(choice('忙碌')).toBeChecked()
  const allSettings = { KeShiID: '10070201', KeShiMC: '全科医学科', CaoZuoZT: 2, YiShengJS: '简介', QiTa: 7 }
  expect([(await saves()).at(-1), clinicSettings()]).toEqual([allSettings, allSettings])
})

test('a change of status keeps what was changed elsewhere and what is being typed', async () => {
  const textField = (name: string) => screen.getByRole('textbox', { name, exact: true })
  openSettings()
  await textField('医生擅长').fill('起搏器')
  await appService.post('UpdateYiShengXX', { YiShengJS: '在电脑上写的', YiShengSC: '电生理' })
  await choice('在线').click()
  await expect.element(choice('在线')).toBeChecked()
  await expect.element(textField('医生简介')).toHaveValue('在电脑上写的')
  await expect.element(textField('医生擅长')).toHaveValue('起搏器')
  expect((await saves()).at(-1)).toMatchObject({
    CaoZuoZT: 1,
    YiShengJS: '在电脑上写的',
    YiShengSC: '电生理'
  })
  await choice('忙碌').click()
  await expect.element(choice('忙碌')).toBeChecked()
  await textField('医生简介').fill('在手机上写的')
  await button('保存医生简介').click()
  await quickAnswer('保存成功')
  expect((await saves()).at(-1)).toMatchObject({ YiShengJS: '在手机上写的', YiShengSC: '电生理' })
  await button('返回').click()
  await quickAnswer('医生介绍尚未保存', '取消')
  await button('保存医生擅长').click()
  await quickAnswer('其他设备：电生理', '其他设备的')
  await quickAnswer('保存成功')
  await expect.element(textField('医生擅长')).toHaveValue('电生理')
  await textField('医生擅长').fill('电生理，起搏器')
  const loadCalls = () => hospital.calls('GetYiShengXXList')
  const previousCount = (await loadCalls()).length
  await button('保存医生擅长').click()
  await quickAnswer('保存成功')
  expect(await loadCalls()).toHaveLength(previousCount + 1)
  expect((await saves()).at(-1)).toMatchObject({ CaoZuoZT: 2, YiShengSC: '电生理，起搏器' })
})

test('a failed load keeps the stored settings and offers nothing to save; a failed save moves no mark', async () => {
  const storedSettings = clinicSettings()
  await hospital.fail('GetYiShengXXList', { cut: true })
  openSettings()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  expect([clinicSettings(), choice('在线').elements()]).toEqual([storedSettings, []])

  await button('加载失败，点击重试').click()
  await hospital.fail('UpdateYiShengXX', { refuse: '系统维护中' })
  await choice('离线').click()
  await quickAnswer('系统维护中')
  await expect.element(choice('忙碌')).toBeChecked()
})

test('a new announcement becomes the current one, until it is deleted', async () => {
  const longestText = '停'.repeat(50)
  openSettings()
  await expect.element(choice('在线')).toBeVisible()
  await button('编辑').click()
  for (const [text, refusal] of [
    [`${longestText}诊`, '不得超过50字  请重新输入'],
    ['', '公告不能为空']
  ]) {
    await quickAnswer('添加新公告', '确定', text)
    await quickAnswer(refusal)
    await button('新增').click()
  }
  await quickAnswer('添加新公告', '确定', longestText)
  await quickAnswer('新增公告成功')
  await expect.poll(() => clinicSettings().GongGao).toBe(longestText)

  await hospital.fail('GetGongGaoXX', { refuse: '系统维护中' })
  await button(`删除 ${longestText}`).click()
  await quickAnswer('确定删除该公告吗？')
  await quickAnswer('系统维护中')
  goBack()
  await button('加载失败，点击重试').click()
  await expect.poll(() => clinicSettings().GongGao).toBe('')
})

test('the schedule ends with Sunday, and is not saved before it has been loaded', async () => {
  await hospital.fail('GetYiShengPB', { cut: true })
  open('html/YiDongZj/ydzj_SheZhiPBContainer')
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await expect.element(button('保存')).toBeDisabled()

  const sundayEvening = { XingQi: '0', BanCi: '3' }
  await hospital.answer('GetYiShengPB', [sundayEvening, { XingQi: '7', BanCi: '1' }, { XingQi: 2, BanCi: 4 }])
  await button('加载失败，点击重试').click()
  await expect.element(button('星期日晚上')).toHaveTextContent('在线')
  await button('星期一下午').click()
  await button('返回').click()
  await quickAnswer('排班尚未保存', '取消')
  // Wednesday morning was added at a computer meanwhile.
  await hospital.answer('GetYiShengPB', [sundayEvening, { XingQi: 3, BanCi: 1 }])
  await button('保存').click()
  await quickAnswer('保存成功')
  const [{ YiShengPBList }] = await hospital.calls('SaveYiShengPB')
  expect(YiShengPBList).toEqual([{ XingQi: '1', BanCi: '2' }, { XingQi: '3', BanCi: '1' }, sundayEvening])
})

test('an application for a signature is checked, reviewed, and can be made again when refused', async () => {
  const identityField = screen.getByPlaceholder('请输入18位身份证号')
  openSettings()
  await button('医生签名 未申请').click()
  await button('申请').click()
  await quickAnswer('请输入资格证号')
  await button(/资格证类别/).click()
  await button('其它').click()
  for (const length of [17, 19]) {
    await identityField.fill('1'.repeat(length))
    await button('申请').click()
    await quickAnswer('请输入18位身份证号')
  }
  await identityField.fill('1'.repeat(18))
  await button('申请').click()
  await isOnTop('ydzj_SheZhiContainer')
  await expect.poll(() => clinicSettings().YiShengQMZT).toBe('-1')

  await hospital.stepTime(120_000)
  openSettings()
  await button('医生签名 申请拒绝').click()
  await expect.element(screen.getByText('拒绝原因: 身份证号与人事档案不符')).toBeVisible()
  await expect.element(identityField).toHaveValue('1'.repeat(18))
})
