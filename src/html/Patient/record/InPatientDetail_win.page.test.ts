import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { h } from 'vue'
import { openFurtherRecord, openRecord, setPatient, usePatient } from '@/kit/patientContext'
import { showShell } from '@/kit/testing'
import { getAddedDate } from '@/script/dates'
import type { WardPatient } from '@/script/rows/ward'
import { onEvent } from '@/shell/events'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { closeWindow, openWindow, topWindow, windows } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { answerMessage, buttonWith, flashes, tab, tap } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked, resumeAt } = await startRecord()
const [firstPatient, secondPatient] = await enterWard()

function openRecordOf(row: WardPatient, pageParam = {}) {
  setPatient(row)
  open('html/Patient/InPatientDetail_win', { BingRenXX: row, ...pageParam })
}

test('a record requests data of the patient in its title, whoever is opened above it', async () => {
  // A page that shows the patient whom it was opened for, then the one in storage.
  const PatientIds = () => {
    const { 病人ID } = usePatient()
    return () => h('output', `${病人ID} ${storage.get('病人ID')}`)
  }
  registerPages({ 'html/Patient/JianChaList': { setup: PatientIds }, other: { setup: PatientIds } })
  openRecordOf(firstPatient)
  await expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject({ BingRenID: firstPatient.BingRenID })

  setPatient(secondPatient)
  openWindow({ page: 'other', animation: 'none' })
  await expect
    .element(screen.getByText(`${secondPatient.BingRenID} ${secondPatient.BingRenID}`))
    .toBeVisible()
  closeWindow('other')

  await tab('检查').click()
  await expect.element(screen.getByText(`${firstPatient.BingRenID} ${firstPatient.BingRenID}`)).toBeVisible()
  await buttonWith(new RegExp(`${firstPatient.ChuangHao}$`)).click()
  await expect.poll(() => lastAsked('GetZhuYuanBRXX')).toEqual({ BingRenID: firstPatient.BingRenID })
})

test('a record opened again for another patient shows only their data', async () => {
  const loadsRecordOf = (row: WardPatient) =>
    expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject({ BingRenID: row.BingRenID })
  openRecordOf(firstPatient)
  await loadsRecordOf(firstPatient)
  openWindow({ name: 'other', page: 'html/Patient/InPatientInfo', animation: 'none' })
  // This also closes the windows of the first patient.
  openRecordOf(secondPatient)
  await loadsRecordOf(secondPatient)
  setPatient(firstPatient)
  openWindow({ page: 'html/Patient/InPatientDetail_win', reload: true })
  await loadsRecordOf(firstPatient)
})

test.each([
  [undefined, '3天', '秦*女 12-1（或其母亲）'],
  [[{ NianLing: '29岁' }], '3天', '秦*女 12-1（母亲病历）'],
  [[{ NianLing: '3天' }], '', '秦*女 12-1'],
  [[{ NianLing: '1周岁' }], '1周岁', '秦*女 12-1'],
  [[{ NianLing: '30岁', XingBie: '男' }], '30岁', '秦*女 12-1']
])(
  'a record opened for a newborn without its id and answered with %j says whose it is',
  async (stayRows, NianLing, title) => {
    if (stayRows) await hospital.answer('GetZhuYuanBRXX', stayRows)
    else await hospital.fail('GetZhuYuanBRXX', { cut: true })
    showShell('empty')
    openFurtherRecord({ BingRenID: '7', BingRenXM: '秦诗琪之女', ChuangHao: '12-1', NianLing })
    await expect.element(screen.getByRole('button', { name: title, exact: true })).toBeVisible()
    await expect.element(buttonWith('更多')).not.toBeInTheDocument()
  }
)

test.each([
  ['a child in its mother’s admission', { NianLing: '3天' }, '29岁', '（母亲病历）', false],
  ['a child in its own admission', { NianLing: '3天' }, '3天', '', true],
  [
    'an adult, as some lists give everybody the id of a newborn',
    { NianLing: '29岁', XingBie: '男' },
    '29岁',
    '',
    true
  ]
])(
  'where the name doesn’t say it, the ward list tells whether a patient is a newborn: %s',
  async (_, row, NianLing, motherNote, isWritable) => {
    const child = { BingRenID: '7', BingRenXM: '秦诗琪大双', ChuangHao: '12' }
    await hospital.answer('GetZhuYuanBRList', [{ ...child, YingErID: '1', ...row }])
    await hospital.answer('GetZhuYuanBRXX', [{ NianLing }])
    const { length: previousCount } = await hospital.calls('GetZhuYuanBRList')
    showShell('empty')
    openFurtherRecord(child)
    await expect.poll(() => hospital.calls('GetZhuYuanBRList')).toHaveLength(previousCount + 1)
    await new Promise(resolve => setTimeout(resolve, 300))
    await expect.element(buttonWith(`秦*双 12${motherNote}`)).toBeVisible()
    expect(buttonWith('更多').elements()).toHaveLength(isWritable ? 1 : 0)
  }
)

