import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openVisitRecord } from '@/kit/visit/openVisit'
import { readSection, storeEditedSection } from '@/kit/visit/visitSections'
import { ydzj_insertTableByCheck, ydzj_selectMess } from '@/script/db/dbTools_ydzj'
import type { Appointment } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { closeToRoot } from '@/script/windows'
import { sendEvent } from '@/shell/events'
import { dialogs } from '@/shell/dialogs'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { isWindowOpen, openWindow, topWindow } from '@/shell/windows'
import { answerMessage, button, flashes, isOnTop, pressBack, shows, tab } from '../../../../test/screen'
import { finishVisit, quickTap, startClinic, quickAnswer } from '../../../../test/visit'

const {
  hospital,
  open,
  openVisit,
  running: runningAppointments,
  repeat: repeatAppointment,
  lastAsked
} = await startClinic()
const [firstAppointment, secondAppointment] = runningAppointments
const database = await openDatabase('AppDB')
const draftOf = ({ YuYueJLUID }: Appointment) => ydzj_selectMess(session('ZhiGongID'), String(YuYueJLUID))
const complain = (mess: string) => sendEvent('S_changeMess', { name: 'miaoshu', mess })
const countSaves = async () => (await hospital.calls('UpdateZhenJian')).length
const keepTappingFinish = () =>
  expect.poll(() => ((button('完成就诊').element() as HTMLElement).click(), dialogs.length)).toBe(1)

test('notes are entered with templates, ready-made words and the keypad', async () => {
  await openVisit({
    ...firstAppointment,
    TiZhong: 60,
    JiWangShi: '哮喘',
    GuoMinShi: '无',
    HunYuShi: '已婚、已生育'
  })
  await quickTap('既往病史', '高血压', '肾炎', '肺结核', '删除肾炎', '返回')
  await quickAnswer('尚未保存', '取消')
  await quickTap('完成')
  await quickTap('过敏史', '头孢类抗生素', '完成')
  await quickTap('体征', '体重', '5', '确定', '收缩压', '9', '确定', '完成')
  answerNext('wheel', ['2', '1'])
  await quickTap('婚育史', '子女情况', '确定', '完成')
  await expect.element(screen.getByText('已婚、已生育(2男1女)')).toBeVisible()
  const entries = [
    ['ZS', '一'],
    ['XBS', '病史'],
    ['QT', '别的'],
    ['ZS', '二'],
    ['ZS', '']
  ].map(([MuBanLX, MoBanNR]) => ({ MuBanLX, MoBanNR }))
  await hospital.answer('GetMuBanList', [{ MoBanBT: '感冒', MoBanNRList: entries }])
  await quickTap('O', '体征模板', '感冒', 'P', '处理意见')
  await screen.getByPlaceholder('处理意见...').fill('多饮水')
  await quickTap('返回')
  await quickAnswer('处理意见尚未保存', '取消')
  await quickTap('完成')
  expect(readSection('S')).toMatchObject({
    JiWangShi: '高血压、肺结核、哮喘',
    GuoMinShi: '头孢类抗生素',
    TiZhong: '605',
    ShouSuoYa: '9',
    ShuZhangYa: '',
    ZhuSu: '二'
  })
  expect(readSection('O')).toMatchObject({ XianBingShi: '病史', TiZheng: null })
  expect(readSection('P').ChuLiYJ).toBe('多饮水')
})

test('a chosen diagnosis stays Chinese or Western medicine, and deleting the only one leaves a blank card', async () => {
  await openVisit(firstAppointment)
  await quickTap('A', '常用诊断', '9. 感冒', '中西医')
  await quickAnswer('已经录入诊断,不允许修改诊断类型')
  await quickTap('诊断类型', '疑诊')
  expect(readSection('A')).toMatchObject([{ ZhenDuanMC: '感冒', ZhongXiYBZ: '1', ZhenDuanLX: '3' }])
  await quickTap('删除诊断', '确定')
  await quickAnswer('删除成功')
  expect(readSection('A')).toMatchObject([{ ZhenDuanID: '', JieZhenUID: firstAppointment.JiuZhenID }])
})

