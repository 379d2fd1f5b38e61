import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { readSection } from '@/kit/visit/visitSections'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { isWindowOpen } from '@/shell/windows'
import { finishVisit, quickTap, search, startClinic, quickAnswer } from '../../../../test/visit'

const { hospital, openVisit, running: runningAppointments, lastAsked } = await startClinic()
// A fixed time, so that no cached catalogue expires.
vi.setSystemTime(new Date())
const [appointment, otherAppointment] = runningAppointments
const lines = () => readSection('M')[0].YiShengJZMXList
const field = (label: string) => screen.getByRole('button', { name: new RegExp(`^${label}`) }).last()
const countRequests = async (action: string) => (await hospital.calls(action)).length

async function openPrescription(prescription: Partial<PrescriptionRecord>) {
  const yiShengJZMList = [{ ChuFangLX: '1', ChuFangLB: '1', ...prescription }]
  const yiShengJZAList = [{ ZhenDuanID: '3001', ZhenDuanMC: '高血压病' }]
  // Answers twice, because the visit is read again before it is finished.
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZAList, yiShengJZMList }], 2)
  await openVisit(appointment)
  await quickTap('M')
}
async function chooseDrug(code: string, name: string, fieldLabel = '药品名称') {
  await quickTap(fieldLabel)
  await search(code)
  await quickTap(name)
}

test('warnings are confirmed one by one, and a drug stays until its application is withdrawn', async () => {
  await openPrescription({})
  storage.set('CF_ZiShu', otherAppointment)
  await quickTap('新增药品')
  await expect.element(screen.getByRole('heading', { name: `西药方 ${appointment.BingRenXM}` })).toBeVisible()
  await chooseDrug('amxl', '阿莫西林')
  await quickAnswer('患者青霉素过敏')
  await search('mxsx')
  await quickTap('盐酸莫西沙星')
  await quickAnswer('细菌感染指征')
  await quickAnswer('限制使用级', '取消')
  await quickTap('盐酸莫西沙星')
  await quickAnswer('细菌感染指征')
  await quickAnswer('限制使用级')
  await expect.element(field('数量')).toHaveTextContent('2盒')
  const flags = (await hospital.calls('GetChuFangLR'))
    .slice(1)
    .map(({ MsgCode3, MsgCode5 }) => [MsgCode3, MsgCode5])
  expect(flags).toEqual([
    ['0', '0'],
    [1, '0'],
    ['0', '0'],
    [1, '0'],
    [1, 1]
  ])

  await hospital.fail('DeleteKangJunYWSQ', { refuse: '撤回失败' })
  await chooseDrug('lltd', '氯雷他定')
  await quickAnswer('撤回失败')
  await quickTap('完成')
  expect(lines()).toMatchObject([
    { YaoPinMC: '盐酸莫西沙星片', YiCiJL: 0.4, ShuLiang: 2, ...(await lastAsked('DeleteKangJunYWSQ')) }
  ])

  await quickTap('盐酸莫西沙星', '数量', '9', '确定', '剂量', '2', '确定')
  await expect.element(field('数量')).toHaveTextContent('9盒')
  await chooseDrug('lltd', '氯雷他定')
  await expect.element(field('数量')).toHaveTextContent('1盒')
  await quickTap('返回')
  await quickAnswer('盐酸莫西沙星片的抗菌药物申请已撤回', '取消')
  await quickTap('完成')
  await expect
    .poll(lines)
    .toMatchObject([{ YaoPinMC: '氯雷他定片', YiCiJL: 10, ShuLiang: 1, ShenQingID: '' }])
  expect((await lastAsked('GetChuFangLR')).OldChuFangMXList).toEqual([])
  expect(await countRequests('GetYaoPin')).toBe(1)
})

test('a warning without a text is asked as a question', async () => {
  await openPrescription({})
  await quickTap('新增药品')
  await hospital.answer('GetChuFangLR', [{ Code: 3, Type: 1, Message: null }], 1)
  await chooseDrug('lltd', '氯雷他定')
  await quickAnswer('未通过处方审核，是否继续？')
  await expect.element(field('药品名称')).toHaveTextContent('氯雷他定片')
})

