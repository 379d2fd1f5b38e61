import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { cardsOf } from '@/kit/orders/record'
import { drag } from '@/kit/testing'
import { readSection, storeEditedSection } from '@/kit/visit/visitSections'
import { appService } from '@/script/api'
import type { Appointment } from '@/script/rows/clinic'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { isOnTop } from '../../../../test/screen'
import { finishVisit, quickTap, search, startClinic, quickAnswer } from '../../../../test/visit'

const {
  hospital,
  open,
  openVisit,
  running: runningAppointments,
  repeat: repeatAppointment,
  lastAsked
} = await startClinic()
const [firstAppointment, secondAppointment] = runningAppointments
const cards = () => cardsOf(readSection('E'))
const itemNames = () => cards().map(({ items }) => items.map(item => item.XiangMuMC ?? item.YiLiaoMC))
const sees = (text: string) => expect.element(screen.getByText(text, { exact: true }).last()).toBeVisible()
const barShows = (text: string) => expect.element(screen.getByRole('button', { name: text })).toBeVisible()
const tickedTexts = () =>
  screen
    .getByRole('checkbox', { checked: true })
    .elements()
    .map(row => row.textContent)

async function openOrders(appointment: Appointment) {
  await openVisit(appointment)
  await quickTap('E')
  await sees('治疗单')
}

async function swipeAway(name: string) {
  const row = screen.getByText(name, { exact: true }).last()
  await expect.element(row).toBeVisible()
  row.element().scrollIntoView({ block: 'center' })
  await drag(row, -70)
  row.element().closest('.swipe-row')!.querySelector<HTMLElement>('.swipe-actions button')!.click()
}

test('exams are chosen with their own body parts, priced, and edited again', async () => {
  await openVisit(firstAppointment)
  sendEvent('O_changeMess', { name: 'xianbings', mess: '跌倒后肩痛' })
  await hospital.fail('GetJianChaFYMX', { refuse: '计价失败' })
  await quickTap('菜单', '开检查单', 'CT', '四肢', '骨三维重建', '髋', '肩', '下一步', '左侧', '下一步')
  await quickAnswer('计价失败')
  await quickAnswer('获取检查项目费用出错')
  await quickTap('确定开单')
  await quickAnswer('(肩、髋)(左侧)骨三维重建 未能添加', '取消')
  await quickTap('(肩、髋)(左侧)骨三维重建 未能添加')
  await sees('(肩、髋)(左侧)骨三维重建')
  await quickTap('新增', 'CT', '四肢', '骨三维重建', '肘', '下一步', '下一步')
  await quickAnswer('已经开过该检查项目,不允许重复开立')
  await quickTap('新增', 'CT', '四肢', '骨三维重建', '踝', '下一步', '返回', '返回', '膝关节CT平扫', '下一步')
  await sees('¥467.00')
  await quickTap('返回')
  await quickAnswer('返回将放弃当前检查单信息', '取消')
  await hospital.fail('GetJianChaFYMX', { refuse: '计价失败' }, 2)
  for (const taps of [['不收胶片费', '是'], ['确定开单']]) {
    await quickTap(...taps)
    await quickAnswer('计价失败')
    await quickAnswer('获取检查项目费用出错')
  }
  expect(cards()).toEqual([])
  await quickTap('确定开单')
  await isOnTop('ydzj_MessMainContainer')
  const JianChaList = [
    { XiangMuMC: '(肩、髋)(左侧)骨三维重建', BuWeiMC: '肩、髋', FangXiangMCXZ: '左侧', DanJia: '258.50' },
    { XiangMuMC: '膝关节CT平扫', BuWeiMC: '', FangXiangMCXZ: '' }
  ]
  expect(readSection('E').JianChaD).toMatchObject({
    JianChaList,
    JiaoPianF: '0',
    JianChaFY: '430.00',
    BingShiSM: '跌倒后肩痛'
  })

  await hospital.answer('GetJianChaFYMX', [], 1)
  await quickTap('开检查单', '新增', 'CT', '头部', '血管成像', '头颅CTA', '头颅CTA 未能添加')
  await sees('¥930.70')
  await screen.getByPlaceholder('输入病史说明').fill('')
  await quickTap('确定开单')
  await quickAnswer('请输入病史说明')
  await quickTap('病史说明', '定期复查。', '确定开单')
  expect(cards()).toHaveLength(1)
  expect(readSection('E').JianChaD).toMatchObject({
    JianChaList: [...JianChaList, { XiangMuMC: '头颅CTA' }],
    BingShiSM: '定期复查。'
  })
})