test('a refused finish keeps one draft, for this visit only, and an ended visit asks before it restores it', async () => {
  await openVisit(firstAppointment)
  for (const text of ['头痛', `自诉"头晕"'); --`]) {
    complain(text)
    await quickTap('完成就诊')
    await quickAnswer('请输入诊断')
  }
  expect(await countSaves()).toBe(0)
  await expect.poll(() => draftOf(firstAppointment)).toContain('头晕')
  expect(database.select('SELECT * FROM Table_App_ydzj').data).toHaveLength(1)

  await hospital.fail('GetJiuZhenXXBYGUAHAOID', { status: 500 })
  open('html/YiDongZj/ydzj_MessMainContainer', { JieZhenJson: firstAppointment })
  await expect.element(screen.getByText('加载失败，点击重试')).toBeVisible()
  await quickTap('完成就诊')
  await quickAnswer('请输入诊断')
  await expect.element(tab('A')).toHaveAttribute('aria-selected', 'true')
  await quickTap('加载失败，点击重试', 'S')
  await expect.element(screen.getByText(`自诉"头晕"'); --`)).toBeVisible()

  open('html/YiDongZj/ydzj_MessMainContainer', { JieZhenJson: { ...firstAppointment, DangQianZT: '4' } })
  await quickAnswer('是否恢复未保存的内容', '不恢复')
  for (const appointment of [firstAppointment, secondAppointment]) {
    await openVisit(appointment)
    expect(readSection('S')).toMatchObject({ BingQingMS: appointment.BingQingMS })
    expect(readSection('S').ZhuSu).toBeUndefined()
  }
})

test('a database error neither loses the older draft nor prevents the visit from opening', async () => {
  await openVisit(firstAppointment)
  complain('头晕')
  await expect.poll(() => draftOf(firstAppointment)).toContain('头晕')
  const draftBefore = await draftOf(firstAppointment)
  database.run(
    `CREATE TRIGGER full BEFORE INSERT ON Table_App_ydzj BEGIN SELECT RAISE(ABORT, 'disk full'); END`
  )
  await ydzj_insertTableByCheck(session('ZhiGongID'), String(firstAppointment.YuYueJLUID), '{}', '', '')
  await quickAnswer('disk full')
  expect(await draftOf(firstAppointment)).toBe(draftBefore)

  database.run('DROP TRIGGER full')
  database.run('ALTER TABLE Table_App_ydzj RENAME mess TO gone')
  await openVisit(firstAppointment)
  database.run('ALTER TABLE Table_App_ydzj RENAME gone TO mess')
})

const openFromQueue = (JieZhenJson: Appointment) => {
  openWindow({ page: 'html/YiDongZj/ydzj_BingRenListWL_win', reload: true })
  openVisitRecord({ JieZhenUID: JieZhenJson.JiuZhenID, JieZhenJson })
}

test('after a push, a visit comes back with its open editor, and another patient gets nothing of it', async () => {
  await openVisit(firstAppointment)
  complain('头晕')
  await shows('头晕')
  await openVisit(secondAppointment)
  complain('胃痛两天')
  await quickTap('过敏史', '海鲜')
  openWindow({ page: 'html/YiDongZj/ydzj_LiaoTianLB_win' })
  openWindow({ page: 'html/YiDongZj/ydzj_JiuZhenLSContainer', pageParam: { jiezhenJson: firstAppointment } })
  openFromQueue({ ...secondAppointment, XiaoXiWDS: 7 })
  expect(topWindow().name).toMatch(/^ydzj_S_/)
  await quickTap('完成')
  expect(readSection('S')).toMatchObject({ ZhuSu: '胃痛两天', GuoMinShi: expect.stringContaining('海鲜') })

  await quickTap('过敏史', '海鲜')
  openFromQueue(firstAppointment)
  await quickAnswer('的过敏史尚未保存，继续将无法找回', '取消')
  await quickTap('返回', '完成', '菜单', '就诊历史')
  const previousCount = (await hospital.calls('GetChuFangLX')).length
  await hospital.fail('GetChuFangLX', { status: 500 })
  openFromQueue(firstAppointment)
  await expect.poll(() => hospital.calls('GetChuFangLX')).toHaveLength(previousCount + 1)
  await shows('头晕')
  expect(isWindowOpen('ydzj_JiuZhenLSContainer')).toBe(false)
  await quickTap('菜单')
  await shows('开西药方')
  openFromQueue(secondAppointment)
  await shows('胃痛两天')
})

test('a visit that was closed or left offers its latest draft, even if the hospital has a record', async () => {
  const reopen = () => openVisitRecord({ JieZhenUID: '', JieZhenJson: secondAppointment })
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZS: { ZhuSu: '电脑上写的' } }], 5)
  await openVisit(secondAppointment)
  complain('手机上写的')
  await shows('手机上写的')
  closeToRoot()
  reopen()
  // A push closes the question, which doesn't count as an answer.
  await shows('是否恢复未保存的内容')
  openFromQueue(secondAppointment)
  await quickTap('加载失败，点击重试')
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('手机上写的')
  openFromQueue(secondAppointment)
  complain('又改过的')
  await shows('又改过的')
  await quickTap('返回')
  reopen()
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('又改过的')
  await quickTap('返回')
  reopen()
  await quickAnswer('是否恢复未保存的内容', '不恢复')
  await shows('电脑上写的')
})