test('a newborn’s record from a list of consultations is marked as the mother’s, its care level and condition as unknown', async () => {
  await hospital.answer('GetZhuYuanBRXX', [{ NianLing: '29岁' }], 2)
  showShell('empty')
  openRecord({ BingRenID: '7', BingRenXM: '秦诗琪之女', ChuangHao: '12-1' })
  await buttonWith('秦*女 12-1（母亲病历）').click()
  await expect.poll(() => screen.getByText('未注明').elements().length).toBe(2)
})

test('a newborn from another hospital is looked up there', async () => {
  await hospital.answer('GetZhuYuanBRXX', [{ NianLing: '29岁' }])
  showShell('empty')
  openRecord(
    { BingRenID: '7', BingRenXM: '秦诗琪之女' },
    { overrides: { 婴儿ID: '0' }, windowParams: { hid: '0009' } }
  )
  await expect.element(buttonWith(/母亲病历/)).toBeVisible()
  expect(await lastAsked('GetZhuYuanBRXX')).toEqual({ BingRenID: '7', HospitalID: '0009' })
})

test('joining the glucose ward changes the menu and reloads the lists', async () => {
  let reloadCount = 0
  onEvent('changeSection', () => reloadCount++)
  openRecordOf(firstPatient)
  await buttonWith('更多').click()
  await buttonWith('加入血糖管理病区').click()
  await flashes('加入血糖管理病区成功')
  expect(await lastAsked('SaveXueTangXNBQBR')).toMatchObject({ CaoZuoLX: 1 })
  await expect.poll(() => reloadCount).toBe(1)
  expect(storage.get('病人信息')!.LeiBie).toBe(1)

  await hospital.fail('SaveXueTangXNBQBR', { refuse: '系统维护中' })
  await buttonWith('更多').click()
  await buttonWith('移出血糖管理病区').click()
  await buttonWith('确定').click()
  await buttonWith('更多').click()
  await expect.element(buttonWith('移出血糖管理病区')).toBeVisible()
  await buttonWith('取消').click()
  expect(reloadCount).toBe(1)
})

test('windows opened from the menu get the patient', async () => {
  openRecordOf({ ...firstPatient, BingRenXM: '王小明', ChuangHao: '05' })
  const openFromMenu = async (entry: string) => {
    await buttonWith('更多').click()
    await buttonWith(entry).click()
    const { name, pageParam } = topWindow()
    closeWindow(name)
    return [name, pageParam]
  }
  expect(await openFromMenu('新增病历')).toMatchObject([
    'AddBingLi_frm',
    { title: '王*明05(病历)', data: {} }
  ])
  expect(await openFromMenu('患者备注')).toMatchObject([
    'HuanZheBZList_win',
    { title: '王*明(备注)', BingRenXX: { BingRenID: firstPatient.BingRenID } }
  ])
  expect(await openFromMenu('历史住院')).toEqual([
    'PatientHistoryList_win',
    { title: '王*明', empi: firstPatient.Empi }
  ])
  await buttonWith('更多').click()
  await buttonWith('病历上转').click()
  await expect.element(screen.getByText('确定要将王小明的病历上转到桐川市人民医院吗？')).toBeVisible()
  await buttonWith('确定').click()
  expect(topWindow()).toMatchObject({ name: 'ZhuanZhenSQD_win', pageParam: { zhuanZhenLX: 'up' } })
})

test('an earlier stay asks for its own summary, again after a failure, and offers no menu', async () => {
  await hospital.fail('GetZhuYuanBRXX', { refuse: '系统维护中' })
  openRecordOf({ ...firstPatient, HuLiJB: '0' }, { history: 1 })
  const title = buttonWith(new RegExp(`${firstPatient.ChuangHao}$`))
  await title.click()
  await buttonWith('确定').click()
  await title.click()
  await title.click()
  await expect
    .poll(() => lastAsked('GetZhuYuanBRXX'))
    .toEqual({ BingRenID: firstPatient.BingRenID, isLiShi: 1 })
  await expect.element(screen.getByText('特级')).toBeVisible()
  expect(buttonWith('更多').query()).toBeNull()

  // On the next day the number of days has changed.
  const now = Date.now()
  await hospital.answer('GetZhuYuanBRXX', [{ ZhuYuanTS: '第99天' }])
  await resumeAt(now + 86_400_000)
  await expect.element(screen.getByText('第99天')).toBeVisible()
  await resumeAt(now)
  vi.useRealTimers()
})

