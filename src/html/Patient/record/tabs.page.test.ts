import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setOutpatient, setPatient } from '@/kit/patientContext'
import { storage } from '@/shell/storage'
import { closeWindow, isWindowOpen, openWindow } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { buttonWith, flashes, tab } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked, resumeAt } = await startRecord()
const text = (words: string | RegExp) => screen.getByText(words)
const orderNames = () =>
  [...document.querySelectorAll('.order-row .what p:first-child')].map(element => element.textContent)

async function openRecord(hospitalId?: string) {
  const patients = await enterWard(hospitalId)
  open('html/Patient/InPatientDetail_win', { BingRenXX: patients[0] })
  return patients
}

test('every tab asks for the patient in the title, though another one was opened in between', async () => {
  const [patient, otherPatient] = await openRecord('0003')
  await expect.element(tab('量表')).toBeVisible()
  setPatient(otherPatient)
  openWindow({ page: 'empty' })
  await expect.poll(() => storage.get('病人ID')).toBe(otherPatient.BingRenID)
  closeWindow('empty')
  const actions = {
    检查: 'GetJianChaBG',
    体征: 'GetTiZhenXX',
    医嘱: 'GetYiZhuXX',
    病历: 'GetBingChengList',
    治疗: 'GetZhiLiaoJG',
    量表: 'GetLiangBiaoJG'
  }
  for (const [title, action] of Object.entries(actions)) {
    await tab(title).click()
    await expect.poll(() => lastAsked(action)).toMatchObject({ BingRenID: patient.BingRenID })
  }
  await buttonWith(/Barthel/).click()
  await expect.element(text('留陪护，防跌倒。')).toBeVisible()
  await expect.element(screen.getByRole('heading', { name: /Barthel/ })).toBeVisible()
  await buttonWith('返回').last().click()
  await hospital.answer('GetLiangBiaoJGXQ', { wanchengsj: null, ceyanjg: 0 }, 1)
  await buttonWith(/Barthel/).click()
  await expect.element(screen.getByRole('article').getByText('0', { exact: true })).toBeVisible()
  await buttonWith('返回').last().click()
  await tab('治疗').click()
  await hospital.answer('GetZhiLiaoJGXQ', { zljg: '无编号' })
  await buttonWith(/心脏康复/)
    .first()
    .click()
  await flashes('未找到数据')
})

test('a record without the patient’s number shows nobody’s data', async () => {
  await enterWard('0003')
  setPatient({ BingRenXM: '甲' })
  open('html/Patient/InPatientDetail_win')
  const visibleNote = screen.getByRole('paragraph').filter({ hasText: '没有病人编号，无法查询' })
  for (const name of ['检验', '检查', '体征', '医嘱', '病历', '治疗', '量表']) {
    await tab(name).click()
    await expect.element(visibleNote).toBeVisible()
  }
})

test('signs, orders and notes of a newborn are requested by the child’s id, because the admission may be its mother’s', async () => {
  const [mother] = await enterWard()
  const requests = [
    ['html/Patient/ShengMingTz', 'GetTiZhenXX', '婴儿ID'],
    ['html/Patient/ShengMingTz', 'GetTiZhenSJQSSJ', '婴儿ID'],
    ['html/Patient/YiZhuList_win', 'GetYiZhuXX', 'YingErID'],
    ['html/Patient/BingChengList', 'GetBingChengList', 'YingErID'],
    ['html/Patient/BingChengTabList', 'GetBingChengList', 'YingErID'],
    ['html/BingRenXx/ShengMingTz', 'GetTiZhenXX', '婴儿ID'],
    ['html/BingRenXx/ShengMingTz', 'GetTiZhenSJQSSJ', '婴儿ID'],
    ['html/BingRenXx/YiZhuList', 'GetYiZhuXX', 'YingErID'],
    ['html/BingRenXx/BingChengList', 'GetBingChengList', 'YingErID']
  ]
  for (const [index, [page, action, field]] of requests.entries()) {
    setPatient({ ...mother, YingErID: `${index + 1}` })
    open(page)
    await expect.poll(() => lastAsked(action), { message: page }).toMatchObject({ [field]: `${index + 1}` })
  }
})

