import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import type { FlowMessageRecord } from '@/script/rows/home'
import type { WardPatient } from '@/script/rows/ward'
import { onEvent, sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { accounts, startApp } from '../../../test/app'
import { button } from '../../../test/screen'

const { hospital, signIn, open, resumeAt } = await startApp()
const tileNames = () =>
  [...document.querySelectorAll('.home-modules .module-name')].map(tile => tile.textContent)
const showHome = () => open('html/Main_frm2')

beforeEach(() => storage.keys().forEach(storage.remove))

test('at most eleven modules show, and disabled ones only if the user has chosen them', async () => {
  await signIn(accounts.leader)
  showHome()
  await expect.poll(() => tileNames().at(-1)).toBe('全部')
  const enabledNames = tileNames()
  expect(enabledNames).toHaveLength(12)
  expect(enabledNames).not.toContain('旧版手册')

  const MoKuaiBM = 'N01,C33,N02,N03,N04,N05,N06,N07,N08,C01,C02,C03,C04,C05'
  await appService.post('SaveMoKuaiDZ', { MoKuaiBM })
  await hospital.hold('GetMoKuaiDZList')
  showHome()
  // The modules shown last time appear before the answer.
  await expect.poll(tileNames).toEqual(enabledNames)
  await hospital.release('GetMoKuaiDZList', 0)
  await expect.poll(() => tileNames()[1]).toBe('旧版手册')
  expect(tileNames()).toHaveLength(12)
  expect(tileNames().at(-2)).toBe('运营概况')
})

test('a choice saved while the page still loads is not undone by the late answer', async () => {
  await signIn(accounts.wardDoctor)
  await appService.post('SaveMoKuaiDZ', { MoKuaiBM: 'N01,N02' })
  storage.set('modulelist', [])
  await hospital.hold('GetMoKuaiDZList', 1)
  const countRequests = async () => (await hospital.calls('GetMoKuaiDZList')).length
  const previousCount = await countRequests()
  showHome()
  await expect.poll(countRequests).toBeGreaterThan(previousCount)
  const name = '刚选的'
  sendEvent('UpdateDeskTop', { json: [{ name, icon: '', view_name: 'empty', view_url: 'empty' }] })
  await expect.poll(tileNames).toEqual([name, '全部'])
  await hospital.release('GetMoKuaiDZList', 0)
  // The late answer removes this key.
  await expect.poll(() => storage.get('modulelist')).toBeUndefined()
  expect(tileNames()).toEqual([name, '全部'])
})

const HOUR_MS = 60 * 60 * 1000
const createCard = (title: string, hoursAgo = 0, buttonCount = 0): FlowMessageRecord => ({
  XiaoXiLB: '院内资讯',
  TuPian: '',
  XiaoXiBT: title,
  ShiJian: dateToStr(new Date(Date.now() - hoursAgo * HOUR_MS), 'yyyy-MM-dd hh:mm'),
  LaiYuan: '',
  XiaoXiNR: '',
  AnNiuList: Array.from({ length: buttonCount }, (_, index) => ({
    AnNiuMC: `${title}${index}`,
    AnNiuLJ: '',
    AnNiuCS: ''
  }))
})

test('the flow ends after an empty page and marks news for a day; a card with four buttons shows none', async () => {
  await signIn(accounts.wardDoctor)
  const tenCards = [
    createCard('新', 23),
    createCard('旧', 25),
    createCard('三', 30, 3),
    createCard('四', 30, 4),
    ...Array(6).fill(createCard('它', 99))
  ]
  await hospital.answer('GetXiaoXiList', tenCards)
  showHome()
  await expect.element(button('三2')).toBeVisible()
  expect(button('四0').query()).toBeNull()
  expect([...document.querySelectorAll('.flow-card .tag')].map(tag => tag.textContent)).toEqual(['24h'])
  expect(document.querySelector('.flow-card h3')?.textContent).toContain('新')

  await hospital.answer('GetXiaoXiList', [])
  const scroller = document.querySelector('[data-page="html/Main_frm2"]')!
  const scrollTo = async (top: number) => {
    scroller.scrollTop = top
    await new Promise(requestAnimationFrame)
  }
  await scrollTo(9999)
  await expect
    .poll(async () => (await hospital.calls('GetXiaoXiList')).at(-1))
    .toMatchObject({ DangQianYe: 2 })
  await expect
    .poll(async () => {
      await scrollTo(0)
      await scrollTo(9999)
      return screen.getByText('已经是最后一条信息了！').query()
    })
    .not.toBeNull()
  expect(document.querySelectorAll('.flow-card')).toHaveLength(10)
})

test('a message card keeps nothing of the card that was in its place before', async () => {
  await signIn(accounts.wardDoctor)
  const AnNiuList = [{ AnNiuMC: '处理', AnNiuLJ: null, AnNiuCS: '{"BingRenID":"1"}' }]
  const glucoseCard = { ...createCard('血糖'), XiaoXiLB: '血糖危急值', AnNiuList }
  await hospital.answer('GetXiaoXiList', [createCard('新'), glucoseCard])
  await hospital.answer('SaveXueTangXNBQBR', null)
  showHome()
  await expect.element(screen.getByText('24h')).toBeVisible()
  await hospital.answer('GetXiaoXiList', [createCard('旧', 25)])
  await button('处理').click()
  await button('确定').click()
  await expect.element(screen.getByRole('heading', { name: '旧', exact: true })).toBeVisible()
})

test('a card requests its report with all digits of a long id', async () => {
  await signIn(accounts.wardDoctor)
  const AnNiuCS = JSON.stringify({ index: 0, json: '[{"BingRenID":12345678901234567,"YangBenHao":"1"}]' })
  const AnNiuList = [{ AnNiuMC: '查看报告', AnNiuLJ: 'html/Patient/JianYanInfo_win.html', AnNiuCS }]
  await hospital.answer('GetXiaoXiList', [{ ...createCard('血钾'), AnNiuList }])
  showHome()
  await button('查看报告').click()
  await expect
    .poll(async () => Object.values((await hospital.calls('GetJianYanBGMX')).at(-1) ?? {}))
    .toContain('12345678901234567')
})

test('a patient with a critical glucose value joins the glucose ward', async () => {
  await signIn(accounts.wardDoctor)
  setPatient({ BingRenID: '1', BingRenXM: '前一位', 院内特殊: 1 })
  showHome()
  let isHeard = false
  onEvent('changeSection', () => (isHeard = true))
  await button('处理').first().click()
  const BingRenID = storage.get('病人ID')
  await button('确定').click()
  await expect.poll(() => isHeard).toBe(true)
  expect((await hospital.calls('GetXiaoXiList')).at(-1)).toMatchObject({ DangQianYe: 1 })

  const departmentPatients: WardPatient[] = (await appService.post('GetZhuYuanBRList', { ChaXunLX: 5 }))!
  const patient = departmentPatients.find(row => row.BingRenID === BingRenID)!
  expect(patient.LeiBie).toBe(1)
  const storedPatientValues = (['病人姓名', '床号', '病案号', 'Empi', '科室ID'] as const).map(key =>
    storage.get(key)
  )
  expect(storedPatientValues).toEqual([patient.BingRenXM, patient.ChuangHao, '', '', ''])
})

test('the messages below a carousel, which cannot be pulled down, reload on the next day', async () => {
  await signIn(accounts.wardDoctor)
  const countRequests = async () => (await hospital.calls('GetXiaoXiList')).length
  const previousCount = await countRequests()
  showHome()
  await expect.poll(countRequests).toBe(previousCount + 1)
  const now = Date.now()
  await resumeAt(now + 86_400_000)
  await expect.poll(countRequests).toBe(previousCount + 2)
  await resumeAt(now)
  vi.useRealTimers()
})
