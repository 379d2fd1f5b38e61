import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => {
  vi.resetModules()
  vi.useFakeTimers()
})

async function areasFetched(connection: object) {
  vi.stubGlobal('navigator', { connection })
  const { setLikelyPages, prefetchAreas, registerArea } = await import('./registry')
  const fetchedFolders: string[] = []
  for (const folder of ['html/A', 'html/B', 'html/C'])
    registerArea(folder, async () => {
      fetchedFolders.push(folder)
      if (folder === 'html/B' && fetchedFolders.length === 3) throw new TypeError('offline')
      return {}
    })
  setLikelyPages(['html/C/deeper/X_win'])
  prefetchAreas()
  await vi.advanceTimersByTimeAsync(1000)
  expect(fetchedFolders, 'before the user rests').toEqual([])
  await vi.advanceTimersByTimeAsync(60_000)
  return fetchedFolders
}

test('areas are fetched ahead, the expected ones first, and again after a failure', async () => {
  expect(await areasFetched({})).toEqual(['html/C', 'html/A', 'html/B', 'html/B'])
})

test('no area is fetched ahead when the phone is set to save data', async () => {
  expect(await areasFetched({ saveData: true })).toEqual([])
})

test('an area that is requested twice at once is fetched once', async () => {
  const { loadPage, registerArea } = await import('./registry')
  const load = vi.fn(async () => ({ 'html/A/X_win': {} }))
  registerArea('html/A', load)
  await Promise.all([loadPage('html/A/X_win'), loadPage('html/A/X_win')])
  expect(load).toHaveBeenCalledOnce()
})