test('a draft outlives a visit that is left while it is being read', async () => {
  await openVisit(secondAppointment)
  complain('手机上写的')
  await expect.poll(() => draftOf(secondAppointment)).toContain('手机上写的')
  closeToRoot()
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZS: { ZhuSu: '电脑上写的' } }])
  const { select } = database
  const selectSpy = vi.spyOn(database, 'select').mockImplementationOnce((...args) => {
    closeToRoot()
    return select.apply(database, args)
  })
  openVisitRecord({ JieZhenUID: '', JieZhenJson: secondAppointment })
  await expect.poll(() => selectSpy.mock.calls.length).toBe(1)
  selectSpy.mockRestore()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(await draftOf(secondAppointment)).toContain('手机上写的')
})

const visitWithDose = (YiCiJL: number, prescriptionFields = {}) => ({
  yiShengJZAList: [{ ZhenDuanID: '3001' }],
  yiShengJZMList: [
    {
      ChuFangLX: 1,
      ...prescriptionFields,
      YiShengJZMXList: [{ YaoPinID: '2001', YaoPinMC: '感冒清热颗粒', YiCiJL }]
    }
  ]
})
const writeDose = (YiCiJL: number) => storeEditedSection('M', visitWithDose(YiCiJL).yiShengJZMList)

test.each([
  [
    { HunYuShi: '已婚、已生育', NanHai: 2, NvHai: 0 },
    { NanHai: 2, NvHai: 0 }
  ],
  [
    { HunYuShi: '已婚、未生育', NanHai: 0, NvHai: 0 },
    { NanHai: 0, NvHai: 0 }
  ],
  [
    { HunYuShi: ' ', NanHai: 0, NvHai: 0 },
    { NanHai: '0', NvHai: '1' }
  ]
])('the patient reports a daughter, a doctor has saved %j: the visit has %j', async (yiShengJZS, counts) => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZS }], 1)
  await openVisit({ ...secondAppointment, NanHai: '0', NvHai: '1' })
  expect(readSection('S')).toMatchObject(counts)
  closeToRoot()
})

test('a running visit begins with the self-report if section S is blank, and keeps what a draft has corrected', async () => {
  const yiShengJZS = { ID: 7, JieZhenUID: 'V1', GuoMinShi: ' ', TiWen: 0 }
  const hospitalVisit = { yiShengJZS, yiShengJZAList: [{ ZhenDuanID: '3001' }] }
  const selfReport = { GuoMinShi: '青霉素', TiWen: 38.5, TuPianDZ: 'rash.jpg' }
  const appointment = { ...secondAppointment, ...selfReport }
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [hospitalVisit], 3)
  await openVisit(appointment)
  expect(readSection('S')).toMatchObject({ ...selfReport, ID: 7, JieZhenUID: 'V1' })
  storeEditedSection('S', { ...readSection('S'), GuoMinShi: '无' })
  closeToRoot()
  openVisitRecord({ JieZhenUID: '', JieZhenJson: appointment })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('主诉模板')
  await hospital.answer('UpdateZhenJian', [], 1)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  expect(await lastAsked('UpdateZhenJian')).toMatchObject({
    JiuZhenID: 'V1',
    YiShengJZSList: [{ ...selfReport, GuoMinShi: '无' }]
  })
})

test('what a computer writes into a blank section S is shown, even if it only repeats the self-report', async () => {
  const hospitalHas = (yiShengJZS: object) =>
    hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ ...visitWithDose(5), yiShengJZS }], 1)
  const blankSection = { ID: 7, JieZhenUID: 'V1' }
  const selfReport = { GuoMinShi: '青霉素', TiWen: 38.5 }
  const appointment = { ...secondAppointment, ...selfReport }
  await hospitalHas(blankSection)
  await openVisit(appointment)
  storeEditedSection('S', { ...readSection('S'), GuoMinShi: '无', TiWen: '36.5' })
  const previousCount = await countSaves()
  await hospitalHas({ ...blankSection, ...selfReport })
  await finishVisit()
  await quickAnswer('过敏史：青霉素（原为无）')
  expect(await countSaves()).toBe(previousCount)
  expect(readSection('S')).toMatchObject(selfReport)
})

test('more than six sons stay when the numbers of children are confirmed unchanged', async () => {
  await openVisit({ ...secondAppointment, HunYuShi: '已婚、已生育', NanHai: '8', NvHai: '1' })
  await quickTap('婚育史', '子女情况', '确定', '完成')
  await shows('已生育(8男1女)')
  closeToRoot()
})

