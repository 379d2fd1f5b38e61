import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { readSection } from '@/kit/visit/visitSections'
import { appService } from '@/script/api'
import type { FollowedPatientRow } from '@/script/rows/followUp'
import { session } from '@/script/session'
import { toasts } from '@/shell/dialogs'
import { storage } from '@/shell/storage'
import { openWindow, callPageFunction } from '@/shell/windows'
import { isOnTop } from '../../../../test/screen'
import { quickTap, startClinic, quickAnswer } from '../../../../test/visit'

const { hospital, open, running: runningAppointments, lastAsked } = await startClinic()
const [patient] = (await appService.postList<FollowedPatientRow>('GetHuanZheGZList', {}))!
const sees = (text: string) => expect.element(screen.getByText(text, { exact: true }).last()).toBeVisible()
const submitButton = screen.getByRole('button', { name: '开单', exact: true })
const countCalls = async (action: string) => (await hospital.calls(action)).length
const beginOrders = () => callPageFunction('BingRenXX', '', 'tabClick', 1)

async function openOrders(住院标志: number) {
  setAlliancePatient(patient, { 住院标志 })
  open('html/HuanZheGL/MyPatient/BingRenXX', { data: patient })
  await sees('挂号记录')
  beginOrders()
  await sees('检查单')
}

test('exams and labs are submitted once, and nothing of a visit is among them', async () => {
  storage.set('YDZJ_O', { XianBingShi: '别人的病史' })
  storage.set('YDZJ_E', { JianYanDList: [{ JianYanList: [{ YiLiaoMC: '别人的检验' }] }] })
  await openOrders(1)
  await quickTap('开单')
  expect([toasts[0].text, await countCalls('AddKaiDan')]).toEqual(['请至少添加一个检查单或检验单', 0])

  await quickTap('开检查单', '心电图', '心脏', '常规心电图', '新增', 'DR', '胸部', '胸部DR', '正位', '下一步')
  await sees('¥91.50')
  expect(await lastAsked('GetHisJianChaXMMX')).toEqual({
    CengJi: 1,
    FuLeiXH: '040101',
    LeiXingID: '04',
    ZhuYuanBZ: 1
  })
  await quickTap('确定开单')
  await quickAnswer('请输入病史说明')
  await quickTap('病史说明', '定期复查。', '确定开单', '开检验单', '血常规', '确定', '去开单', '确定开单')
  await hospital.fail('AddKaiDan', { refuse: '系统维护中' }, 1)
  await quickTap('开单')
  await quickAnswer('系统维护中')
  await quickTap('返回')
  await quickAnswer('返回将放弃当前开单信息', '取消')
  await quickTap('开单')
  await sees('(正位)胸部DR')
  await sees('预约检查检验单成功')
  expect(await lastAsked('AddKaiDan')).toMatchObject({
    ZhuYuanBZ: '1',
    BingRenID: patient.HuanZheID,
    JianChaD: { JianChaFY: '91.50' },
    JianYanDList: [{ JianYanFY: '15.00' }]
  })
  await quickTap('返回')
  await expect.element(submitButton).toBeDisabled()
  await quickTap('返回')
  await isOnTop('BingRenXX')
})

test('a visit and these orders do not change each other', async () => {
  await openOrders(0)
  await quickTap('开检验单', '尿常规', '确定', '去开单')
  await expect.element(screen.getByRole('heading', { name: `检验单详细 ${patient.XingMing}` })).toBeVisible()
  await quickTap('确定开单')
  expect(await hospital.calls('GetJianYanFLHMX')).toContainEqual({ ZhuYuanBZ: 0 })
  const [JieZhenJson] = runningAppointments
  openWindow({
    page: 'html/YiDongZj/ydzj_MessMainContainer',
    pageParam: { JieZhenUID: JieZhenJson.JiuZhenID, JieZhenJson }
  })
  await sees('主诉模板')
  await quickTap('菜单', '开检验单', '血常规', '确定', '去开单', '确定开单')
  beginOrders()
  await quickAnswer('请先完成或退出当前就诊')
  expect(readSection('E').JianYanDList).toMatchObject([{ JianYanList: [{ YiLiaoMC: '血常规' }] }])
  await quickTap('返回', '开单', '关闭')
  await isOnTop('BingRenXX')
  expect(await lastAsked('AddKaiDan')).toMatchObject({
    ZhuYuanBZ: null,
    JianYanDList: [{ JianYanList: [{ YiLiaoMC: '尿常规' }] }]
  })
})

test('a placed order is listed with its fees, and stays until it has been cancelled', async () => {
  await openOrders(0)
  await quickTap(
    '开检查单',
    'DR',
    '脊柱',
    '腰椎DR',
    '下一步',
    '病史说明',
    '定期复查。',
    '确定开单',
    '开单',
    '关闭'
  )
  open('html/DianZiKD/DianZiKD_win')
  await quickTap('检查检验')
  await screen
    .getByRole('button', { name: String(patient.XingMing) })
    .first()
    .click()
  await sees('检查项目(1)')
  await expect.element(screen.getByText(/^身份证：\s*\d{4}\*{10}\w{4}$/).last()).toBeVisible()
  expect(screen.getByText('胶片费').query()).toBeNull()
  await quickTap('费用明细')
  await sees('￥12.50 * 1')
  await hospital.fail('CancelKaiDan', { refuse: '已执行' }, 1)
  await quickTap('取消')
  await quickTap('确定')
  await quickAnswer('已执行')
  await quickTap('取消')
  await quickTap('确定')
  await isOnTop('DianZiKD_win')
  expect(JSON.stringify(await appService.post('GetKaiDanList', {}))).not.toContain('腰椎DR')
})

test.each([
  ['挂号', '内分泌科', '心血管内科', 'SaveGuaHaoYYTH', () => ({ JIGOUDM: session('CS_HospitalID') }), [1, 0]],
  ['床位', '8B区', '6A区', 'RuYuanSQQX', () => ({ RuYuanKSMC: '内分泌科' }), [0, 1]]
])(
  '%s: only a future booking can be cancelled, and only its list reloads',
  async (tabName, futureBooking, pastBooking, action, getExpectedParams, expectedReloads) => {
    const buttonNamed = (name: string) => screen.getByRole('button', { name })
    const countListCalls = () => Promise.all(['GetGuaHaoYYXX', 'GetHisRuYuanSQLB'].map(countCalls))
    const countsOnceOpen = (await countListCalls()).map(callCount => callCount + 1)
    open('html/DianZiKD/DianZiKD_win')
    await expect.poll(countListCalls).toEqual(countsOnceOpen)
    await quickTap(tabName)
    await buttonNamed(pastBooking).click()
    await sees('身份证：')
    expect(buttonNamed('取消').query()).toBeNull()
    await quickTap('返回')
    await buttonNamed(futureBooking).click()
    await sees('取消')
    await quickTap('取消')
    await quickTap('确定')
    await expect.element(buttonNamed(pastBooking)).toBeVisible()
    await expect.element(buttonNamed(futureBooking)).not.toBeInTheDocument()
    expect(await lastAsked(action)).toMatchObject({ ...getExpectedParams(), ZhiGongGH: session('ZhiGongID') })
    expect((await countListCalls()).map((newCount, index) => newCount - countsOnceOpen[index])).toEqual(
      expectedReloads
    )
  }
)
