import { defineComponent, h, ref, watch } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import type { PostOptions } from '@/script/api'
import { onEvent } from '@/shell/events'
import type { Page } from '@/shell/page'
import { usePage } from '@/shell/page'
import { openWindow } from '@/shell/windows'
import { drag, showPage } from '../testing'
import ListPage from './ListPage.vue'
import { useList, type List, type ListOptions } from './useList'

type Row = { id: number }
let answerRequest: (request: { DangQianYe: number }, options: PostOptions) => Promise<Row[] | undefined>
vi.mock('@/script/api', () => ({
  useService: () => ({ postList: (_action: string, ...request: [any, any]) => answerRequest(...request) })
}))

let page: Page
let list: List<Row>
let KeShiID = ''

/** Rows of 40 to 130 px, the gap below them included, so that no guess of their height fits. */
const heightOf = (id: number) => 40 + ((id * 37) % 90)

const defaultParams = (DangQianYe: number): unknown => ({ DangQianYe, KeShiID })
async function showList(options: ListOptions<Row> = {}, props = () => ({}), params = defaultParams) {
  const content = defineComponent(() => {
    page = usePage()
    list = useList<Row>('GetYongHuSHList', params, options)
    return () =>
      h(
        ListPage as any,
        { list, countEventName: 'SetSiWangBRNum', ...props() },
        {
          default: ({ row }: { row: Row }) =>
            h(
              'div',
              { style: { height: `${heightOf(row.id) - 10}px`, marginBottom: '10px' } },
              `第${row.id}行`
            )
        }
      )
  })
  const previousList = list
  showPage(content)
  await expect.poll(() => list).not.toBe(previousList)
}
const rows = (from: number, count: number) => Array.from({ length: count }, (_, i) => ({ id: from + i }))
const text = (id: number) => screen.getByText(`第${id}行`, { exact: true })
const topOf = (element: Element) => element.getBoundingClientRect().top

async function showRows(allRows: Row[]) {
  answerRequest = async () => allRows
  await showList()
  await list.reload()
  await expect.element(text(0)).toBeVisible()
}

test('the newest of several loads counts, whatever order they answer in', async () => {
  const resolvers: ((rows: Row[]) => void)[] = []
  answerRequest = () => new Promise(resolve => resolvers.push(resolve))
  await showList()
  list.reload()
  list.reload()
  await expect.poll(() => resolvers).toHaveLength(2)
  resolvers[1](rows(20, 1))
  await expect.element(text(20)).toBeVisible()
  resolvers[0](rows(10, 1))
  await new Promise(resolve => setTimeout(resolve, 30))
  await expect.element(text(20)).toBeVisible()
  expect(text(10).query()).toBeNull()
})

test('after a failed page the rows stay, and a tap loads it again', async () => {
  const loadedPages: number[] = []
  answerRequest = async ({ DangQianYe }) => {
    loadedPages.push(DangQianYe)
    if (DangQianYe === 2 && loadedPages.length === 2) return undefined
    return DangQianYe === 3 ? [] : rows(DangQianYe * 100, 2)
  }
  await showList({ pageSize: 2 })
  await list.reload()
  await expect.element(text(101)).toBeVisible()
  await screen.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect.element(text(200)).toBeVisible()
  await expect.poll(() => loadedPages).toEqual([1, 2, 2, 3])
})

test('an empty row among the others does not end the list', async () => {
  answerRequest = async ({ DangQianYe }) => (DangQianYe < 3 ? [null as any, ...rows(DangQianYe, 1)] : [])
  await showList({ pageSize: 2 })
  await list.reload()
  await expect.element(text(2)).toBeVisible()
  expect(list.rows.value).toEqual(rows(1, 2))
})

test('a reload keeps the place in the list, rows of another department begin at the top', async () => {
  const onCount = vi.fn()
  onEvent('SetSiWangBRNum', ({ num }) => onCount(num))
  answerRequest = async () => rows(0, 30)
  await showList({ reloadOn: ['changeKeShi'] })
  await list.reload()
  await expect.element(text(0)).toBeVisible()
  page.element.scrollTop = 700
  answerRequest = async () => rows(0, 40)
  await list.reload()
  await expect.poll(() => onCount.mock.calls).toEqual([[30], [40]])
  expect(page.element.scrollTop).toBe(700)

  // The list gets the event before this listener does.
  page.on('changeKeShi', chosen => (KeShiID = chosen.KeShiID))
  page.send('changeKeShi', { KeShiID: '7', KeShiMC: '骨科' })
  await expect.poll(() => page.element.scrollTop).toBe(0)
})

test('rows stay after a failed reload, but never under the name of another department', async () => {
  answerRequest = async () => rows(0, 2)
  await showList()
  await list.reload()
  answerRequest = async () => undefined
  await list.reload()
  await expect.element(text(0)).toBeVisible()
  KeShiID = '8'
  await list.reload()
  await expect.poll(() => text(0).query()).toBeNull()
  answerRequest = async () => rows(5, 1)
  await screen.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect.element(text(5)).toBeVisible()
})