test('changes from a computer are shown before a finish sends anything, and no draft undoes them', async () => {
  const hospitalHas = (...visits: object[]) => hospital.answer('GetJiuZhenXXBYGUAHAOID', visits, 1)
  const appointment = { ...secondAppointment, NanHai: '0', NvHai: '1' }
  await hospitalHas(visitWithDose(5))
  await openVisit(appointment)
  complain('手机上写的')
  const previousCount = await countSaves()
  await hospitalHas(visitWithDose(2.5))
  await finishVisit()
  await quickAnswer('M 已在别处更新，请核对后再完成就诊\n感冒清热颗粒 每次2.5（原为每次5）')
  await expect.element(tab('M')).toHaveAttribute('aria-selected', 'true')
  await shows('每次2.5')
  closeToRoot()

  await hospitalHas(visitWithDose(3))
  openVisitRecord({ JieZhenUID: '', JieZhenJson: appointment })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await quickAnswer('感冒清热颗粒 每次3（原为每次2.5）')
  await shows('手机上写的')
  await quickTap('完成就诊')
  await flashes('请核对后再完成就诊')
  await shows('每次3')
  writeDose(10)
  await hospitalHas({ ...visitWithDose(4), yiShengJZS: { GuoMinShi: '磺胺' } })
  await keepTappingFinish()
  await quickAnswer('的就诊吗？')
  await quickAnswer('过敏史：磺胺（原为无）\n感冒清热颗粒 每次4（原为每次10）')
  expect(await countSaves()).toBe(previousCount)
  writeDose(6)
  await hospitalHas(visitWithDose(4))
  await hospital.answer('UpdateZhenJian', [], 1)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  expect(await lastAsked('UpdateZhenJian')).toMatchObject({
    YiShengJZSList: [{ ZhuSu: '手机上写的', NanHai: '0', NvHai: '1' }],
    YiShengJZMList: [{ YiShengJZMXList: [{ YiCiJL: 6 }] }]
  })
})

test.each([
  ['what its registration number leads to', { GuaHaoID: 'GH1', JiuZhenID: 'V2' }, '按挂号找到的'],
  ['what its card leads to, if that has its id', { GuaHaoID: null, JiuZhenID: 'V1' }, '按挂号找到的'],
  [
    'what its id leads to, under whichever name, if its card leads to another visit',
    { GuaHaoID: 0, JiuZhenID: 0, JiuZhenUID: 'V2' },
    '按就诊号找到的'
  ],
  ['an empty record, if it has neither number nor id', {}, undefined]
])('a visit opens with %s', async (_, fields, complaint) => {
  const noIds = { GuaHaoID: '', JiuZhenID: '', JieZhenUID: '', JiuZhenUID: '' }
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [
    { yiShengJZS: { JieZhenUID: 'V1', ZhuSu: '按挂号找到的' } }
  ])
  await hospital.answer('GetJiuZhenDJ', [{ yiShengJZS: { JieZhenUID: 'V2', ZhuSu: '按就诊号找到的' } }])
  await openVisit({ ...secondAppointment, DangQianZT: '4', ...noIds, ...fields })
  expect(readSection('S').ZhuSu).toBe(complaint)
})

test('without a registration number, a finish still notices what a computer has changed', async () => {
  const appointment = { ...secondAppointment, GuaHaoID: '' }
  const otherVisit = { yiShengJZS: { JieZhenUID: 'another', GuoMinShi: '别次就诊写的' } }
  await hospital.answer('GetYuYueJL', [appointment], 1)
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [otherVisit], 2)
  await hospital.answer('GetJiuZhenDJ', [visitWithDose(5)], 1)
  await openVisit(appointment)
  await hospital.answer('GetJiuZhenDJ', [visitWithDose(2.5)], 1)
  const previousCount = await countSaves()
  await finishVisit()
  await quickAnswer('M 已在别处更新，请核对后再完成就诊\n感冒清热颗粒 每次2.5（原为每次5）')
  expect(await countSaves()).toBe(previousCount)
})

test('the doctor is told if changes are dropped because drugs were paid for during an interruption', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [visitWithDose(5)], 1)
  await openVisit(secondAppointment)
  writeDose(10)
  closeToRoot()
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [visitWithDose(5, { ShouFeiSB: 1 })], 1)
  openVisitRecord({ JieZhenUID: '', JieZhenJson: secondAppointment })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await quickAnswer('感冒清热颗粒 每次5（已收费，未能改为每次10）')
})

test('a finish that is repeated after a lost answer orders nothing twice', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ ...visitWithDose(5), yiShengJZMList: [] }], 2)
  await openVisit(secondAppointment)
  writeDose(5)
  await hospital.fail('UpdateZhenJian', { broken: true })
  await finishVisit()
  await quickAnswer('不能确定是否成功')
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [visitWithDose(5, { ChuFangID: 77, YiShengZT: 1 })], 2)
  await hospital.answer('UpdateZhenJian', [], 1)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  expect(await lastAsked('UpdateZhenJian')).toMatchObject({ YiShengJZMList: [{ ChuFangID: 77 }] })
})

