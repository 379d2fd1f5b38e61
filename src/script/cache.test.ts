import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { loadCatalogue, m_check_interfaceIsLoad, m_writeTextfile, type CachePeriod } from './cache'

vi.mock('@/shell/system', () => ({ log: vi.fn() }))

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

const setTime = (time: string) => vi.setSystemTime(new Date(`2024-05-06T${time}`))
function readCache(name: string, cachePeriod?: CachePeriod) {
  const callback = vi.fn()
  m_check_interfaceIsLoad(name, callback, cachePeriod)
  return callback.mock.calls[0]
}
const staleResult = ['', true]

test.each<[CachePeriod | undefined, string, string, string]>([
  [undefined, '23:59:00', '23:59:59', '24:00:00'],
  ['h', '10:59:00', '10:59:59', '11:00:00'],
  ['m', '10:59:00', '10:59:59', '11:00:00']
])('kept by "%s", a file of %s is fresh at %s and stale at %s', async (cachePeriod, written, fresh, late) => {
  setTime(written)
  await m_writeTextfile('interface_GetX', [1], undefined, cachePeriod)
  setTime(fresh)
  expect(readCache('interface_GetX', cachePeriod)).toEqual([[1], false])
  setTime(late)
  expect(readCache('interface_GetX', cachePeriod)).toEqual(staleResult)
})

test.each(['', '{"dataTime":"2024', 'null', '{"json":[1]}'])(
  'the file "%s" counts as missing',
  async text => {
    await files.write('EmailAttachment/interface_Broken.txt', text)
    expect(readCache('interface_Broken')).toEqual(staleResult)
  }
)

test('a catalogue is requested once a day for each hospital, but again as long as it has no rows', async () => {
  const postList = vi
    .fn()
    .mockResolvedValueOnce(undefined)
    .mockResolvedValueOnce([])
    .mockResolvedValue([{ ID: 1 }])
  const load = () =>
    loadCatalogue({ postList }, { cacheName: 'interface_GetJianYanXM', action: 'GetJianYanXM' })
  storage.set('CS_HospitalID', '0009')
  expect(await load()).toBeUndefined()
  expect(await load()).toEqual([])
  expect(await load()).toEqual([{ ID: 1 }])
  expect(await load()).toEqual([{ ID: 1 }])
  expect(postList).toHaveBeenCalledTimes(3)
  storage.set('CS_HospitalID', '7003')
  await load()
  expect(postList).toHaveBeenCalledTimes(4)
})

test('on a phone lies one list of diagnoses, not one for every patient, and no start has to read it', async () => {
  const postList = vi.fn((_action, { JiuZhenKH }) => Promise.resolve([{ ZhenDuanMC: `for ${JiuZhenKH}` }]))
  const load = (JiuZhenKH: string) =>
    loadCatalogue({ postList } as any, {
      cacheName: 'interface_GetZhenDuan_0',
      action: 'GetZhenDuan',
      params: { JiuZhenKH }
    })
  for (const card of ['A', 'A', 'B', 'A']) expect(await load(card)).toEqual([{ ZhenDuanMC: `for ${card}` }])
  expect(postList).toHaveBeenCalledTimes(3)
  const paths = files.list('EmailAttachment').filter(path => path.includes('GetZhenDuan'))
  expect(paths).toHaveLength(1)
  expect(files.readText(paths[0])).toBe('')
})
