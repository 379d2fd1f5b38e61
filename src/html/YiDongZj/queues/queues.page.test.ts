import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { chosenAppointment, openChat } from '@/kit/clinic/appointment'
import { openVisitRecord } from '@/kit/visit/openVisit'
import { appService } from '@/script/api'
import type { Appointment, PatientProfile } from '@/script/rows/clinic'
import { prepareOnlineClinic } from '@/script/start/clientSettings'
import { fieldsAsValues } from '@/script/testing'
import { dialogs, toasts } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { goBack, isWindowOpen, openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { button, isOnTop, pressBack, tab } from '../../../../test/screen'
import { quickAnswer } from '../../../../test/visit'

const { hospital, signIn, open, lastAsked } = await startApp()
await signIn(accounts.clinicDoctor)
prepareOnlineClinic()
// The pages that the queues open have tests of their own.
const emptyPage = { render: () => null }
registerPages({ 'html/YiDongZj/ydzj_MessMainContainer': emptyPage, 'html/BingRenXx/BingRenList': emptyPage })

beforeEach(() =>
  (['ydzj_SheZhi', 'ydzj_wl_choosetype', 'ydzj_wlpy_choosetype'] as const).forEach(storage.remove)
)

const rows = () => screen.getByRole('listitem')
const loadQueue = async () => (await appService.postList<Appointment>('GetYuYueJL', { DangQianYe: 1 }))!
const appointmentOn = (day: number, BingRenXM: string, DangQianZT: number) => ({
  BingRenXM,
  DangQianZT,
  YuYueSJ: `/Date(${new Date(2026, 2, day, 9).getTime()})/`
})

test('a queue loads as soon as the doctor has set a department, not before', async () => {
  await hospital.answer('GetYiShengXXList', [{ KeShiID: '' }], 2)
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await expect.poll(() => hospital.calls('GetYiShengXXList')).toHaveLength(2)
  await quickAnswer('未设置坐诊科室,请先前往设置', '取消')
  await expect.element(screen.getByText('未设置坐诊科室')).toBeVisible()
  expect(await hospital.calls('GetYuYueJL')).toEqual([])

  await button('接诊设置 离线').click()
  await expect.element(screen.getByRole('radio', { name: '在线', exact: true })).toBeChecked()
  goBack()
  await expect.element(button(/已预约/).first()).toBeVisible()
  await expect.element(button('接诊设置 在线')).toBeVisible()
})

test('a category also finds patients of later pages, and each day has one heading', async () => {
  await hospital.answer(
    'GetYuYueJL',
    Array.from({ length: 12 }, (_, index) => appointmentOn(4, `甲${index}`, 2))
  )
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await expect.element(screen.getByRole('heading', { name: '2026-03' })).toHaveLength(1)

  await hospital.answer('GetYuYueJL', [appointmentOn(3, '乙', 0)])
  await button('分类筛选').click()
  await quickAnswer('分类筛选', '已预约')
  await expect.element(rows()).toHaveLength(1)
  await expect.element(rows()).toHaveTextContent('乙')
  await button('分类筛选 (已预约)').click()
  await quickAnswer('分类筛选', '已取消')
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
})

test('on iOS each queue keeps a category of its own', async () => {
  system.platform = 'ios'
  onTestFinished(() => void (system.platform = 'android'))
  open('html/YiDongZj/ydzj_BingRenListPY_win')
  await button('分类筛选').click()
  await button('接诊中').click()
  await expect.element(rows()).toHaveLength(1)
  expect([storage.get('ydzj_wlpy_choosetype'), storage.get('ydzj_wl_choosetype')]).toEqual([
    '接诊中',
    undefined
  ])
  // Waits until the list has also searched its later pages.
  await expect.poll(() => document.querySelector('[aria-busy=true]')).toBeNull()
})

test('a late first page shows no row twice; of 500 rows only those in sight are drawn', async () => {
  const appointments = Array.from({ length: 500 }, (_, index) => appointmentOn(4, `病人${index}号`, 4))
  await hospital.answer('GetYuYueJL', appointments, 2)
  await hospital.hold('GetYuYueJL', 1)
  const previousCount = (await hospital.calls('GetYuYueJL')).length
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await expect.poll(() => hospital.calls('GetYuYueJL')).toHaveLength(previousCount + 1)
  sendEvent('update_WLBRList')
  await expect.poll(() => hospital.calls('GetYuYueJL')).toHaveLength(previousCount + 2)
  await expect.element(button(/病人0号/)).toBeVisible()
  await hospital.release('GetYuYueJL', 0)
  expect(rows().elements().length).toBeLessThan(30)
  expect(await lastAsked('GetYuYueJL')).toMatchObject({ DangQianYe: 1 })
})

test('if the settings fail to load, the repeat queue uses the stored department', async () => {
  storage.set('ydzj_SheZhi', { KeShiID: '7', YiShengQMZT: '2' })
  const previousCount = (await hospital.calls('GetYiShengXXList')).length
  await hospital.fail('GetYiShengXXList', { status: 500 }, 3)
  // The second page equals the first, which means that there are no more.
  await hospital.answer('GetYuYueJL', [appointmentOn(4, '甲', 2)], 2)
  open('html/YiDongZj/ydzj_BingRenListPY_win')
  await expect.poll(() => hospital.calls('GetYiShengXXList')).toHaveLength(previousCount + 3)
  await expect.element(rows()).toHaveLength(1)
  expect(await lastAsked('GetYuYueJL')).toMatchObject({ YuYueKSID: '7', ZiXunFS: 2 })
})

test('a request to open the online tab counts only once, even if the doctor may not use it', async () => {
  await hospital.answer('GetYiShengZJQX', [])
  await hospital.answer('GetYiShengXXList', [])
  storage.set('ydzj_gowhere', '1')
  open('html/YiDongZj/ydzj_BingRenList_win')
  await quickAnswer('未设置坐诊科室,是否前往设置？', '取消')
  expect([storage.get('ydzj_gowhere'), dialogs.length]).toEqual(['0', 0])
  await expect.element(tab('住院病人')).toHaveAttribute('aria-selected', 'true')
  await expect.element(tab('复诊配药')).toBeDisabled()

  storage.set('ydzj_gowhere', '1')
  open('html/YiDongZj/ydzj_BingRenList_win')
  await expect.element(button(/已预约/).first()).toBeVisible()
  expect(dialogs).toEqual([])
})

test("an outpatient's record stays about that outpatient after another patient's chat was opened", async () => {
  open('html/YiDongZj/ydzj_BingRenListMZ_win')
  await expect.element(button(/挂号时间/).first()).toBeVisible()
  await tab('预约病人').click()
  await expect.element(button(/预约时间/).first()).toBeVisible()
  await tab('当日病人').click()
  await rows().first().click()
  await isOnTop('ydzj_MessMainContainer')
  expect(await hospital.calls('GetMenZhenBRList')).toHaveLength(1)
  expect(topWindow().pageParam).toMatchObject({ type: 'MZBR', JieZhenJson: { JiuZhenKH: '80000041' } })

  openChat((await loadQueue())[0])
  expect(chosenAppointment().JiuZhenKH).toBe('80000001')
  goBack()
  expect(chosenAppointment().JiuZhenKH).toBe('80000041')
})

test('a patient with two cards is accepted by the chosen one', async () => {
  const [profile] = (await appService.postList<PatientProfile>('GetBingRenDA', { ShenFenZH: '80000064' }))!
  open('html/YiDongZj/ydzj_BingRenListPY_win')
  await expect.element(button('接诊设置 在线')).toBeVisible()
  await button('新增接诊').click()
  await screen.getByPlaceholder('请输入医保卡号或身份证号').fill(String(profile.ShenFenZH))
  await button('下一步').click()
  await quickAnswer('请选择就诊卡', '80000065')
  await button('接诊').click()
  await isOnTop('root')
  expect((await loadQueue())[0]).toMatchObject({ JiuZhenKH: '80000065', BingRenLB: '自费', DangQianZT: '2' })
})

test('an unreadable answer is reported again after each new attempt', async () => {
  open('html/YiDongZj/ydzj_AddBingRenContainer')
  await screen.getByPlaceholder('请输入医保卡号或身份证号').fill('80000064')
  await hospital.fail('GetBingRenDA', { status: 200, body: '' }, 2)
  for (let attempt = 0; attempt < 2; attempt++) {
    await button('下一步').click()
    await expect.poll(() => toasts.splice(0).map(({ text }) => text)).toEqual(['服务器的回复无法读取'])
  }
})

test('accepting a patient by card closes no editor with unsaved text', async () => {
  open('html/YiDongZj/ydzj_S_GuoMingSContainer')
  await button('海鲜').click()
  openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenContainer' })
  openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenQRContainer', pageParam: { BingRenXx: {} } })
  await hospital.answer('SaveYiShengJZ', '', 1)
  await button('接诊').click()
  await isOnTop('ydzj_S_GuoMingSContainer')
})

test('a patient found by card is accepted with the identity number on file', async () => {
  const BingRenXx = fieldsAsValues('BingRenID', 'JiuZhenKH', 'ShenFenZH')
  open('html/YiDongZj/ydzj_AddBingRenQRContainer', { cardNo: '80000060', BingRenXx })
  await hospital.answer('SaveYiShengJZ', '', 1)
  await button('接诊').click()
  await expect.poll(() => lastAsked('SaveYiShengJZ')).toMatchObject(BingRenXx)
})

test('no age is read from a card number; without a department the hospital refuses', async () => {
  open('html/YiDongZj/ydzj_AddBingRenQRContainer', { cardNo: '80000060', BingRenXx: { BingRenID: '700060' } })
  await button('接诊').click()
  await quickAnswer('请先设置坐诊科室')
  expect(await lastAsked('SaveYiShengJZ')).toMatchObject({ ShenFenZH: '80000060', NianLing: '' })
})

test('a repeat request that names visit 0 as the earlier one shows the drugs of the last visit', async () => {
  const zishuXx = { BingRenXM: '田秀兰', JiuZhenKH: '80000002', FuZhenYJZID: '0' }
  const drug = { YaoPinMC: '二甲双胍', ShuLiang: 3, DanWei: '片', BaoZhuangDW: '盒' }
  await hospital.answer('GetJiuZhenJLAXX', [{ yiShengJZMList: [{ YiShengJZMXList: [drug] }] }], 1)
  open('html/YiDongZj/ydzj_ZiShu_win', { zishuXx })
  await expect.element(screen.getByText('上次就诊配药信息')).toBeVisible()
  await expect.element(screen.getByText('3盒')).toBeVisible()
  expect(await lastAsked('GetJiuZhenJLAXX')).toEqual({ JiuZhenKH: '80000002', ShiFouZJYC: '1' })
})

test.each([
  ['510002', /每次80mg/],
  ['', '没有就诊卡号，无法查询']
])(
  'without a card number, only the earlier visit "%s" that the request names has drugs',
  async (FuZhenYJZID, text) => {
    open('html/YiDongZj/ydzj_ZiShu_win', { zishuXx: { BingRenXM: '陆平', FuZhenYJZID } })
    await expect.element(screen.getByText(text)).toBeVisible()
  }
)

test('a repeat request shows the former drugs, and opens the record once accepted, but not over another visit', async () => {
  open('html/YiDongZj/ydzj_BingRenListPY_win')
  await screen.getByText('已预约').first().click()
  await expect.element(screen.getByText('口服/每日一次/每次80mg')).toBeVisible()
  await hospital.hold('SaveYiShengJZForBR', 1)
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await expect.poll(() => lastAsked('SaveYiShengJZForBR')).toBeDefined()
  const otherVisit = { JieZhenJson: { YuYueJLUID: 'other', BingRenXM: '别人' } }
  openWindow({ page: 'html/YiDongZj/ydzj_MessMainContainer', pageParam: otherVisit, animation: 'none' })
  const previousCount = (await hospital.calls('GetYuYueJL')).length
  await hospital.release('SaveYiShengJZForBR', 0)
  await expect.poll(async () => (await hospital.calls('GetYuYueJL')).length).toBeGreaterThan(previousCount)
  expect(topWindow().pageParam).toEqual(otherVisit)
  await pressBack()
  await expect.poll(() => topWindow().pageParam).toHaveProperty('First')
  await isOnTop('ydzj_MessMainContainer')
  expect(isWindowOpen('ydzj_ZiShu_win')).toBe(false)
  const { GuaHaoID } = (await loadQueue()).find(row => row.JiuZhenKH === '80000002')!
  expect(topWindow().pageParam).toMatchObject({ First: true, JieZhenJson: { GuaHaoID, DangQianZT: '2' } })
})

test('an accepted request closes, even if the doctor stays with unsaved text instead of opening the record', async () => {
  open('html/YiDongZj/ydzj_S_GuoMingSContainer')
  await button('海鲜').click()
  openWindow({ page: 'html/YiDongZj/ydzj_BingRenListPY_win', reload: true })
  await button(/已预约/)
    .first()
    .click()
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await quickAnswer('过敏史尚未保存', '取消')
  await isOnTop('ydzj_BingRenListPY_win')
  expect(isWindowOpen('ydzj_S_GuoMingSContainer')).toBe(true)
})

test('a refusal sends the card number if the patient has no id; a failed one changes nothing and keeps its reason', async () => {
  const bookedAppointment = (await loadQueue()).findLast(row => row.DangQianZT === '0')!
  open('html/YiDongZj/ydzj_ZiShuContainer', { zishuXx: { ...bookedAppointment, BingRenID: '' } })
  await hospital.fail('UpdateYuYueJL', { refuse: '系统维护中' })
  await button('拒绝').click()
  await quickAnswer('拒绝原因', '确定', '请到急诊')
  await quickAnswer('系统维护中')
  await button('拒绝').click()
  await expect.element(screen.getByRole('textbox', { name: '拒绝原因' })).toHaveValue('请到急诊')
  await userEvent.keyboard('{Enter}')
  await isOnTop('root')
  expect(await lastAsked('UpdateYuYueJL')).toMatchObject({
    JuJueYY: '请到急诊',
    BingRenID: bookedAppointment.JiuZhenKH
  })
})

test('an accepted request is saved with the data that it was made with', async () => {
  const requestFields = fieldsAsValues(
    'BingRenSJH',
    'BingRenXM',
    'JiuZhenKH',
    'ShenFenZH',
    'WenZhenSJ',
    'YouXiaoSJ'
  )
  open('html/YiDongZj/ydzj_ZiShuContainer', { zishuXx: { ...requestFields, DangQianZT: '0' } })
  await hospital.answer('SaveYiShengJZForBR', '', 1)
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await expect.poll(() => lastAsked('SaveYiShengJZForBR')).toMatchObject(requestFields)
})

test('accepting an appointment opens the record in place of the self-report', async () => {
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await screen.getByText('已预约').first().click()
  await isOnTop('ydzj_ZiShuContainer')
  const previousCount = (await hospital.calls('GetYuYueJL')).length
  await hospital.fail('SaveYiShengJZForBR', { broken: true })
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await quickAnswer('请先核对')
  await expect.poll(async () => (await hospital.calls('GetYuYueJL')).length).toBe(previousCount + 1)
  await hospital.answer('SaveYiShengJZForBR', '')
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await expect.poll(() => isWindowOpen('ydzj_ZiShuContainer')).toBe(false)
  await isOnTop('ydzj_MessMainContainer')
})

test('a visit that was edited at a computer opens instead of being completed with an empty record', async () => {
  const zishuXx = (await loadQueue()).findLast(row => row.DangQianZT === '0')!
  open('html/YiDongZj/ydzj_ZiShuContainer', { zishuXx })
  const acceptedAppointment = { ...zishuXx, GuaHaoID: 'GH7', DangQianZT: '2' }
  await hospital.answer('GetYuYueJL', [acceptedAppointment], 1)
  const savedVisit = [{ yiShengJZMList: [{ YiShengJZMXList: [{ YaoPinID: '2001' }] }] }]
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', savedVisit, 1)
  await button('完成').click()
  await quickAnswer('确认完成吗？')
  await quickAnswer('本次就诊已有病历')
  await isOnTop('ydzj_MessMainContainer')
  expect(topWindow().pageParam).toMatchObject({ JieZhenJson: acceptedAppointment })
  expect(isWindowOpen('ydzj_ZiShuContainer')).toBe(false)
  expect(await hospital.calls('UpdateZhenJian')).toEqual([])
})

test('the search for a patient who has left the queue ends when the last page comes again', async () => {
  const [otherAppointment, bookedAppointment] = await loadQueue()
  open('html/YiDongZj/ydzj_ZiShuContainer', {
    zishuXx: { ...bookedAppointment, YuYueJLUID: 'gone', GuaHaoID: '' }
  })
  const previousCount = (await hospital.calls('GetYuYueJL')).length
  await hospital.answer('GetYuYueJL', [otherAppointment], 2)
  await hospital.answer('UpdateZhenJian', [], 1)
  await button('完成').click()
  await quickAnswer('确认完成吗？')
  await isOnTop('root')
  expect(await hospital.calls('GetYuYueJL')).toHaveLength(previousCount + 2)
})

test('a late answer to 接诊 does not open a visit that the doctor has already opened and left', async () => {
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await screen.getByText('已预约').first().click()
  await isOnTop('ydzj_ZiShuContainer')
  const previousCount = (await hospital.calls('SaveYiShengJZForBR')).length
  await hospital.answer('SaveYiShengJZForBR', '')
  await hospital.hold('SaveYiShengJZForBR', 1)
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await expect.poll(async () => (await hospital.calls('SaveYiShengJZForBR')).length).toBe(previousCount + 1)
  openVisitRecord({ JieZhenUID: '', JieZhenJson: { ...chosenAppointment(), DangQianZT: '2', GuaHaoID: 7 } })
  await isOnTop('ydzj_MessMainContainer')
  goBack()
  await hospital.release('SaveYiShengJZForBR', 0)
  await isOnTop('ydzj_BingRenListWL_win')
})

test('at the online hospital a visit is a chat, completed from the self-report', async () => {
  await signIn('13800002016')
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  await screen.getByText('已预约').first().click()
  await button('接诊').click()
  await quickAnswer('确认接诊吗？')
  await isOnTop('ydzj_ChatContainer')
  goBack()
  await button('完成').click()
  await quickAnswer('确认完成吗？')
  await isOnTop('ydzj_BingRenListWL_win')
  await expect.element(rows().first()).toHaveTextContent('已完成')
})