test('rows of the previous department go while the next one loads, but not if it answers at once', async () => {
  answerRequest = async () => rows(0, 2)
  await showList()
  await list.reload()
  await expect.element(text(0)).toBeVisible()
  let resolveRows = (_: Row[]) => {}
  answerRequest = () => new Promise(resolve => (resolveRows = resolve))

  list.reload()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(text(0).query()).not.toBeNull()

  KeShiID = '9'
  list.reload()
  await new Promise(resolve => setTimeout(resolve))
  expect(text(0).element().closest('[inert]')).not.toBeNull()
  await expect.poll(() => text(0).query()).toBeNull()
  resolveRows(rows(7, 1))
  await expect.element(text(7)).toBeVisible()
  expect(text(7).element().closest('[inert]')).toBeNull()
})

test('a loading indicator covers the rows only on a retry after a failed reload', async () => {
  const indicators: unknown[] = []
  answerRequest = async (_, { progress }) => (indicators.push(progress) === 2 ? undefined : rows(0, 1))
  await showList()
  for (let time = 0; time < 3; time++) await list.reload()
  expect(indicators).toEqual(['none', 'none', 'free'])
})

test('pulling down reloads, and ends after a failure too', async () => {
  answerRequest = async () => rows(1, 2)
  await showList()
  await list.reload()
  answerRequest = async () => undefined
  await drag(text(1), 0, 300)
  await expect.poll(() => page.pullDown.isLoading).toBe(false)
  await expect.element(text(2)).toBeVisible()
})

/** Scrolls, then waits four frames: the list finds the rows in sight, draws and measures them, and checks again. */
async function scrollTo(top: number) {
  page.element.scrollTop = top
  for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame)
  return document.elementFromPoint(100, page.element.getBoundingClientRect().top + 300)
}

test('of 1,000 rows of unequal height only those in sight are drawn, also after a jump there and back', async () => {
  await showRows(rows(0, 1000))
  const textAt = async (top: number) => (await scrollTo(top))?.textContent
  let textBefore
  for (let top = 0; top <= 4000; top += 400) textBefore = await textAt(top)
  const rowAt4300 = rows(0, 1000).findIndex(
    ({ id }) => rows(0, id + 1).reduce((sum, row) => sum + heightOf(row.id), 0) > 4300
  )
  expect(textBefore).toBe(`第${rowAt4300}行`)

  expect(await textAt(50_000)).toMatch(/^第[56]\d\d行$/)
  expect(document.querySelectorAll('[role=listitem]').length).toBeLessThan(40)
  expect(await textAt(4000)).toBe(textBefore)
  await scrollTo(1e6)
  await expect.element(text(999)).toBeVisible()
})

test('after a jump to the end, scrolling back moves unequal rows as far as the finger, up to the first one', async () => {
  await showRows(rows(0, 100))
  let row = (await scrollTo(1e6))!
  const distances = new Set<number>()
  while (page.element.scrollTop >= 200) {
    const topBefore = topOf(row)
    const nextRow = (await scrollTo(page.element.scrollTop - 200))!
    distances.add(Math.round(topOf(row) - topBefore))
    row = nextRow
  }
  expect([...distances]).toEqual([200])
  await scrollTo(0)
  expect(topOf(text(0).element())).toBe(topOf(page.element))
})

test('a row that grows moves only those below it, also when the list is scrolled next', async () => {
  await showRows(rows(0, 600))
  const grow = (row: Element) => ((row as HTMLElement).style.paddingBottom = '400px')
  const first = text(0).element()
  const topBefore = topOf(first)
  grow(first)
  await scrollTo(260)
  expect(topOf(first) - topBefore).toBe(-260)

  const row = (await scrollTo(30_000))!
  const rowTopBefore = topOf(row)
  grow(row)
  list.changeRows(all => [...all])
  await scrollTo(30_000)
  expect(topOf(row)).toBeCloseTo(rowTopBefore, 0)
})

test('when a long row closes, those below it come into sight', async () => {
  await showRows(rows(0, 20))
  const first = text(0).element() as HTMLElement
  first.style.paddingBottom = '3000px'
  await scrollTo(1000)
  await scrollTo(0)
  first.style.paddingBottom = ''
  await expect.element(text(3)).toBeVisible()
})

test('a jump ends at rows, not in a gap, also after other rows have taken their place', async () => {
  const rowsFrom = (first: number) => Array.from({ length: 200 }, (_, index) => ({ id: first + 90 * index }))
  await showRows(rowsFrom(0))
  for (let top = 0; top <= 7000; top += 1000) await scrollTo(top)
  // New rows of 100 px replace rows of 40 px, which the list finds out only on the way up.
  list.changeRows(() => rowsFrom(60))
  for (let top = 7000; top >= 4000; top -= 200) await scrollTo(top)
  expect((await scrollTo(5930))?.textContent).toMatch(/^第\d+行$/)
})