test('the filters of the orders belong to their own window and close with the tab', async () => {
  await openRecord()
  await tab('医嘱').click()
  await expect.poll(orderNames).toContain('一级护理')
  await buttonWith('更多').click()
  await buttonWith('院外转诊信息').click()
  await expect.element(screen.getByRole('heading', { name: /院外转诊信息/ })).toBeVisible()
  await tab('医嘱').last().click()
  await buttonWith('筛选').last().click()
  await buttonWith('取消全选').click()
  await screen.getByLabelText('药品').click()
  await screen.getByLabelText('已停', { exact: true }).click()
  await buttonWith('确认').click()
  await expect.element(text('依诺肝素钠注射液').last()).toBeVisible()
  await expect.poll(() => orderNames().filter(name => name === '一级护理')).toHaveLength(1)

  await buttonWith('筛选').last().click()
  await expect.element(buttonWith('全选')).toBeVisible()
  await tab('检验').last().click()
  await expect.poll(() => document.querySelector('[data-frame=YiZhuTypeFilter]')).toBeNull()
  await expect.element(text('依诺肝素钠注射液').last()).not.toBeVisible()
})

test('orders of the previous term never show under the next one', async () => {
  await openRecord('2010')
  await tab('医嘱').click()
  await expect.poll(orderNames).toContain('一级护理')
  await hospital.answer('GetYiZhuXX', [
    { YiZhuMC: '吗啡', DanCiJL: '0.500', YiZhuLB: '药品', YiZhuZTSM: '已撤销', TingZhiQK: '已停' }
  ])
  await buttonWith('长期').click()
  await screen.getByLabelText('临时').click()
  await expect.poll(orderNames).toEqual(['吗啡'])
  await expect.element(text(/已撤销.*0\.500/)).toBeVisible()
  expect((await hospital.calls('GetYiZhuXX')).at(-1)?.ChangQiYZBZ).toBe('0')

  // Switches to the other term and back, before either answer has come.
  await hospital.hold('GetYiZhuXX', 2)
  for (const [from, to, ChangQiYZBZ] of [
    ['临时', '长期', '1'],
    ['长期', '临时', '0']
  ] as const) {
    await buttonWith(from).click()
    await screen.getByLabelText(to).click()
    await expect.poll(() => lastAsked('GetYiZhuXX')).toMatchObject({ ChangQiYZBZ })
    await expect.element(text('加载中...')).toBeVisible()
  }
  await hospital.release('GetYiZhuXX', 1)
  await expect.poll(orderNames).toContain('血常规')

  await hospital.fail('GetYiZhuXX', { status: 500 })
  await buttonWith('临时').click()
  await screen.getByLabelText('长期').click()
  await expect.poll(async () => (await hospital.calls('GetYiZhuXX')).at(-1)?.ChangQiYZBZ).toBe('1')
  await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
  expect(orderNames()).toEqual([])
})

test('orders that the service sends in a second part are listed too', async () => {
  await openRecord()
  const partWith = (YiZhuMC: string, ZuiXiaoYZID: number) => [
    { YiZhuMC, ZuiXiaoYZID, YiZhuLB: '药品', TingZhiQK: '未停' }
  ]
  await hospital.hold('GetYiZhuXX', 1)
  await hospital.answer('GetYiZhuXX', partWith('吗啡', 9))
  await tab('医嘱').click()
  await expect.poll(() => lastAsked('GetYiZhuXX')).toMatchObject({ ZuiXiaoYZID: 0 })
  await hospital.answer('GetYiZhuXX', partWith('氯化钠', 4))
  await hospital.release('GetYiZhuXX', 0)
  await expect.poll(() => orderNames().slice(0, 2)).toEqual(['吗啡', '氯化钠'])
  expect(await hospital.calls('GetYiZhuXX')).toContainEqual(expect.objectContaining({ ZuiXiaoYZID: 9 }))
})

