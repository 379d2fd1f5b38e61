import { beforeEach, expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import type { WardPatient } from '@/script/rows/ward'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { closeWindowsAbove, openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { countLine, twoCampusDoctor } from '../../../../test/lists'
import { button, tab, tapByScript } from '../../../../test/screen'

const { hospital, signIn, start, open } = await startApp()

const phoneNeedingApproval = '13800000011'
const phoneSeeingAll = '13800008002'

const choice = (name: string) => screen.getByRole('radio', { name })
const shownNames = () => [...document.querySelectorAll('.patient-row b')].map(name => name.textContent)

const listRequests = () => hospital.calls('GetZhuYuanBRList')
const scroller = () => document.querySelector('[data-page="html/Patient/InPatientList_frm"]')!

beforeEach(() => {
  storage.keys().forEach(storage.remove)
  storage.set('LoginedAppVersion', system.appVersion)
})

/** Opens only the list, because requests of `start` would use up planned failures. */
async function showList(phone: string) {
  await signIn(phone)
  open('html/Patient/PatientList_win')
}

async function showPatients(phone: string) {
  await signIn(phone)
  start()
  await tab('患者').click()
}

test('a doctor’s ward is narrowed by care level, and a tap opens the patient of the row', async () => {
  await showList(accounts.wardDoctor)

  await expect.poll(countLine).toBe('心血管内科 ：45人全院：650人')

  await button('全部').click()
  await choice('病重').click()
  await expect.poll(countLine).toMatch(/^心血管内科 病重：10人/)
  const seriouslyIllNames = shownNames()
  expect(document.querySelectorAll('.bingzhong.tag')).toHaveLength(seriouslyIllNames.length)
  expect(getComputedStyle(document.querySelector('.vte.tagDivRed')!, '::after').content).toBe('"高危"')

  await screen.getByRole('button', { name: seriouslyIllNames[1] }).click()
  await expect.poll(() => topWindow()?.name).toBe('InPatientDetail_win')
  expect(storage.get('病人姓名')).toBe(seriouslyIllNames[1])
})

test('all patients of a hospital come in pages of 300, and end', async () => {
  await showList(phoneSeeingAll)
  await expect.poll(shownNames).not.toEqual([])
  await button('科室').click()
  await choice('全部病人').click()
  await expect.poll(countLine).toContain('全部病人')
  const requestedPages = async () =>
    (await listRequests()).filter(one => one.ChaXunLX === 11).map(one => one.PageIndex)
  const allParams = { ChaXunLX: '11', PageSize: 1000 }
  const lastName = (await appService.post('GetZhuYuanBRList', allParams)).at(-2).BingRenXM
  const scrollToEnd = async () => {
    scroller().scrollTop = 0
    await new Promise(requestAnimationFrame)
    scroller().scrollTop = scroller().scrollHeight
    await new Promise(requestAnimationFrame)
    return requestedPages()
  }
  await expect.poll(scrollToEnd).toEqual([1, 2, 3])
  await expect.poll(async () => (await scrollToEnd(), shownNames().at(-1))).toBe(lastName)
  expect(await scrollToEnd()).toEqual([1, 2, 3])
  expect(scroller().querySelector('[aria-busy=true]')).toBeNull()
  expect(countLine()).toContain('全部病人 ：650人')
})

test('the count of the critically ill covers all pages of the hospital’s patients', async () => {
  await showList(phoneSeeingAll)
  const allPatients: WardPatient[] = (await appService.post('GetZhuYuanBRList', {
    ChaXunLX: '11',
    PageSize: 1000
  }))!
  await button('科室').click()
  await choice('全部病人').click()
  await expect.poll(countLine).toContain('全部病人 ：650人')
  await hospital.fail('GetZhuYuanBRList', { status: 500 })
  await button('全部').click()
  await choice('病危').click()
  const retry = button('加载失败，点击重试')
  await expect.element(retry).toBeInTheDocument()
  expect(countLine()).toBe('')
  await tapByScript(retry)
  const criticalCount = allPatients.filter(({ WeiZhongQK }) => WeiZhongQK === '病危').length
  await expect.poll(countLine).toContain(`全部病人 病危：${criticalCount}人`)
})

test('a care level that the hospital has not counted never shows the count of another', async () => {
  await showList(phoneSeeingAll)
  await expect.poll(shownNames).not.toEqual([])
  const createPage = (patientCount: number) => [
    ...Array.from({ length: patientCount }, (_, index) => ({
      BingRenID: `${patientCount}-${index}`,
      BingRenXM: '王芳',
      HuLiJB: 3
    })),
    { BingRenID: 'ZongShu', BingRenXM: '650', BingQuID: null }
  ]
  await hospital.answer('GetZhuYuanBRList', createPage(300))
  await button('科室').click()
  await choice('全部病人').click()
  await expect.poll(countLine).toContain('全部病人 ：650人')
  await hospital.answer('GetZhuYuanBRList', createPage(10))
  await button('全部').click()
  await choice('三级护理').click()
  await expect.poll(countLine).toContain('全部病人 三级护理：310人')
})

test('the heading over a ward without patients names the care level that has been chosen', async () => {
  await hospital.answer('GetZhuYuanBRList', [])
  await showList(accounts.wardDoctor)
  await expect.poll(countLine).toBe('心血管内科 ：0人')
  await button('全部').click()
  await choice('病危').click()
  await expect.poll(countLine).toBe('心血管内科 病危：0人')
})

test('each campus keeps its department', async () => {
  await showList(twoCampusDoctor)
  await expect.poll(countLine).toBe('心血管内科 ：床位48张，在院42人，Y床3人')
  await button('科室').click()
  await button('呼吸与危重症医学科').click()
  await expect.poll(countLine).toContain('呼吸与危重症医学科')
  await tab('桐川院区').click()
  await expect.poll(countLine).toContain('康复医学科')
  expect((await listRequests()).at(-1)).toMatchObject({ YuanQuMC: '2', KeShiID: '10060101' })
  await tab('松岗院区').click()
  await expect.poll(countLine).toContain('呼吸与危重症医学科')
})

test('many departments can be searched; after a failure they load the next time the filter opens', async () => {
  await showList(accounts.wardDoctor)
  await expect.poll(countLine).toContain('心血管内科')
  await hospital.fail('GetYongHuKS', { refuse: '系统维护中' })
  await button('科室').click()
  await button('确定').click()
  await button('科室').click()
  const departmentNames = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十'].map(
    number => `内科${number}病区`
  )
  await hospital.answer(
    'GetYongHuKS',
    departmentNames.map((KeShiMC, KeShiID) => ({ KeShiMC, KeShiID: `${KeShiID}` }))
  )
  await button('科室').click()
  await screen.getByPlaceholder('请输入名称搜索').fill('七')
  await expect.element(button('内科七病区')).toBeVisible()
  expect(button('内科一病区').query()).toBeNull()
})

test('without an approval there are no patients, and each visit to the tab checks it again', async () => {
  const previousCount = (await listRequests()).length
  await hospital.fail('GetShuJuSPZT', { status: 500 })
  await showPatients(phoneNeedingApproval)
  await expect.poll(async () => (await hospital.calls('GetShuJuSPZT')).length).toBe(1)
  expect(document.querySelector('[data-frame]:not(.covered)')).toBeNull()

  const reopenTab = async () => {
    await tab('首页').click()
    await tab('患者').click()
  }
  await reopenTab()
  await screen.getByPlaceholder('请输入申请内容').fill('值班')
  await button('确定').click()
  await expect.element(tab('首页')).toHaveAttribute('aria-selected', 'true')

  await tab('患者').click()
  await expect.element(screen.getByText('请等待院外使用患者信息审批')).toBeVisible()
  await button('确定').click()
  await expect.element(tab('首页')).toHaveAttribute('aria-selected', 'true')
  expect(await listRequests()).toHaveLength(previousCount)

  const ownApplication = (await appService.post('ListShuJuSP')).findLast(
    (application: { ShenPiNR: string }) => application.ShenPiNR === '值班'
  )
  await appService.post('UpdateShuJuSP', { ShuJuSPIDList: [ownApplication.ShuJuSPID], ShenPiZT: '1' })
  await reopenTab()
  await expect.poll(shownNames).not.toEqual([])
})

test('a user who refuses the secrecy agreement is asked at each visit to the tab, until they accept', async () => {
  await signIn('13800000004')
  start()
  for (const answer of ['拒绝', '拒绝', '接受']) {
    await tab('患者').click()
    await expect.element(screen.getByText('信息安全保密协议书')).toBeVisible()
    await button(answer).click()
    await expect.element(tab('首页')).toHaveAttribute('aria-selected', String(answer === '拒绝'))
    await expect.element(screen.getByText('信息安全保密协议书')).not.toBeInTheDocument()
  }
  await tab('首页').click()
  await tab('患者').click()
  await expect.poll(shownNames).not.toEqual([])
  expect(screen.getByText('信息安全保密协议书').query()).toBeNull()
})

test('the next user sees nothing of the one before', async () => {
  await showPatients(accounts.wardDoctor)
  await expect.poll(countLine).toContain('心血管内科')
  await button('科室').click()
  await button('康复医学科').click()
  await expect.poll(countLine).toContain('康复医学科')

  await tab('首页').click()
  sendEvent('logout')
  await expect.poll(() => topWindow()?.name).toBe('Login_win')
  await signIn(accounts.withPassword)
  sendEvent('Relogin')
  await expect.poll(shownNames).toEqual([])
  closeWindowsAbove('root')
  await tab('患者').click()
  await expect.poll(countLine).toContain('普外科')
})

test('a closed filter opens with one tap when the list comes back, and counts of other windows are ignored', async () => {
  await showPatients(accounts.wardDoctor)
  await button('科室').click()
  await button('切换患者').click()
  await button('门诊病人').click()
  await expect.element(screen.getByRole('heading', { name: '门诊病人' })).toBeVisible()
  await button('切换患者').click()
  await button('住院病人').click()
  await expect.element(button('科室')).toHaveAttribute('aria-expanded', 'false')
  await button('科室').click()
  await expect.element(choice('本组')).toBeVisible()

  await expect.poll(countLine).toContain('45人')
  sendEvent('SetInPatientNum', { Num: 999 })
  await new Promise(requestAnimationFrame)
  expect(countLine()).toContain('45人')
})

test('a shared care level that another list has changed shows with the next load', async () => {
  await showList(accounts.wardDoctor)
  await expect.poll(shownNames).not.toEqual([])
  await button('全部').click()
  await choice('病重').click()
  await expect.poll(countLine).toContain('心血管内科 病重：10人')
  storage.set('careLevel', '全部')
  sendEvent('changeSection')
  await expect.poll(countLine).toContain('心血管内科：45人')
  await expect.element(button('全部')).toBeVisible()
})

test('the heading names the patients that are shown, whatever another list has chosen since', async () => {
  await showList(accounts.wardDoctor)
  await expect.poll(shownNames).not.toEqual([])
  await button('科室').click()
  await choice('本人').click()
  await expect.poll(countLine).toMatch(/^本人/)
  openWindow({ page: 'html/Patient/ChuYuanBRList_win' })
  await expect.poll(() => storage.get('dangQianCXLX')).toBe(1)
  closeWindowsAbove('PatientList_win')
  sendEvent('changeCareLevel', { type: '一级护理' })
  await expect.poll(countLine).toMatch(/^本人 一级护理/)
})

test('a patient picked for a case note opens its form', async () => {
  await signIn(accounts.wardDoctor)
  open('html/Patient/InPatientList_frm', { isFromBingLi: true, type: '查房' })
  await screen.getByRole('button', { name: '周建国' }).click()
  expect(topWindow()).toMatchObject({
    name: 'AddBingLi_frm',
    pageParam: { title: '周*国01(病历)', frameName: '../Patient/AddBingLi_frm', data: { type: '查房' } }
  })
})

test('a patient with a number for a bed and no valid number of days is counted and drawn', async () => {
  const RuYuanRQ = `/Date(${Date.now() - 30 * 3_600_000}+0800)/`
  await hospital.answer('GetZhuYuanBRList', [
    { BingRenID: '1', BingRenXM: '甲', ChuangHao: 12, ZhuYuanTS: '未知', RuYuanRQ }
  ])
  await showList(accounts.wardDoctor)
  await expect.poll(countLine).toBe('心血管内科 ：1人')
  expect(document.querySelector('.patient-beside')!.textContent).toBe('2天')
})

test('another campus loads with its own department, marks that one alone, and shows no count if it fails', async () => {
  await showList(twoCampusDoctor)
  await expect.poll(countLine).toMatch(/^心血管内科/)
  await button('科室').click()
  await expect.element(button('心血管内科')).toHaveAttribute('aria-pressed', 'true')
  const departments = [
    { KeShiID: 5, KeShiMC: '儿科' },
    { KeShiID: '10010101', KeShiMC: '心内二科' }
  ]
  await hospital.answer('GetYongHuKS', departments, 2)
  await hospital.hold('GetYongHuKS', 2)
  await tab('桐川院区').click()
  await expect.element(button('心血管内科')).not.toBeInTheDocument()
  await hospital.releaseAll()
  await expect.poll(countLine).toMatch(/^儿科/)
  await expect.element(button('儿科')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(button('心内二科')).toHaveAttribute('aria-pressed', 'false')

  await choice('本组').click()
  await expect.poll(countLine).toMatch(/^本组/)
  storage.remove('lanXiZhuYuanBRDangQianKsId1')
  await hospital.fail('GetZhuYuanBRList', { status: 500 })
  await tab('松岗院区').click()
  await expect.poll(countLine).toBe('')
  await expect
    .poll(async () => (await listRequests()).at(-1))
    .toMatchObject({ ChaXunLX: 2, KeShiID: '10010101', YuanQuMC: '1' })
})

test('a department chosen before the list has found the default one stays chosen', async () => {
  await showList(twoCampusDoctor)
  await button('科室').click()
  await expect.element(button('心血管内科')).toBeVisible()
  const departments = ['儿科', '产科'].map(KeShiMC => ({ KeShiID: KeShiMC, KeShiMC }))
  await hospital.answer('GetYongHuKS', departments, 2)
  await hospital.hold('GetYongHuKS', 2)
  await tab('桐川院区').click()
  await hospital.release('GetYongHuKS', 0)
  await button('产科').click()
  await expect.poll(countLine).toMatch(/^产科/)
  await hospital.releaseAll()
  await expect.poll(async () => (await listRequests()).at(-1)).toMatchObject({ KeShiID: '儿科' })
  expect(storage.get('lanXiZhuYuanBRDangQianKsId2')).toBe('产科')
})

test('infections are requested by the bare id; a feedback shows without other lines', async () => {
  const record = {
    INFECTED_TIME: `/Date(${+new Date(2024, 2, 5, 9)})/`,
    INFECTED_PART: '泌尿道',
    STATE: '干预',
    REPORT_CONTENT: null,
    MESSAGE: '请落实接触隔离'
  }
  const fieldTexts = () => [...document.querySelectorAll('.field')].map(field => field.textContent)
  await signIn(accounts.wardDoctor)
  await hospital.answer('GetZhuYuanBRYGXXList', [record], 2)
  open('html/Patient/InPatientYuanGan_win', { BingRenID: '2601001', YuanGanBZ: '干预' })
  await expect.poll(fieldTexts).toEqual(['反馈信息请落实接触隔离'])
  expect(await hospital.calls('GetZhuYuanBRYGXXList')).toEqual(['2601001'])

  open('html/Patient/InPatientYuanGan_win', { BingRenID: '2601001', YuanGanBZ: '确认' })
  await expect.poll(fieldTexts).toHaveLength(7)
  expect(fieldTexts()).toContain('感染时间2024-03-05')
  expect(fieldTexts()).toContain('临床诊断状态待处理')
})
