import { afterEach, expect, test, vi } from 'vitest'
import { filledAddress } from '@/kit/windows/webWindow'
import { storage } from '@/shell/storage'
import { appAddress, pollImages, routeOf } from './imaging'

afterEach(() => void vi.useRealTimers())

const cloud = { yunYingXiangUrl: 'https://c.cn/result' }
const template = { ...cloud, url: 'https://cloud-film.cn/?n=[name]' }
const everything = { ...template, pacsUrl: 'https://p.cn/MicroImg/GetThirdPartyLoginUrl' }

test.each([
  ['5133', everything, 'https://r.cn', 'signed'],
  ['0020', everything, 'https://r.cn', 'token'],
  ['0020', { ...template, pacsUrl: 'https://p.cn/other' }, 'https://r.cn', 'template'],
  ['0020', { ...cloud, url: 'https://other.cn' }, 'https://r.cn', 'report'],
  ['0020', cloud, '', 'cloud'],
  ['0020', {}, null, 'app']
])('hospital %s with %o and the address %s: %s', (hospital, settings, PacsUrl, route) => {
  storage.set('CS_HospitalID', hospital)
  expect(routeOf(settings, { PacsUrl })).toBe(route)
})

test.each([
  ['5133', '0020', 'https://r.cn', 'report'],
  ['5133', '0020', '', undefined],
  ['5133', '5133', '', 'signed'],
  ['0009', '0020', null, undefined]
])('at hospital %s, a report of %s with the address "%s": %s', (hospital, hid, PacsUrl, route) => {
  storage.set('CS_HospitalID', hospital)
  expect(routeOf(everything, { PacsUrl }, hid)).toBe(route)
})

test('a template gets each value at the first place of its mark, encoded so that it cannot change the address', () => {
  expect(filledAddress('https://f.cn/?a=[name]&b=[name]&c=[id]', { '[name]': '$&#[id]', '[id]': 7 })).toBe(
    'https://f.cn/?a=%24%26%23%5Bid%5D&b=[name]&c=7'
  )
})

test('the imaging app gets the id of the exam in Base64', () => {
  expect(appAddress('ios', 'CT1')).toBe('RadMicroImage:Q1Qx?com.TallPineV2')
  expect(appAddress('android', 'CT1')).toBe('radinfo://study?Q1Qx')
})

function polling(ask: () => Promise<string | undefined>) {
  vi.useFakeTimers({ now: 0 })
  const seen = { asked: [] as number[], found: [] as string[], ended: 0 }
  const every = (ms: number, run: () => void) => clearInterval.bind(null, setInterval(run, ms))
  const counted = () => {
    seen.asked.push(Date.now() / 1000)
    return ask()
  }
  pollImages({ every }, counted, address => seen.found.push(address)).then(
    () => (seen.ended = Date.now() / 1000)
  )
  return seen
}

test('images that never get ready are asked for twelve times', async () => {
  const seen = polling(async () => undefined)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(seen).toEqual({ asked: [3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 33, 36], found: [], ended: 39 })
})

test.each([
  [4, 7],
  [50, 39]
])('answers that take %i s open the viewer once', async (seconds, ended) => {
  const seen = polling(() => new Promise(resolve => setTimeout(resolve, seconds * 1000, 'https://film')))
  await vi.advanceTimersByTimeAsync(120_000)
  expect(seen).toMatchObject({ found: ['https://film'], ended })
})
