import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { dialogs } from '@/shell/dialogs'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { rehabilitation, rows, startLists, twoCampusDoctor, countLine } from '../../../../test/lists'
import { answerMessage, buttonWith, tab } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, failNext } = await startLists()
const shownCounts = () => [...document.querySelectorAll('.states b')].map(count => count.textContent).join('')
const shownNames = () => rows().map(text => /[甲乙丙丁]/.exec(text)?.[0])

test('changing the urgency recounts and keeps the chosen state; a tapped count lists its departments', async () => {
  await signIn()
  await hospital.answer('GetHuiZhenBRList', [
    { BingRenXM: '甲', JiZhenBZ: '1', HuiZhenZT: 5, KeShiID: '1', KeShiMC: '骨科' },
    { BingRenXM: '乙', JiZhenBZ: '1', HuiZhenZT: 1, KeShiID: '2', KeShiMC: '儿科' },
    { BingRenXM: '丙', JiZhenBZ: '0', HuiZhenZT: 5, ChuangHao: 12 },
    { BingRenXM: '丁', JiZhenBZ: '0', HuiZhenZT: 5, ChuYuanBZ: '1' }
  ])
  open('html/Patient/HuiZhenBRList_win', { title: '会诊病人' })
  await expect.poll(shownCounts).toBe('(2)(1)(1)')
  expect(document.querySelectorAll('.row .icon-check')).toHaveLength(1)

  await tab(/已会诊人数/)
    .getByText('(1)')
    .click()
  await expect.poll(() => dialogs[0]).toMatchObject({ title: '已会诊', buttons: ['骨科: 1'] })
  await buttonWith('关闭').click()
  await expect.poll(shownNames).toEqual(['甲'])
  expect(shownCounts()).toBe('(2)(1)(1)')

  await tab('普通会诊').click()
  await expect.poll(shownCounts).toBe('(1)(1)(0)')
  await buttonWith(/丙/).click()
  expect(storage.get('床号')).toBe('12床')
})

test('a campus whose departments fail to load shows no rows or counts of the other campus', async () => {
  await signIn(twoCampusDoctor)
  await hospital.answer('GetHuiZhenBRList', [
    { BingRenXM: '甲', JiZhenBZ: '1', HuiZhenYSXM: '林', ShiFouCS: 1 }
  ])
  open('html/Patient/HuiZhenBRList_win', { title: '会诊病人' })
  await expect.poll(shownCounts).toBe('(1)(1)(1)(0)')
  await failNext('GetYongHuKS')
  await tab('桐川院区').click()
  await expect.poll(shownCounts).toBe('')
  expect(rows()).toEqual([])
  await buttonWith('加载失败，点击重试').click()
  await expect
    .poll(() => lastAsked('GetHuiZhenBRList'))
    .toMatchObject({ HuiZhenKS: rehabilitation.KeShiID, YuanQuID: '2' })
})

test.each([
  ['html/Patient/HuiZhenBRList_win', 'GetHuiZhenBRList'],
  ['html/Patient/ShouQuanBRList_win', 'GetShouQuanBRList']
])(
  '%s loads the departments if the phone has none, and offers a retry if that fails',
  async (pagePath, action) => {
    await signIn()
    preferences.set('UserDeptList', 'not a list')
    await hospital.answer(action, [{ BingRenXM: '甲', JiZhenBZ: '1' }])
    await failNext('GetYongHuKS')
    open(pagePath, { title: '列表' })
    await buttonWith('加载失败，点击重试').click()
    await expect.poll(shownNames).toEqual(['甲'])
  }
)

test('an authorised record opens with the authorising department and a readable admission time', async () => {
  await signIn()
  const RuYuanSJ = `/Date(${new Date(2023, 10, 15, 6, 13).getTime()}+0800)/`
  await hospital.answer('GetShouQuanBRList', [
    { BingRenXM: '甲', ShouQuanKSID: '77', RuYuanSJ, ChuYuanSJ: RuYuanSJ }
  ])
  open('html/Patient/ShouQuanBRList_win', { title: '授权病人' })
  await expect.poll(countLine).toBe('授权病人人数：1')
  await buttonWith(/甲.*出院/).click()
  expect((['科室ID', 'RuYuanRQ', '床号'] as const).map(key => storage.get(key))).toEqual([
    '77',
    '2023/11/15 06:13',
    ''
  ])
})

test('refusing an MDT needs a reason, which shows afterwards; consultations of the other system are read-only', async () => {
  const openFirstConsultation = () =>
    buttonWith(/会诊目的/)
      .first()
      .click()
  await signIn()
  open('html/Patient/MDTHuiZhen_win')
  await failNext('GetMDTXQ')
  await openFirstConsultation()
  await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
  await expect.element(buttonWith('不同意')).toBeDisabled()
  await buttonWith('加载失败，点击重试').click()
  await buttonWith('不同意').click()
  await expect.element(screen.getByText('请输入拒绝理由')).toBeVisible()
  await buttonWith('确定').click()
  await screen.getByPlaceholder('会诊意见或拒绝原因').fill('当日有手术')
  await buttonWith('返回').last().click()
  await answerMessage('会诊意见尚未提交', '取消')
  await buttonWith('不同意').click()
  await expect.element(screen.getByText('已拒绝该会诊')).toBeVisible()
  await buttonWith('确定').click()
  expect(await hospital.calls('UpdateMDTSP')).toMatchObject([
    { HuiZhenZT: '2', HuiZhenYJ: '', JuJueYY: '当日有手术' }
  ])

  open('html/Patient/MDTHuiZhen_win')
  await openFirstConsultation()
  await expect.element(screen.getByText(/不同意：当日有手术/)).toBeVisible()

  const previousCount = (await hospital.calls('GetMDTList')).length
  open('html/Patient/MDTHuiZhen_win')
  await hospital.answer('GetMDTXQ', { BRXM: '乙', huizhenzt: 0, HUIZHENYJ: '<p>建议&nbsp;抗凝</p>' })
  await expect.poll(() => hospital.calls('GetMDTList')).toHaveLength(previousCount + 1)
  await tab('his').click()
  await expect.poll(() => lastAsked('GetMDTList')).toMatchObject({ LeiBie: 2 })
  await expect.poll(() => document.querySelector('[aria-busy=true]')).toBeNull()
  await openFirstConsultation()
  await expect.element(screen.getByText('乙', { exact: true })).toBeVisible()
  await expect.element(screen.getByText('建议 抗凝', { exact: true })).toBeVisible()
  expect(await lastAsked('GetMDTXQ')).toEqual({ JLXH: expect.any(Number), LeiBie: 2 })
  expect(buttonWith('不同意').query()).toBeNull()
})