test('when few rows pass a filter, later pages fill the screen', async () => {
  answerRequest = async ({ DangQianYe }) => (DangQianYe < 4 ? rows(DangQianYe * 100, 30) : [])
  const passesFilter = ref((_: Row): boolean => true)
  const visibleRows = () => list.rows.value?.filter(passesFilter.value)
  await showList({ pageSize: 30 }, () => ({ visibleRows: visibleRows() }))
  await list.reload()
  await expect.element(text(100)).toBeVisible()
  passesFilter.value = ({ id }) => id % 100 === 7
  await expect.element(text(307)).toBeVisible()

  // Rows of the first page fill the screen, and none of the second passes.
  passesFilter.value = ({ id }) => id < 200 || id >= 300
  await list.reload()
  await expect.element(text(101)).toBeVisible()
  page.element.scrollTop = 1e6
  await expect.element(text(300)).toBeVisible()
})

test('a list that was reloaded at its end loads to the end again, page by page', async () => {
  const loadedPages: number[] = []
  answerRequest = async ({ DangQianYe }) => {
    loadedPages.push(DangQianYe)
    return rows(0, 75).slice((DangQianYe - 1) * 30, DangQianYe * 30)
  }
  await showList({ pageSize: 30 })
  for (const initialPageCount of [1, 2]) {
    await list.reload()
    await scrollTo(page.element.scrollTop)
    expect(loadedPages).toHaveLength(initialPageCount)
    await expect.poll(async () => (await scrollTo(1e6), text(74).query())).not.toBeNull()
    expect(loadedPages.splice(0)).toEqual([1, 2, 3])
  }
})

test('a user on the third page stays there when a refused save reloads the list', async () => {
  let [allRows, requestCount] = [rows(0, 75), 0]
  answerRequest = async ({ DangQianYe }) => (
    requestCount++,
    allRows.slice((DangQianYe - 1) * 30, DangQianYe * 30)
  )
  await showList({ pageSize: 30 })
  await list.reload()
  await expect.poll(async () => (await scrollTo(1e6), text(74).query())).not.toBeNull()
  await scrollTo((page.element.scrollTop -= 300))
  const { scrollTop } = page.element

  const onRows = vi.fn()
  watch(list.rows, newRows => onRows(newRows?.length))
  allRows = rows(0, 75).map(row => (row.id === 70 ? { id: 700 } : row))
  page.send('refusedSave')
  await expect.element(text(700)).toBeVisible()
  expect([onRows.mock.calls, page.element.scrollTop, requestCount]).toEqual([[[75]], scrollTop, 6])

  // If the second page fails, all rows stay, and the end is still the end.
  const previousRows = list.rows.value
  answerRequest = async ({ DangQianYe }) => (requestCount++, DangQianYe < 2 ? rows(0, 30) : undefined)
  page.send('refusedSave')
  await expect.poll(() => [requestCount, list.loading.value]).toEqual([8, false])
  expect(list.rows.value).toBe(previousRows)
})

test('a refused save reloads the lists in the windows below, but not in the first one', async () => {
  const onRequest = vi.fn()
  answerRequest = async () => (onRequest(), rows(0, 9))
  await showList()
  await list.reload()
  const firstPage = page
  for (const name of ['Second_win', 'Third_win']) {
    const listBelow = list
    openWindow({ name, page: 'html/Area/First_win' })
    await expect.poll(() => list).not.toBe(listBelow)
    await list.reload()
  }
  await expect.poll(() => firstPage.visible).toBe(false)
  onRequest.mockClear()
  page.send('refusedSave')
  await expect.poll(() => onRequest.mock.calls).toHaveLength(2)
})

test('a list that asks the user something before it loads does not ask again after a refused save', async () => {
  const askUser = vi.fn(() => null)
  await showList({}, undefined, askUser)
  await list.reload()
  const refusal = new Promise(resolve => page.on('refusedSave', resolve))
  page.send('refusedSave')
  await refusal
  expect(askUser).toHaveBeenCalledOnce()
})

test('the next page also loads when a closing keyboard makes room for it', async () => {
  answerRequest = async ({ DangQianYe }) => rows(0, 40).slice((DangQianYe - 1) * 10, DangQianYe * 10)
  await showList({ pageSize: 10 })
  page.element.style.height = '200px'
  await list.reload()
  await scrollTo(200)
  expect(list.rows.value).toHaveLength(10)
  page.element.style.height = ''
  await expect.poll(() => list.rows.value!.length).toBeGreaterThan(10)
})

test('a list shorter than the screen loads to its end, but says so only to a user who scrolls', async () => {
  let requestCount = 0
  answerRequest = async () => (requestCount++, rows(0, 3))
  await showList({ pageSize: 0, endText: '没有更多信息。' })
  await list.reload()
  await expect.poll(() => list.hasMore.value).toBe(false)
  expect([requestCount, list.rows.value!.length]).toEqual([2, 3])
  const endText = screen.getByText('没有更多信息。')
  expect(endText.query()).toBeNull()
  await drag(text(2), 0, -100)
  await expect.element(endText).toBeVisible()
})