test('charts change with the period; if a period fails to load, the previous one is marked again', async () => {
  await enterWard()
  const TiWenList = [{ XShuZhi: 1, ShuZhi: '37' }]
  await hospital.answer('GetTiZhenSJQSSJ', { ZhouShu: '3' })
  await hospital.answer('GetTiZhenXX', [{ TiWenList }])
  open('html/Patient/ShengMingTz')
  await expect.element(text('呼吸趋势图')).toBeInTheDocument()
  expect(text('血糖趋势图').query()).toBeNull()

  await tab('三周').click()
  await expect.element(text('血糖趋势图')).toBeInTheDocument()
  expect(await lastAsked('GetTiZhenXX')).toMatchObject({ ShuJuFW: '3' })

  await hospital.fail('GetTiZhenXX', { refuse: '维护中' })
  await tab('二周').click()
  await buttonWith('确定').click()
  await expect.element(tab('三周')).toHaveAttribute('aria-selected', 'true')

  // On the next day there are newer readings.
  const now = Date.now()
  await hospital.answer('GetTiZhenXX', [{ XueTangList: [{ XShuZhi: '03.02 06', ShuZhi: '5' }] }])
  await resumeAt(now + 86_400_000)
  await expect.element(text('03.02 06时 ~ 03.02 06时')).toBeInTheDocument()
  expect(await lastAsked('GetTiZhenXX')).toMatchObject({ ShuJuFW: '3' })
  await resumeAt(now)
  vi.useRealTimers()
})

test('a week of vital signs scrolls between its scales, and a tap shows all readings of an hour', async () => {
  await enterWard()
  const createReading = (hour: number, ShuZhi: number) => ({
    XShuZhi: Date.UTC(2024, 2, 1, hour) / 1000,
    ShuZhi
  })
  const TiWenList = Array.from({ length: 42 }, (_, index) => createReading(4 * index, 36.5))
  const MaiBoList = [
    createReading(0, 84),
    ...[150, 142, 110].map((value, index) => createReading(160 + index / 4, value))
  ]
  await hospital.answer('GetTiZhenXX', [{ TiWenList, MaiBoList }])
  open('html/Patient/ShengMingTz')
  await expect.element(text('最新')).toBeInViewport()
  for (const chartText of ['体温测量单位： °C', '38', '脉搏/心率测量单位： 次/分', '200'])
    await expect.element(text(chartText)).toBeInViewport()
  expect(text('142').query()).toBeNull()
  await text('110').click()
  await expect.element(text(/脉搏：150次\/分\s*脉搏：142次\/分/)).toBeInViewport()
})

test('hospital 7003 has one list of orders, and notes in groups', async () => {
  const [{ BingRenID }] = await openRecord('7003')
  await tab('医嘱').click()
  await expect.poll(orderNames).toContain('一级护理')
  expect(await lastAsked('GetYiZhuXX')).toEqual({
    BingRenID,
    YingErID: '0',
    ZuiXiaoYZID: '0',
    HospitalID: ''
  })
  expect(buttonWith('长期').query()).toBeNull()

  await tab('病历').click()
  await buttonWith('病程记录').click()
  await buttonWith(/^病程记录/).click()
  await expect.element(buttonWith(/首次病程记录/)).not.toBeInTheDocument()
  await buttonWith('病历文书').click()
  await buttonWith(/入院记录/).click()
  await expect.element(text('青霉素过敏。')).toBeVisible()
})

test('a note keeps its tables but runs no scripts; a wide one scrolls, with a cell of hospital 2002 fixed at the edge', async () => {
  await enterWard('2002')
  const style =
    'padding-left:4;padding-top:3;padding-right:4;padding-bottom:3;vertical-align:top;width:210px;word-wrap:break-word;word-break:break-all'
  const BingChengJLNR = `<script>document.title = 'ran'</script><table><tr><td onclick="1"><div style="width: 900px">左</div></td><td cellid="B1" dc_runtimemovefocushotkey="Tab" style="${style}">右</td></tr></table>`
  await hospital.answer('GetBingChengNR', [{ BingChengJLNR }])
  open('html/Patient/BingChengDetailContainer', { bingChengID: 5, hid: '0009' })
  await expect.element(screen.getByRole('cell', { name: '左' })).not.toHaveAttribute('onclick')
  expect(document.querySelector('.safe-html script')).toBeNull()
  expect(getComputedStyle(text('右').element()).position).toBe('absolute')
  const noteBox = document.querySelector('.safe-html')!
  noteBox.scrollLeft = 900
  expect(noteBox.scrollLeft).toBeGreaterThan(500)
  expect(await lastAsked('GetBingChengNR')).toEqual({ BingChengJLID: 5, HospitalID: '0009' })
})