test.each([
  ['at all', []],
  ['a second time', visitWithDose(5, { ChuFangID: 7, ShouFeiSB: 1 }).yiShengJZMList]
])(
  'a drug that an unanswered finish has sent, and the hospital does not have %s, is named before it is sent again',
  async (_, yiShengJZMList) => {
    const hospitalVisit = { yiShengJZAList: visitWithDose(5).yiShengJZAList, yiShengJZMList }
    await hospital.answer('GetJiuZhenXXBYGUAHAOID', [hospitalVisit], 4)
    await openVisit(secondAppointment)
    storeEditedSection('M', [...yiShengJZMList, ...visitWithDose(10).yiShengJZMList])
    await hospital.fail('UpdateZhenJian', { broken: true })
    await finishVisit()
    await quickAnswer('不能确定是否成功')
    await finishVisit()
    await quickAnswer('以下医嘱尚未开出或已在别处取消，完成就诊时会开出：感冒清热颗粒。其中不需要的请先删除')
    await hospital.answer('UpdateZhenJian', [], 1)
    await finishVisit()
    await quickAnswer('完成接诊成功')
    const { YiShengJZMList } = await lastAsked('UpdateZhenJian')
    expect(YiShengJZMList.at(-1)).toMatchObject({ YiShengJZMXList: [{ YiCiJL: 10 }] })
  }
)

test('a dose that a finish without an answer has changed can be changed back after an interruption', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [visitWithDose(5)], 2)
  await openVisit(secondAppointment)
  writeDose(10)
  await hospital.fail('UpdateZhenJian', { broken: true })
  await finishVisit()
  await quickAnswer('不能确定是否成功')
  writeDose(5)
  closeToRoot()
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [visitWithDose(10)], 1)
  openVisitRecord({ JieZhenUID: '', JieZhenJson: secondAppointment })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await expect.poll(() => readSection('M')[0]?.YiShengJZMXList[0]?.YiCiJL).toBe(5)
})

test('a patient accepted by card has no appointment, but still a draft of their own', async () => {
  const acceptedAppointments = runningAppointments.map(row => ({ ...row, YuYueJLUID: null }))
  for (const [index, appointment] of acceptedAppointments.entries()) {
    await openVisit(appointment)
    complain(`主诉${index}`)
    await shows(`主诉${index}`)
    await quickTap('返回')
  }
  for (const [index, appointment] of acceptedAppointments.entries()) {
    await openVisit(appointment)
    await shows(`主诉${index}`)
  }
})

test('a restart during a visit loses nothing, and a saved visit leaves no draft', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZAList: [{ ZhenDuanID: '3001' }] }], 2)
  await openVisit(secondAppointment)
  complain('重启前写的')
  sendEvent('S_changeMess', { name: 'hunyus', mess: '已婚、已生育', nanCount: '2', nvCount: '1' })
  await shows('重启前写的')
  open('html/YiDongZj/ydzj_MessMainContainer', { JieZhenJson: secondAppointment })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('重启前写的')
  await shows('已婚、已生育(2男1女)')
  await hospital.answer('UpdateZhenJian', [], 1)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  await expect.poll(() => draftOf(secondAppointment)).toBeUndefined()
})

/** Leaves a visit during its save, which is answered when the test releases it. */
async function leaveDuringSave() {
  await hospital.answer('UpdateZhenJian', [], 1)
  await hospital.hold('UpdateZhenJian', 1)
  const previousCount = await countSaves()
  await finishVisit()
  await expect.poll(countSaves).toBe(previousCount + 1)
  closeToRoot()
}

test('what is added while an earlier finish is being saved stays as a draft', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZAList: [{ ZhenDuanID: '3001' }] }], 4)
  await openVisit(secondAppointment)
  await leaveDuringSave()
  await openVisit(secondAppointment)
  complain('后来补充的')
  await hospital.release('UpdateZhenJian', 0)
  await quickAnswer('完成接诊成功')
  closeToRoot()
  openFromQueue(secondAppointment)
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('后来补充的')
})

test.each([
  ['appointment', secondAppointment],
  ['registration alone', { ...secondAppointment, YuYueJLUID: null }]
])(
  'a visit by %s that is opened again during its save is not saved twice, and closes after that save',
  async (_, appointment) => {
    const hospitalVisit = { yiShengJZAList: [{ ZhenDuanID: '3001' }] }
    await hospital.answer('GetJiuZhenXXBYGUAHAOID', [hospitalVisit], 2)
    await openVisit(appointment)
    complain('胃痛')
    await leaveDuringSave()
    const previousCount = await countSaves()
    // By now the hospital has what the draft says.
    const yiShengJZS = { ...appointment, ZhuSu: '胃痛' }
    await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ ...hospitalVisit, yiShengJZS }], 1)
    await openVisit(appointment)
    await shows('胃痛')
    await quickTap('完成就诊')
    await flashes('本次就诊正在保存')
    expect(await countSaves()).toBe(previousCount)
    await hospital.release('UpdateZhenJian', 0)
    await quickAnswer('完成接诊成功')
    await isOnTop('root')
  }
)

