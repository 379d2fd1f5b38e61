import { afterEach, expect, test, vi } from 'vitest'
import { fillAddress } from '@/kit/windows/useWebWindow'
import { storage } from '@/shell/storage'
import { imagingAppAddress, pollImages, findImageRoute } from './imaging'

afterEach(() => void vi.useRealTimers())

const cloudSettings = { yunYingXiangUrl: 'https://c.cn/result' }
const templateSettings = { ...cloudSettings, url: 'https://cloud-film.cn/?n=[name]' }
const allSettings = { ...templateSettings, pacsUrl: 'https://p.cn/MicroImg/GetThirdPartyLoginUrl' }

test.each([
  ['5133', allSettings, 'https://r.cn', 'signed'],
  ['0020', allSettings, 'https://r.cn', 'token'],
  ['0020', { ...templateSettings, pacsUrl: 'https://p.cn/other' }, 'https://r.cn', 'template'],
  ['0020', { ...cloudSettings, url: 'https://other.cn' }, 'https://r.cn', 'report'],
  ['0020', cloudSettings, '', 'cloud'],
  ['0020', {}, null, 'app']
])('hospital %s with %o and the address %s: %s', (hospitalId, settings, PacsUrl, route) => {
  storage.set('CS_HospitalID', hospitalId)
  expect(findImageRoute(settings, { PacsUrl })).toBe(route)
})

test.each([
  ['5133', '0020', 'https://r.cn', 'report'],
  ['5133', '0020', '', undefined],
  ['5133', '5133', '', 'signed'],
  ['0009', '0020', null, undefined]
])('at hospital %s, a report of %s with the address "%s": %s', (hospitalId, hid, PacsUrl, route) => {
  storage.set('CS_HospitalID', hospitalId)
  expect(findImageRoute(allSettings, { PacsUrl }, hid)).toBe(route)
})

test('a template gets each value at the first place of its mark, encoded so that it cannot change the address', () => {
  expect(fillAddress('https://f.cn/?a=[name]&b=[name]&c=[id]', { '[name]': '$&#[id]', '[id]': 7 })).toBe(
    'https://f.cn/?a=%24%26%23%5Bid%5D&b=[name]&c=7'
  )
})

test('the imaging app gets the id of the exam in Base64', () => {
  expect(imagingAppAddress('ios', 'CT1')).toBe('RadMicroImage:Q1Qx?com.TallPineV2')
  expect(imagingAppAddress('android', 'CT1')).toBe('radinfo://study?Q1Qx')
})

function startPolling(loadAddress: () => Promise<string | undefined>) {
  vi.useFakeTimers({ now: 0 })
  const pollLog = { requestTimes: [] as number[], addresses: [] as string[], endTime: 0 }
  const startInterval = (ms: number, callback: () => void) =>
    clearInterval.bind(null, setInterval(callback, ms))
  const loadAndLog = () => {
    pollLog.requestTimes.push(Date.now() / 1000)
    return loadAddress()
  }
  pollImages({ setInterval: startInterval }, loadAndLog, address => pollLog.addresses.push(address)).then(
    () => (pollLog.endTime = Date.now() / 1000)
  )
  return pollLog
}

test('images that never get ready are asked for twelve times', async () => {
  const pollLog = startPolling(async () => undefined)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(pollLog).toEqual({
    requestTimes: [3, 6, 9, 12, 15, 18, 21, 24, 27, 30, 33, 36],
    addresses: [],
    endTime: 39
  })
})

test.each([
  [4, 7],
  [50, 39]
])('answers that take %i s open the viewer once', async (seconds, endTime) => {
  const pollLog = startPolling(
    () => new Promise(resolve => setTimeout(resolve, seconds * 1000, 'https://film'))
  )
  await vi.advanceTimersByTimeAsync(120_000)
  expect(pollLog).toMatchObject({ addresses: ['https://film'], endTime })
})