test('a subsidiary drug follows its parent and locks it', async () => {
  await openPrescription({})
  await quickTap('新增药品')
  await chooseDrug('lhn', '氯化钠')
  await hospital.fail('GetGeiYaoFS', { status: 500 })
  await quickTap('用法', '加载失败，点击重试', '静脉注射', '用法', '静脉滴注', '完成', '新增药品')
  expect(await countRequests('GetGeiYaoFS')).toBe(2)
  await chooseDrug('wssc', '维生素C')
  await quickTap('返回')
  await quickAnswer('药品信息尚未保存', '取消')
  await quickTap('父医嘱', '氯化钠', '常用方法', '静脉滴注', '用法')
  await quickAnswer('副药给药方式不允许修改')
  await quickTap('完成')
  const [head, tail] = lines()
  expect(tail).toMatchObject({
    GeiYaoFSID: '99',
    ChuFangZH: head.ChuFangZH,
    FuYiZID: head.YaoPinJGID,
    MWeiZhi: '3'
  })

  await quickTap('氯化钠', '剂量')
  await quickAnswer('有副药，不能修改父医嘱')
  await quickTap('完成')
  expect(isWindowOpen('ydzj_M_XiYaoFContainer')).toBe(false)
  expect(lines()).toEqual([head, tail])
})

const usage = { YiCiJL: '1', YiCiJLDW: '片', GeiYaoFSID: '1', PinCiID: 'qd', YongYaoTS: '7', ShuLiang: 1 }
const tablets = { YaoPinID: '1003', YaoPinMC: '厄贝沙坦片', BaoZhuangDW: '盒', ZuiXiaoDW: '片', ...usage }

test.each([
  [{ ShouFeiSB: 1 }, '已收费,不允许修改'],
  [{ ZuoFeiBZ: '1' }, '已作废,不允许修改']
])('a prescription with %o can only be read', async (state, text) => {
  await openPrescription({ ...state, YiShengJZMXList: [tablets] })
  const previousPrescriptions = readSection('M')
  for (const taps of [['新增药品'], ['处方类别'], ['删除处方'], ['厄贝沙坦片', '剂量'], ['删除', '确定']]) {
    await quickTap(...taps)
    await quickAnswer(text)
  }
  await quickTap('完成')
  expect(readSection('M')).toEqual(previousPrescriptions)
})

test('another herb keeps the dose only if the doctor says so', async () => {
  const herb = {
    YaoPinID: '4001',
    YaoPinMC: '黄芪',
    YiCiJL: '30',
    YiCiJLDW: '克',
    GeiYaoFSMC: '先煎',
    ShuLiang: 210
  }
  await openPrescription({ ChuFangLX: '4', YiShengJZMXList: [herb] })
  await quickTap('黄芪')
  await chooseDrug('ds', '党参', '名称')
  await quickAnswer('30克/先煎', '沿用')
  await quickTap('完成')
  expect(lines()).toMatchObject([{ YaoPinMC: '党参', YiCiJL: '30', GeiYaoFSMC: '先煎', ShuLiang: '' }])
  await quickTap('党参')
  await chooseDrug('xx', '细辛', '名称')
  await quickAnswer('30克/先煎', '重新填写')
  await quickTap('完成')
  await quickAnswer('剂量不能为空或0')
})

test('返回 asks before it drops a changed number of herbal doses', async () => {
  await openPrescription({ ChuFangLX: '4', ZhongYaoTS: 7, YiShengJZMXList: [] })
  await quickTap('处方贴数', '贴数', '1', '4', '确定', '返回')
  await quickAnswer('处方贴数尚未保存', '取消')
  await quickTap('完成')
  expect(readSection('M')).toMatchObject([{ ZhongYaoTS: '14' }])
})

test('a changed dose is checked before a finish, and sent as it is shown', async () => {
  const lineFields = { YongYaoSM: '每次1片，睡前服', ChuFangZH: '0', FuYiZID: '' }
  await openPrescription({
    YiShengJZMXList: [
      { ...tablets, ...lineFields },
      { ...tablets, YaoPinID: '1002', YaoPinMC: '缬沙坦胶囊', ZuoFeiBZ: 1 }
    ]
  })
  await quickTap('厄贝沙坦片', '用药说明')
  await screen.getByRole('textbox', { name: '用药说明' }).fill('睡前服')
  await quickTap('完成', '剂量', '.', '5', '确定', '完成')
  await expect.element(screen.getByText('用法: 每次0.5片')).toBeVisible()

  await hospital.answer('GetChuFangLR', [])
  await quickTap('完成就诊')
  await quickAnswer('厄贝沙坦片：未通过处方审核')
  await hospital.answer('GetChuFangLR', [{ Code: '12', Type: '0', Message: '低于最小剂量' }])
  await quickTap('完成就诊')
  await quickAnswer('厄贝沙坦片：低于最小剂量')
  expect(await countRequests('UpdateZhenJian')).toBe(0)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  expect((await lastAsked('GetChuFangLR')).DangQianCFMX).toMatchObject({ DanCiJL: '0.5', DanCiJLDW: '片' })
  const [changedLine, voidedLine] = (await lastAsked('UpdateZhenJian')).YiShengJZMList[0].YiShengJZMXList
  expect(changedLine).toMatchObject({ YiCiJL: '0.5', YongYaoSM: '睡前服', ChuFangZH: 1, MWeiZhi: '0' })
  expect(Object.keys(changedLine)).toHaveLength(41)
  expect(voidedLine).toMatchObject({ ZuoFeiBZ: 1, ChuFangZH: 2, MWeiZhi: '0' })
})