/** Finishes a visit that must be signed, up to the action `actionName`, whose answer is held back. */
async function finishUpTo(actionName: string) {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZAList: [{ ZhenDuanID: '3001' }] }], 2)
  const settings = storage.get('ydzj_SheZhi')
  storage.set('ydzj_SheZhi', { ...settings, YiShengQMID: actionName === 'SynYWQRecipe' ? 'S1' : '' })
  storage.set('CS_YDZJ_QIANMING', 'true')
  onTestFinished(() => storage.set('CS_YDZJ_QIANMING', ''))
  answerNext('existsCert', true)
  answerNext('getUserInfo', { endTime: 2, nowTime: 1, existsStamp: true })
  await openVisit(secondAppointment)
  const countRequests = async () => (await hospital.calls(actionName)).length
  const previousCount = await countRequests()
  await hospital.hold(actionName, 1)
  await finishVisit()
  await expect.poll(countRequests).toBe(previousCount + 1)
}

test.each([
  ['read', 'GetYiShengXXList', () => pressBack()],
  ['registered', 'SynYWQRecipe', () => openFromQueue(firstAppointment)]
])(
  'leaving a visit before it is signed, while something is %s, names the patient whose visit was not saved',
  async (_, actionName, leave) => {
    const previousCount = await countSaves()
    await finishUpTo(actionName)
    await leave()
    await answerMessage('正在保存', '离开')
    await hospital.release(actionName, 0)
    await answerMessage(`${secondAppointment.BingRenXM}：页面已关闭，没有保存`)
    expect(await countSaves()).toBe(previousCount)
  }
)

test('a visit is signed and saved before another one that was tapped meanwhile opens', async () => {
  const previousCount = await countSaves()
  await hospital.answer('SynYWQRecipe', { uniqueId: 'U1' }, 1)
  await hospital.answer('UpdateZhenJian', [], 1)
  answerNext('signData', { status: 0, stampPic: 'stamp' })
  await finishUpTo('SynYWQRecipe')
  openFromQueue(firstAppointment)
  await shows('正在保存')
  await hospital.release('SynYWQRecipe', 0)
  await quickAnswer('完成接诊成功')
  expect(await countSaves()).toBe(previousCount + 1)
  await expect
    .poll(() => topWindow().pageParam)
    .toMatchObject({ JieZhenJson: { YuYueJLUID: firstAppointment.YuYueJLUID } })
})

test('a draft is offered only to its own doctor, and an ended visit asks before it restores it', async () => {
  const doctorId = session('ZhiGongID')
  await openVisit(secondAppointment)
  complain('甲医生写的')
  await shows('甲医生写的')
  storage.set('ZhiGongID', 'another')
  complain('乙医生写的')
  await shows('乙医生写的')
  closeToRoot()
  await openVisit(secondAppointment)
  expect(readSection('S').ZhuSu).toBeUndefined()
  storage.set('ZhiGongID', doctorId)
  open('html/YiDongZj/ydzj_MessMainContainer', { JieZhenJson: { ...secondAppointment, DangQianZT: '3' } })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await shows('甲医生写的')
})

test('a stray tap on 完成就诊, where an editor has its 完成, does not finish the visit', async () => {
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZAList: [{ ZhenDuanID: '3001' }] }], 1)
  await openVisit(firstAppointment)
  const previousCount = await countSaves()
  await quickTap('过敏史', '完成', '完成就诊')
  await quickAnswer(`确定完成${firstAppointment.BingRenXM}的就诊吗？`, '取消')
  expect(await countSaves()).toBe(previousCount)
})

test('a draft survives a rejected sign-in token', async () => {
  await openVisit(secondAppointment)
  complain('反酸三天')
  await hospital.fail('GetMuBanList', { status: 400, body: 'Valify Token Error' })
  await quickTap('主诉模板')
  await isOnTop('Login_win')
  await openVisit(secondAppointment)
  await shows('反酸三天')
})

test('a repeat visit and its copies are never saved as the earlier visit', async () => {
  storage.set('CF_ZiShu', firstAppointment)
  await openVisit({ ...repeatAppointment, GuoMinShi: '磺胺' })
  await shows('患者自述过敏史：磺胺')
  expect(await lastAsked('GetJiuZhenXXBYGUAHAOID')).toMatchObject({
    GuaHaoID: `MZ${repeatAppointment.FuZhenYJZID}`
  })
  await hospital.fail('GetJiuZhenDJ', { status: 500 })
  await quickTap('菜单', '就诊历史', '复制', 'S (', 'A (', 'M (', '加载失败，点击重试', '复制')
  expect(await lastAsked('GetJiuZhenJL')).toMatchObject({ JiuZhenKH: repeatAppointment.JiuZhenKH })
  expect(isWindowOpen('ydzj_JiuZhenLSContainer')).toBe(false)

  complain('续方')
  await hospital.fail('UpdateZhenJian', { refuse: '系统忙' })
  const startTime = performance.now()
  // Fast taps can't skip the second in which the drugs are shown.
  await keepTappingFinish()
  expect(performance.now() - startTime).toBeGreaterThan(900)
  await expect.element(tab('M')).toHaveAttribute('aria-selected', 'true')
  await quickAnswer('的就诊吗？')
  await quickAnswer('系统忙')
  expect(readSection('S').ZhuSu).toBe('续方')
  await openVisit(repeatAppointment)
  await quickTap('M')
  await finishVisit()
  await quickAnswer('完成接诊成功')
  const { YuYueJL, ...savedVisit } = await lastAsked('UpdateZhenJian')
  expect(savedVisit).toMatchObject({
    JiuZhenID: '',
    YiShengJZSList: [{ ZhuSu: '续方' }],
    YiShengJZAList: [{}, {}],
    YiShengJZMList: [{ ShouFeiSB: '0' }, { ShouFeiSB: '0' }]
  })
  expect(JSON.stringify(savedVisit)).not.toContain(repeatAppointment.FuZhenYJZID)
})