test('an order begun for one patient does not continue for the next', async () => {
  await openOrders(firstAppointment)
  await quickTap('开检查单', '心电图', '心脏', '常规心电图')
  await sees('共1个检查项目，合计:')
  openWindow({
    page: 'html/YiDongZj/ydzj_MessMainContainer',
    pageParam: { JieZhenUID: secondAppointment.JiuZhenID, JieZhenJson: secondAppointment }
  })
  await sees('主诉模板')
  await quickTap('E', '开检查单', 'B超', '心脏', '心脏彩超', '病史说明', '定期复查。', '确定开单')
  expect(itemNames()).toEqual([['心脏彩超']])
})

test('in a long list, an exam without a code is found at its end, and the others by their code', async () => {
  await openOrders(firstAppointment)
  await quickTap('开检查单', 'CT')
  await sees('头部')
  const examRows = Array.from({ length: 35 }, (_, index) => ({
    XiangMuMC: `项目${index + 1}`,
    PinYinMa: index === 34 ? null : index === 30 ? 'XAB' : 'XM'
  }))
  await hospital.answer('GetJianChaXMMX', examRows, 1)
  await quickTap('头部')
  await sees('项目1')
  const frame = screen.getByText('项目1', { exact: true }).element().closest('[data-page]')!
  frame.scrollTop = frame.scrollHeight
  await sees('项目35')
  await screen.getByPlaceholder('通过拼音码搜索').fill('a b')
  await sees('项目31')
})

test('deleting an exam prices the rest, charged exams stay, and a late price restores no deleted order', async () => {
  await openOrders(firstAppointment)
  const JianChaList = ['010101', '010102', '010201', '010301'].map((code, index) => ({
    XiangMuID: `01${code}`,
    XiangMuMC: `检查${index}`,
    ShouFeiSB: index ? 0 : 1
  }))
  storeEditedSection('E', { JianChaD: { JianChaList, JianChaFYMXRList: [{ DanJia: 999, ShuLiang: 1 }] } })
  sendEvent('ydzj_E_refresh')
  await swipeAway('检查0')
  await quickAnswer('已收费,不允许修改')
  await quickTap('检查单', '删除')
  await quickAnswer('含已收费项目,不允许修改')
  await quickTap('返回')
  sendEvent('ydzj_MessMain_FuZhi', { chooseType: { item6: '1' }, chooseJson: {} })
  await quickAnswer('含已收费项目,不允许修改')

  await hospital.fail('GetJianChaFYMX', { status: 500 }, 1)
  await swipeAway('检查1')
  await quickAnswer('确定要删除吗？')
  await quickAnswer('获取检查项目费用出错')
  expect([itemNames(), cards()[0].totalFee]).toEqual([[['检查0', '检查2', '检查3']], '999.00'])
  expect((await lastAsked('GetJianChaFYMX')).JianChaFYMXList).toEqual(
    ['01010101', '01010201', '01010301'].map(XiangMuID => ({ XiangMuID, JiaoPianFY: '1' }))
  )

  const priceAnswers = [7, 100].map(DanJia => ({ JianChaFYMXRList: [{ DanJia, ShuLiang: 1 }] }))
  await hospital.answer('GetJianChaFYMX', priceAnswers, 1)
  await quickTap('费用未按当前项目重新计算')
  await sees('¥7.00')
  await swipeAway('检查2')
  await quickAnswer('确定要删除吗？')
  await expect.poll(() => cards()[0].totalFee).not.toBe('7.00')

  await hospital.hold('GetJianChaFYMX', 1)
  await swipeAway('检查3')
  await quickAnswer('确定要删除吗？')
  expect(itemNames()).toEqual([['检查0']])
  sendEvent('E_changeMess', { name: 'deleteJianCha', mess: {} })
  await hospital.release('GetJianChaFYMX', 0)
  await quickTap('开检查单')
  await isOnTop('ydzj_E_JianChaLX')
  expect(readSection('E').JianChaD).toBe('')
})