test('a copied dose without a unit must get one before a finish', async () => {
  await openPrescription({ ShouFeiSB: 1, YiShengJZMXList: [{ ...tablets, YiCiJLDW: null }] })
  const copiedLine = { ...tablets, YaoPinMC: '缬沙坦片', YiCiJL: 2, YiCiJLDW: '' }
  const yiShengJZMList = [{ ChuFangLX: 1, ChuFangLB: '1', YiShengJZMXList: [copiedLine] }]
  sendEvent('ydzj_MessMain_FuZhi', { chooseType: { item5: '1' }, chooseJson: { yiShengJZMList } })
  await quickAnswer('缬沙坦片：剂量没有单位')
  await quickTap('完成就诊')
  await quickAnswer('缬沙坦片：剂量没有单位')
  await quickTap('缬沙坦片', '剂量', '2', '片', '确定', '完成')
  await finishVisit()
  await quickAnswer('完成接诊成功')
})

test('on a short screen no digit of the keypad covers 数量, which has just been tapped', async () => {
  onTestFinished(() => screen.viewport(375, 667))
  await screen.viewport(360, 640)
  await openPrescription({ YiShengJZMXList: [tablets] })
  await quickTap('厄贝沙坦片')
  const { bottom } = (await field('数量').findElement()).getBoundingClientRect()
  await quickTap('数量')
  const digit = await screen.getByRole('button', { name: '1', exact: true }).findElement()
  expect(digit.getBoundingClientRect().top).toBeGreaterThan(bottom)
})

test('a quantity for another usage is marked, and a late answer does not replace a newer one', async () => {
  await openPrescription({ YiShengJZMXList: [tablets] })
  const outdatedWarning = screen.getByText('数量未按当前用法重新计算')
  await quickTap('厄贝沙坦片', '数量', '3', '确定')
  await expect.element(field('数量')).toHaveTextContent('3盒')
  await expect.element(outdatedWarning).not.toBeInTheDocument()
  await quickTap('天数', '9', '0', '确定')
  await expect.element(outdatedWarning).toBeVisible()
  await quickTap('数量', '1', '3', '确定')
  await expect.element(outdatedWarning).not.toBeInTheDocument()
  await quickTap('返回')
  await quickAnswer('药品信息尚未保存')

  await quickTap('厄贝沙坦片', '剂量', ...'1..5', '确定')
  await quickAnswer('不是有效的数字')
  await hospital.answer('GetYaoPinFYSL', [])
  await quickTap('剂量', '2', '确定')
  await expect.element(outdatedWarning).toBeVisible()
  await hospital.answer('GetYaoPinFYSL', [{ ShuLiang: '5.0' }])
  await quickTap('剂量', '3', '确定')
  await expect.element(outdatedWarning).not.toBeInTheDocument()
  await hospital.answer('GetYaoPinFYSL', [{ ShuLiang: -1 }])
  await quickTap('剂量', '2', '确定')
  await expect.element(outdatedWarning).toBeVisible()
  await expect.element(field('数量')).toHaveTextContent('5盒')

  await hospital.hold('GetYaoPinFYSL')
  const previousCount = await countRequests('GetYaoPinFYSL')
  for (const [index, mess] of ['14', '21', '28'].entries()) {
    sendEvent('M_YaoPingMess', { name: 'TianShu', mess })
    await expect.poll(() => countRequests('GetYaoPinFYSL')).toBe(previousCount + index + 1)
  }
  await hospital.release('GetYaoPinFYSL', 2)
  await expect.element(field('数量')).toHaveTextContent('8盒')
  sendEvent('M_YaoPingMess', { name: 'TianShu', mess: '35' })
  await expect.poll(() => countRequests('GetYaoPinFYSL')).toBe(previousCount + 4)
  // The late answer ends the loading indicator, so that "完成" can be tapped before the newest answer.
  await hospital.release('GetYaoPinFYSL', 0)
  await quickTap('完成')
  await expect.element(field('数量')).toHaveTextContent('8盒')
  await hospital.release('GetYaoPinFYSL', 3)
  await expect.poll(lines).toMatchObject([{ YiCiJL: '2', YongYaoTS: '35', ShuLiang: 10 }])
})