test.each([
  ['', secondAppointment],
  [
    ', whose id only the hospital knows',
    { ...secondAppointment, JiuZhenID: '', JieZhenUID: '', JiuZhenUID: '' }
  ]
])('the history shows the open visit itself%s, but offers no copy of it', async (_, appointment) => {
  await hospital.answer('GetJiuZhenJL', [
    { JiuZhenID: 'earlier' },
    { JiuZhenID: secondAppointment.JiuZhenID }
  ])
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [], 1)
  await openVisit(appointment)
  const yiShengJZS = { JieZhenUID: secondAppointment.JiuZhenID }
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZS }], 1)
  await quickTap('菜单', '就诊历史')
  const copyButtons = screen.getByRole('button', { name: '复制' })
  await expect.element(screen.getByRole('button', { name: '查看' }).nth(1)).toBeVisible()
  expect(copyButtons.elements()).toHaveLength(1)
  await quickTap('查看')
  await shows('用药情况')
  expect(copyButtons.elements()).toHaveLength(0)
})

test('a repeat visit names the prescriptions that it leaves out, unless they are void', async () => {
  const infusion = { ChuFangLX: '3', ChuFangLXMC: '输液单', YiShengJZMXList: [{ YaoPinMC: '生理盐水' }] }
  const yiShengJZMList = [infusion, { ...infusion, ChuFangLXMC: '注射单', ZuoFeiBZ: '1' }]
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZMList }], 1)
  await openVisit(repeatAppointment)
  await quickAnswer('手机上不能开输液单，未复制')
  expect(readSection('M')).toEqual([])
})

test('a repeat visit orders what was never paid for only if the doctor wants it again', async () => {
  const yiShengJZE = {
    JianChaD: { JianChaList: [{ XiangMuMC: '头颅CT', ShouFeiSB: '0' }] },
    JianYanDList: [{ JianYanList: [{ YiLiaoMC: '血常规' }, { YiLiaoMC: '尿常规', ShouFeiSB: '1' }] }]
  }
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [{ yiShengJZE }], 2)
  for (const [answer, examCount, labCount] of [
    ['不开', 0, 0],
    ['继续开', 1, 1]
  ] as const) {
    const visitOpening = openVisit(repeatAppointment)
    await quickAnswer('上次就诊开的头颅CT、血常规未付费', answer)
    await visitOpening
    const { JianChaD, JianYanDList } = readSection('E')
    expect([JianChaD, JianYanDList]).toMatchObject([
      { JianChaList: { length: examCount } },
      { length: labCount }
    ])
    closeToRoot()
  }
})

test('drugs removed from a repeat visit and labs ordered again stay so, whatever a computer saves', async () => {
  const hospitalHas = (...visits: object[]) => hospital.answer('GetJiuZhenXXBYGUAHAOID', visits, 1)
  const visitWithLab = (YiLiaoMC: string) => ({
    yiShengJZE: { JianYanDList: [{ JianYanList: [{ YiLiaoMC }] }] }
  })
  const visitWithNote = { yiShengJZP: { ChuLiYJ: '休息' } }
  await hospitalHas({ ...visitWithDose(5), ...visitWithLab('血常规') })
  const visitOpening = openVisit(repeatAppointment)
  await quickAnswer('上次就诊开的血常规未付费', '继续开')
  await visitOpening
  storeEditedSection('M', [])
  await hospitalHas({ ...visitWithNote, ...visitWithLab('尿常规') })
  await finishVisit()
  await quickAnswer('P、E 已在别处更新')
  // At the computer, the visit has begun with the earlier drugs, too.
  await hospitalHas({ ...visitWithNote, ...visitWithLab('尿常规'), ...visitWithDose(5, { ChuFangID: 77 }) })
  await hospital.answer('UpdateZhenJian', [], 1)
  await finishVisit()
  await quickAnswer('完成接诊成功')
  expect(await lastAsked('UpdateZhenJian')).toMatchObject({
    YiShengJZMList: [],
    YiShengJZE: {
      JianYanDList: [{ JianYanList: [{ YiLiaoMC: '尿常规' }] }, { JianYanList: [{ YiLiaoMC: '血常规' }] }]
    }
  })
})