test('lab items are chosen in categories and in the search', async () => {
  // The cached categories must not expire at midnight.
  vi.setSystemTime(new Date())
  await openOrders(firstAppointment)
  await hospital.fail('GetJianYanFL', { status: 500 })
  await quickTap('开检验单', '加载失败，点击重试', '血常规', '确定', '临床检验', '血常规', '确定', '简码搜索')
  await search('g gn')
  await quickTap('肝功能八项', '确定')
  await barShows('已选3项 ¥76.00')
  await quickTap('返回')
  await quickAnswer('已选项目尚未开单', '取消')
  await quickTap('血常规', '常用')
  await barShows('已选1项 ¥46.00')
  await expect.poll(tickedTexts).toEqual([expect.stringContaining('肝功能八项')])
  await quickTap('已选', '删除肝功能八项', '确定')
  await barShows('已选0项 ¥0.00')
  await expect.poll(tickedTexts).toEqual([])
  await screen.getByRole('button', { name: '去开单' }).click()
  await quickAnswer('请选择检验项目')
  await screen.getByRole('button', { name: '已选' }).click()

  await hospital.answer('GetJianYanYBLX', [{ YangBenLX: 9, YangBenLXMC: '末梢血' }], 2)
  await quickTap(
    'C反应蛋白',
    '末梢血',
    '确定',
    '临床检验',
    '红细胞沉降率',
    '末梢血',
    '末梢血',
    '确定',
    '已选',
    '自费'
  )
  await barShows('已选2项 ¥15.50')
  await screen.getByRole('button', { name: '去开单' }).click()
  await quickTap('确定开单')
  expect(cards()).toMatchObject([
    {
      totalFee: '15.50',
      items: [
        { YangBenLXMC: '末梢血', ZiFuBL: '1' },
        { YangBenLXMC: '全血', ZiFuBL: '0' }
      ]
    }
  ])

  await quickTap('开检验单')
  await barShows('已选0项 ¥0.00')
  vi.useRealTimers()
  await quickTap('尿常规', '确定', '去开单', '确定开单', 'C反应蛋白', '删除')
  await quickAnswer('确定要删除该检验单吗？')
  await expect.poll(itemNames).toEqual([['尿常规']])
  expect(await hospital.calls('GetJianYanFL')).toHaveLength(2)
})

test('treatments get a quantity, a fee type and a department each', async () => {
  await openOrders(firstAppointment)
  await quickTap('开治疗单', '去开单')
  await quickAnswer('请选择治疗项目')
  await screen.getByPlaceholder('简码搜索').fill('wh')
  await quickTap('雾化吸入', '数量')
  await quickAnswer('录入数量', '确定', '-1')
  await quickTap('确定')
  await quickAnswer('数量不能为空或0')
  await quickTap('数量')
  await quickAnswer('录入数量', '确定', '2')
  await quickTap('确定', '雾化吸入')
  await quickAnswer('已经录入该项目，不能重复录入')
  await quickTap('雾化治疗套餐', '氧气吸入', '取消', '雾化吸入', '是否自费', '自费', '确定', '确定')
  await barShows('已选3项 ¥35.00')
  await quickTap('已选')
  await screen.getByRole('checkbox').first().click()
  await quickTap('删除氧气吸入', '确定', '数量：1')
  await quickAnswer('录入数量', '确定', '3')
  await barShows('已选2项 ¥50.00')
  await screen.getByRole('button', { name: '去开单' }).click()
  await quickTap('执行科室', '骨科', '确定开单')
  const { KeShiMC } = storage.get('ydzj_SheZhi')!
  expect(cards()).toMatchObject([
    {
      totalFee: '50.00',
      items: [
        { ShuLiang: '2', ZiFuBL: '0', KeShiMC },
        { ShuLiang: '3', ZiFuBL: '0', KeShiMC: '骨科' }
      ]
    }
  ])
})