test('a record of another hospital loads from there and has no menu', async () => {
  openRecordOf(firstPatient, { hid: '0009' })
  await expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject({ HospitalID: '0009' })
  await buttonWith(new RegExp(`${firstPatient.ChuangHao}$`)).click()
  await expect.poll(() => lastAsked('GetZhuYuanBRXX')).toMatchObject({ HospitalID: '0009' })
  expect(buttonWith('更多').query()).toBeNull()
})

test('actions in a record that lies above another leave the lower one and its draft as they are', async () => {
  const openWindowNames = () => windows.slice(1).map(({ name }) => name)
  const diagnosis = screen.getByRole('textbox', { name: '初步诊断' })
  openRecordOf(firstPatient)
  await tap('更多', '病历上转', '确定')
  await expect.element(diagnosis).not.toHaveValue('')
  await diagnosis.fill('写到一半')
  const firstWindowNames = openWindowNames()

  openRecord(secondPatient, { name: 'PushedRecord_win' })
  await expect.element(diagnosis).not.toBeInTheDocument()
  await tap('更多', '病历上转', '确定')
  answerNext('date', getAddedDate(2))
  await tap(/期望住院时间/, '提交')
  await expect.poll(openWindowNames).toEqual([...firstWindowNames, 'PushedRecord_win'])
  expect(await lastAsked('ShangXiaZhuanBL')).toMatchObject({ BingRenID: secondPatient.BingRenID })

  await tap('更多', '历史住院')
  await buttonWith(/入院/).first().click()
  await expect
    .poll(openWindowNames)
    .toEqual([...firstWindowNames, 'PatientHistoryList_win', 'PatientHistoryDetail_win'])
  openWindowNames().slice(firstWindowNames.length).forEach(closeWindow)
  await expect.element(diagnosis).toHaveValue('写到一半')
})

test('a record without `Empi` says why it can’t show earlier stays', async () => {
  openRecordOf({ ...firstPatient, Empi: undefined })
  await tap('更多', '历史住院')
  await flashes('无法查询历史住院')
})

test('notes and referrals from a record opened by a push carry its case number and department, whoever was opened since', async () => {
  const patientFacts = { BingAnHao: firstPatient.BingAnHao, KeShiMC: firstPatient.KeShiMC }
  const openFromPush = ({ BingRenID, BingRenXM, ChuangHao }: WardPatient) =>
    openFurtherRecord({ BingRenID, BingRenXM }, { overrides: { 床号: ChuangHao } })
  const writeNote = async () => {
    await tap('更多', '新增病历', /病历类别/, '抢救记录')
    await screen.getByLabelText('病历内容').fill('血糖2.1，已予葡萄糖')
  }
  const saveNote = async () => {
    await tap('完成')
    await answerMessage('保存成功')
    // The list of notes replaces the saved note.
    await expect.poll(() => windows.map(({ name }) => name).slice(2)).toEqual(['AddBingLiList_frm'])
    closeWindow('AddBingLiList_frm')
    return lastAsked('SaveBingLiYY')
  }
  showShell('empty')
  await hospital.fail('GetZhuYuanBRList', { refuse: '系统维护中' }, 1)
  openFromPush(firstPatient)
  await writeNote()
  await hospital.hold('GetZhuYuanBRList', 1)
  expect(await saveNote()).toMatchObject({ BingRenID: firstPatient.BingRenID, BingAnHao: '' })

  await writeNote()
  openRecord(secondPatient, { name: 'PushedRecord_win' })
  await hospital.releaseAll()
  await expect.element(buttonWith(new RegExp(`${secondPatient.ChuangHao}$`))).toBeVisible()
  expect(storage.get('病案号')).toBe(secondPatient.BingAnHao)
  closeWindow('PushedRecord_win')
  await expect.poll(() => storage.get('病案号')).toBe(firstPatient.BingAnHao)
  expect(await saveNote()).toMatchObject(patientFacts)

  await tap('更多', '病历上转', '确定')
  const department = { ZhuYuanKSID: firstPatient.KeShiID, ZhuYuanKSMC: firstPatient.KeShiMC }
  await expect
    .poll(() => lastAsked('GetZhuanZhenD'))
    .toMatchObject({ BingRenID: firstPatient.BingRenID, ...department })
})