test('if a repeat visit was ended at a computer without drugs, one warning names those that a finish would add', async () => {
  const hospitalHas = (...visits: object[]) => hospital.answer('GetJiuZhenXXBYGUAHAOID', visits, 1)
  const endedVisit = { yiShengJZAList: visitWithDose(5).yiShengJZAList }
  await hospitalHas(visitWithDose(5))
  await openVisit(repeatAppointment)
  complain('手机上写的')
  await shows('手机上写的')
  closeToRoot()
  await hospitalHas(endedVisit)
  openVisitRecord({ JieZhenUID: '', JieZhenJson: { ...repeatAppointment, DangQianZT: '4' } })
  await quickAnswer('是否恢复未保存的内容', '恢复')
  await quickAnswer(
    '请核对后再完成就诊\n以下医嘱尚未开出或已在别处取消，完成就诊时会开出：感冒清热颗粒。其中不需要的请先删除'
  )
  await shows('手机上写的')
  await quickTap('M')
  await hospitalHas({ ...endedVisit, yiShengJZP: { ChuLiYJ: '休息' } })
  await finishVisit()
  await quickAnswer('P 已在别处更新')
  expect(readSection('M')).toHaveLength(1)
  // If the computer prescribes something after all, that counts.
  await hospitalHas(visitWithDose(3))
  await finishVisit()
  await quickAnswer('M 已在别处更新')
  await shows('每次3')
})

test('a finished repeat visit opens as it was saved, even before the queue has loaded again', async () => {
  await hospital.answer('GetYuYueJL', [repeatAppointment], 2)
  open('html/YiDongZj/ydzj_BingRenListWL_win')
  const row = screen.getByRole('listitem').getByText(String(repeatAppointment.BingRenXM)).last()
  await row.click()
  await shows('主诉模板')
  await hospital.hold('GetYuYueJL')
  await quickTap('M')
  await finishVisit()
  // The same visit was finished above, with another record.
  await quickAnswer('已在别处更新')
  await finishVisit()
  await quickAnswer('完成接诊成功')
  await row.click()
  await expect
    .poll(() => lastAsked('GetJiuZhenXXBYGUAHAOID'))
    .toMatchObject({ GuaHaoID: repeatAppointment.GuaHaoID })
  await hospital.release('GetYuYueJL', 0)
  await hospital.hold('GetYuYueJL', 0)
})

test('patent medicines propose diseases and a syndrome before the save', async () => {
  const drugLines = ['2001', '2003'].map(YaoPinID => ({ YaoPinID, YiCiJL: 1 }))
  await hospital.answer('GetJiuZhenXXBYGUAHAOID', [
    {
      yiShengJZS: { JieZhenUID: secondAppointment.JiuZhenID },
      yiShengJZAList: [{ ZhenDuanID: '3001' }],
      yiShengJZMList: [{ ChuFangLX: 2, YiShengJZMXList: drugLines }]
    }
  ])
  await openVisit(secondAppointment, { First: true })
  const previousCount = await countSaves()
  await quickTap('完成就诊', '感冒', '取消保存')
  expect(await lastAsked('GetYaoPinBZList')).toEqual({ YaoPinID: '^2001^2003^' })
  await hospital.fail('UpdateZhenJian', { refuse: '系统忙' })
  await quickTap('完成就诊', '喉痹', '风寒束表证', '肺胃热盛证', '继续保存')
  await quickAnswer('系统忙')
  await quickTap('完成就诊', '继续保存')
  await quickAnswer('完成接诊成功')
  expect(await countSaves()).toBe(previousCount + 2)
  expect(await lastAsked('UpdateZhenJian')).toMatchObject({
    JiuZhenID: '',
    YiDongQMToken: '',
    YiShengJZAList: [{ ZhenDuanID: '3001' }, { ZhenDuanMC: '喉痹' }],
    YiShengJZOList: [{ ZhengXing: '肺胃热盛证' }]
  })
})

test('an ended appointment and an outpatient can not be finished', async () => {
  await openVisit({ ...firstAppointment, DangQianZT: 3 })
  await quickTap('电话')
  await quickAnswer('已过期的问诊 不能拨打电话')
  await quickTap('完成就诊')
  await quickAnswer('已过期的问诊 不能进行此操作')
  await quickTap('E', '开检验单')
  await quickAnswer('已过期的问诊 不能开单')
  await openVisit(firstAppointment, { type: 'MZBR' })
  await quickTap('菜单', '开检查单')
  await quickAnswer('门诊病人信息暂不支持修改')
  await expect.element(screen.getByText('暂不支持修改', { exact: true })).toBeDisabled()
  await quickTap('S', '过敏史')
  await isOnTop('ydzj_S_GuoMingSContainer')
  await shows('头孢类抗生素')
  await expect.element(button('完成')).not.toBeInTheDocument()
})