test('neither a visit nor its restored draft is finished with the fee of a deleted exam', async () => {
  await openVisit(firstAppointment)
  await quickTap('A', '常用诊断', '9. 感冒', 'E')
  const JianChaList = [0, 1].map(index => ({ XiangMuID: index, XiangMuMC: `检查${index}` }))
  storeEditedSection('E', { JianChaD: { JianChaList, JianChaFYMXRList: [{ DanJia: 999, ShuLiang: 1 }] } })
  sendEvent('ydzj_E_refresh')
  await hospital.fail('GetJianChaFYMX', { status: 500 }, 2)
  await swipeAway('检查1')
  await quickAnswer('确定要删除吗？')
  await quickAnswer('获取检查项目费用出错')
  await quickTap('完成就诊')
  await quickAnswer('获取检查项目费用出错')
  expect(await hospital.calls('UpdateZhenJian')).toEqual([])

  await openVisit(firstAppointment)
  const JianChaFYMXRList = [{ DanJia: 7, ShuLiang: 1 }]
  await hospital.answer('GetJianChaFYMX', [{ JianChaFYMXRList }], 1)
  await hospital.fail('UpdateZhenJian', { refuse: '系统维护中' })
  await finishVisit()
  await quickAnswer('系统维护中')
  expect((await lastAsked('UpdateZhenJian')).YiShengJZE.JianChaD).toEqual({
    JianChaList: [JianChaList[0]],
    JianChaFYMXRList,
    JianChaFY: '7.00'
  })
})

test('exams that a repeat visit takes over show their own sum, not that of the earlier visit', async () => {
  const JianChaList = ['0', '1'].map(ShouFeiSB => ({ XiangMuMC: `检查${ShouFeiSB}`, ShouFeiSB }))
  const yiShengJZE = { JianChaD: { JianChaList, JianChaFY: '400.00' } }
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZE }], 1)
  await hospital.answer('GetJianChaFYMX', [{ JianChaFYMXRList: [{ DanJia: 180, ShuLiang: 1 }] }], 1)
  const visitOpening = openVisit(repeatAppointment)
  await quickAnswer('上次就诊开的检查0未付费', '继续开')
  await visitOpening
  await quickTap('E')
  await sees('¥180.00')
})

test('a finished visit opens with its orders, and without them once they are cancelled', async () => {
  await openVisit(secondAppointment)
  await quickTap('A', '常用诊断', '9. 感冒', '菜单', '开检验单', '尿常规', '确定', '去开单', '确定开单')
  await finishVisit()
  await quickAnswer('完成接诊成功')
  const queue = await appService.postList<Appointment>('GetYuYueJL', { DangQianYe: 1 })
  const finishedAppointment = queue!.find(row => row.YuYueJLUID === secondAppointment.YuYueJLUID)!
  await openOrders(finishedAppointment)
  expect(itemNames()).toEqual([['尿常规']])

  open('html/DianZiKD/DianZiKD_win')
  await quickTap('检查检验', String(secondAppointment.BingRenXM))
  await sees('检验项目(1)')
  await quickTap('取消')
  await quickAnswer('确定要撤销该检查检验单吗？')
  await isOnTop('DianZiKD_win')
  await openOrders(finishedAppointment)
  expect(itemNames()).toEqual([])
})