test('nursing records are an outside page that closes with its tab, or pictures page by page', async () => {
  const [patient] = await openRecord('0009')
  await tab('病历').click()
  await tab('护理记录').click()
  await expect
    .poll(async () => (await fetch(document.querySelector('iframe')!.src)).text())
    .toContain(patient.BingRenXM)
  await tab('病历文书').click()
  await expect.element(buttonWith(/入院记录/)).toBeVisible()
  expect(document.querySelector('iframe')).toBeNull()

  await enterWard('0103')
  open('html/Patient/BingChengTabList')
  await tab('护理记录').click()
  await expect
    .poll(() => (screen.getByAltText('护理记录').element() as HTMLImageElement).naturalWidth)
    .toBe(360)
  await screen.getByLabelText('记录单').selectOptions('77')
  await expect.element(text('暂无记录')).toBeVisible()
  expect(screen.getByAltText('护理记录').query()).toBeNull()
})

test.each(['0003', '0009', '2039', '5133'])(
  'hospital %s gets no request with the numbers of another hospital',
  async hospitalId => {
    await enterWard(hospitalId)
    await hospital.answer('GetJianYanBG', [{ XiangMuMC: '外院血气', YangBenHao: 'Y1' }])
    await hospital.answer('GetJianChaBG', [{ XiangMuMC: '外院CT', JianChaID: 'F1' }])
    await hospital.answer('GetJianChaBGMX', [{ JianChaID: 'F1', JianChaJG: '未见异常' }])
    open('html/Patient/InPatientDetail_win', { hid: '0020' })
    await expect.element(buttonWith(/外院血气/)).toBeVisible()
    expect(screen.getByRole('tab', { name: /治疗|量表/ }).query()).toBeNull()
    await tab('病历').click()
    await expect.poll(() => lastAsked('GetBingChengList')).toMatchObject({ HospitalID: '0020' })
    expect(tab('护理记录').query()).toBeNull()
    await tab('检查').click()
    await buttonWith(/外院CT/).click()
    await expect.element(text('未见异常')).toBeVisible()
    expect(buttonWith('影像').query()).toBeNull()
  }
)

test('an earlier stay replaces the record, without data of the patient who was chosen meanwhile', async () => {
  const [{ BingRenID, Empi }] = await openRecord()
  await buttonWith('更多').click()
  await buttonWith('历史住院').click()
  await expect.element(buttonWith(/高血压病.*\d{4}-\d\d-\d\d出院/)).toBeVisible()
  setOutpatient({ JiuZhenID: 'V9', JiuZhenKH: 'K7' })
  await buttonWith(/高血压病/).click()
  const earlierFields = { BingRenID: `${BingRenID}2`, ZhuYuanBZ: '', JiuZhenID: '', JiuZhenKH: '' }
  await expect.poll(() => lastAsked('GetJianYanBG')).toMatchObject(earlierFields)
  expect([isWindowOpen('InPatientDetail_win'), isWindowOpen('PatientHistoryDetail_win')]).toEqual([
    false,
    true
  ])
  expect(storage.get('Empi')).toBe(Empi)
  await expect.element(buttonWith(/（历史住院）$/)).toBeVisible()
  await tab('病历').last().click()
  await expect.element(buttonWith(/出院记录/)).toBeVisible()
})

test('the first week of vital signs shows even if the number of weeks fails to load, which can be retried', async () => {
  await openRecord()
  await hospital.fail('GetTiZhenSJQSSJ', { refuse: '系统维护中' })
  await tab('体征').click()
  await buttonWith('确定').click()
  await expect.element(text('体温、脉搏趋势图')).toBeVisible()
  await buttonWith(/重试/).click()
  await expect.element(tab('一周')).toBeVisible()
  await expect.element(buttonWith(/重试/)).not.toBeInTheDocument()
})

test('readings that fail to reload on the next day offer a retry', async () => {
  await openRecord()
  await tab('体征').click()
  await expect.element(text('体温、脉搏趋势图')).toBeVisible()
  const now = Date.now()
  await hospital.fail('GetTiZhenXX', { refuse: '系统维护中' }, 1)
  await resumeAt(now + 86_400_000)
  await buttonWith('确定').click()
  await buttonWith(/重试/).click()
  await expect.element(buttonWith(/重试/)).not.toBeInTheDocument()
  await resumeAt(now)
  vi.useRealTimers()
})
