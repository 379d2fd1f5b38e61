import { computed, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService, type PostOptions } from '@/script/api'
import { equals, type ServiceValue } from '@/script/serviceValue'
import { toast } from '@/shell/dialogs'
import type { EventName } from '@/shell/events'
import { usePage } from '@/shell/page'
import { MissingNumber } from './personParams'
import { reloadWhenOutdated } from './reloadWhenOutdated'

export interface ListOptions<Row, Info = unknown> extends PostOptions {
  /**
   * Rows on a full page: a shorter page is the last. 0: an empty page is the last. Absent: one load brings all rows.
   * A function returns the number for what is shown at the moment.
   */
  pageSize?: number | (() => number | undefined)
  /** Toast for a user who scrolls to the end of the last page. */
  endText?: string
  /** Events that reload the list, once all other listeners have run. */
  reloadOn?: EventName[]
  /** Finds the rows in an answer that is not a list itself. */
  rowsOf?: (content: any) => unknown[]
  /** Turns an answer into the rows to show; `DangQianYe` is the page it belongs to. */
  toRows?: (rows: any[], DangQianYe: number) => Row[]
  /** Facts about a request that are kept with its rows: a name for their heading, or the day they count from. */
  getRequestInfo?: () => Info
}

export interface List<Row, Info = unknown> {
  /** undefined until the first answer, and again while a different query has none. */
  readonly rows: Readonly<ShallowRef<Row[] | undefined>>
  readonly loading: Readonly<Ref<boolean>>
  readonly failed: Readonly<Ref<boolean>>
  /** A reload failed, so the rows are outdated. Not set when only the next page failed. */
  readonly isStale: Readonly<Ref<boolean>>
  readonly hasMore: Readonly<Ref<boolean>>
  /** The rows are about to go: a different query is loading, such as another department's. */
  readonly isSuperseded: Readonly<Ref<boolean>>
  /** Nothing was requested, because `params` returned null or `MissingNumber`. */
  readonly isSkipped: Readonly<Ref<boolean>>
  /** Shown in place of rows that can't be requested, because the person's number is missing. */
  readonly missingNumberText: Readonly<Ref<string | undefined>>
  /** What the option `getRequestInfo` returned for these rows, whatever has been chosen since. */
  readonly requestInfo: Readonly<ShallowRef<Info | undefined>>
  /** Called by a component that shows the rows, or "加载中..." in their place: no loading indicator covers them then. */
  markRendered(): void
  /** For a list that shows how things stand today: it reloads by itself on each new day. */
  reloadDaily(): void
  /** Loads the first page again; meanwhile the old rows stay if the query is the same. */
  reload(): Promise<void>
  /** Loads all shown pages again, so that a reader of the third one stays there. A new query begins with its first. */
  reloadShownPages(): Promise<void>
  /** Loads the next page for a user who scrolls on, and tells them if there is none. */
  loadMore(): Promise<void>
  /** Loads the next page because the screen has room for it, without a message about the end or a failure. */
  loadMoreSilently(): void
  /**
   * Loads a row again for an editor, which would otherwise overwrite what was written on another device since.
   * undefined after a failure, or if the row is gone, which a toast says.
   */
  reloadRow(row: Row, idField: keyof Row): Promise<Row | undefined>
  /** Changes the shown rows without a request, after a successful save for example. */
  changeRows(edit: (rows: Row[]) => Row[]): void
}

/** How long, in ms, the previous query's rows stay: a fast answer replaces them without a flash of empty page. */
const OLD_ROWS_TIME = 250

const isNoRequest = (params: unknown) => params === null || params instanceof MissingNumber

/**
 * The rows of an action, page by page. Only the newest request counts, and a page that failed is the next to load.
 * `params` may load something first; it returns null when there is nothing to list, and false after a failure.
 */
export function useList<Row = any, Info = unknown>(
  action: ActionKey,
  params: (DangQianYe: number) => unknown,
  options: ListOptions<Row, Info> = {}
): List<Row, Info> {
  const {
    pageSize,
    endText,
    reloadOn = [],
    rowsOf,
    toRows = rows => rows,
    getRequestInfo,
    ...postOptions
  } = options
  const page = usePage()
  const { post, postList } = useService()
  const rows = shallowRef<Row[]>()
  /** No `await` between its end and the new rows: meanwhile, `ListPage` would ask for the same page once more. */
  const loading = ref(false)
  const failed = ref(false)
  const isStale = ref(false)
  const hasMore = ref(false)
  const isSuperseded = ref(false)
  /** What `params` returned for the first page on the screen. */
  const shownParams = shallowRef<unknown>()
  const isSkipped = computed(() => isNoRequest(shownParams.value))
  const missingNumberText = computed(() =>
    shownParams.value instanceof MissingNumber ? shownParams.value.reason : undefined
  )
  const shownInfo = shallowRef<Info>()
  /** The query of the rows on the screen: the parameters of their first page, with `getRequestInfo`. */
  let shownQuery = ''
  let isRendered = false
  let newestRequestId = 0
  /** The page to load next. A reload brings all pages before it again. */
  let nextPage = 1
  /** The rows of the page loaded last, as the service sent them. */
  let latestRows: unknown[] = []

  async function requestRows(requestParams: unknown, DangQianYe: number, hidesErrors: boolean) {
    if (isNoRequest(requestParams)) return []
    if (requestParams === false) return undefined
    // No loading indicator covers the rows or "加载中...", except on a retry with old rows still on the screen:
    // nothing else would show that it has begun.
    const hidesProgress = DangQianYe > 1 || (isRendered && !(failed.value && rows.value))
    const progress = hidesProgress ? 'none' : (postOptions.progress ?? 'free')
    const loadOptions: PostOptions = { ...postOptions, progress, hidesErrors }
    // Without its empty rows, a full page would look shorter and count as the last.
    if (!rowsOf) return postList(action, requestParams, { ...loadOptions, keepsEmptyRows: true })
    const content = await post(action, requestParams, loadOptions)
    return content === undefined ? undefined : rowsOf(content)
  }

  async function requestFurtherPage(DangQianYe: number, hidesErrors: boolean) {
    const answer = await requestRows(await params(DangQianYe), DangQianYe, hidesErrors)
    // Beyond its last page, a service may repeat that page for ever.
    return JSON.stringify(answer) === JSON.stringify(latestRows) ? [] : answer
  }

  function clearRows() {
    rows.value = shownInfo.value = undefined
    nextPage = 1
  }

  /** Returns the rows to show from the answer for a page, and notes whether another page follows. */
  function readPage(answer: unknown[], DangQianYe: number) {
    latestRows = answer
    nextPage = DangQianYe + 1
    const fullPageSize = typeof pageSize === 'function' ? pageSize() : pageSize
    hasMore.value = fullPageSize !== undefined && answer.length >= Math.max(fullPageSize, 1)
    const filledRows = answer.filter(row => row !== null)
    return toRows(filledRows, DangQianYe)
  }

  /** Loads the first page again and, unless the query is a new one, the others before `nextPage`. */
  async function reloadPages(hidesErrors = false) {
    const requestId = ++newestRequestId
    const isNewest = () => requestId === newestRequestId
    const lastPage = nextPage - 1
    loading.value = true
    /**
     * The rows on the screen belong to another query, such as that of the former department. Assumed of all rows until
     * `params` has answered.
     */
    let isNewQuery = shownQuery !== ''
    if (rows.value)
      page.setTimeout(OLD_ROWS_TIME, () => isNewest() && loading.value && isNewQuery && clearRows())

    const requestParams = await params(1)
    const newInfo = getRequestInfo?.()
    const query = JSON.stringify([requestParams, newInfo])
    isNewQuery = query !== shownQuery
    if (isNewest()) isSuperseded.value = isNewQuery

    const answer = await requestRows(requestParams, 1, hidesErrors)
    if (!isNewest()) return
    loading.value = isSuperseded.value = false
    failed.value = isStale.value = !answer
    if (!answer) {
      // Otherwise the previous department's rows would be taken for the new one's.
      if (isNewQuery) clearRows()
      return
    }

    shownInfo.value = newInfo
    const newRows = readPage(answer, 1)
    shownParams.value = requestParams
    if (!isNewQuery) return reloadFurtherPages(newRows, lastPage, hidesErrors)
    rows.value = newRows
    if (shownQuery) page.element.scrollTop = 0
    shownQuery = query
  }

  /** Loads the pages from the second to `lastPage` again. Only then do all rows replace those on the screen. */
  async function reloadFurtherPages(loadedRows: Row[], lastPage: number, hidesErrors: boolean) {
    for (let DangQianYe = 2; DangQianYe <= lastPage && hasMore.value; DangQianYe++) {
      const requestId = ++newestRequestId
      // If this page fails, the next reload still goes as far.
      nextPage = lastPage + 1
      loading.value = true
      const answer = await requestFurtherPage(DangQianYe, hidesErrors)
      if (requestId !== newestRequestId) return
      loading.value = false
      failed.value = isStale.value = !answer
      if (!answer) return
      loadedRows = [...loadedRows, ...readPage(answer, DangQianYe)]
    }
    rows.value = loadedRows
  }

  async function loadNextPage(hidesErrors = false) {
    if (nextPage === 1 || !rows.value) return reloadPages(hidesErrors)
    const requestId = ++newestRequestId
    loading.value = true
    const answer = await requestFurtherPage(nextPage, hidesErrors)
    if (requestId !== newestRequestId) return
    loading.value = isStale.value = false
    failed.value = !answer
    if (!answer) return
    if (endText && !hidesErrors && !answer.length) toast(endText)
    rows.value = [...(rows.value ?? []), ...readPage(answer, nextPage)]
  }

  /** Loads the first page alone, also if this fails and the user tries again. */
  function reload() {
    nextPage = 1
    return reloadPages()
  }
  const reloadShownPages = () => reloadPages()
  const reloadDaily = reloadWhenOutdated({
    reloadOn,
    hasRequested: () => newestRequestId > 0,
    isRendered: () => isRendered,
    reloadShownPages,
    // The user has just been told why a save was refused, so this load shows no message. `params` isn't called again
    // if it had nothing to request, because it may show a message then.
    reloadSilently: () => newestRequestId && !isSkipped.value && reloadPages(true)
  })

  return {
    rows,
    loading,
    failed,
    isStale,
    hasMore,
    isSuperseded,
    isSkipped,
    missingNumberText,
    requestInfo: shownInfo,
    markRendered: () => void (isRendered = true),
    reloadDaily,
    reload,
    reloadShownPages,
    async loadMore() {
      if (loading.value) return
      if (hasMore.value || !rows.value) await loadNextPage()
      else if (endText && rows.value.length) toast(endText)
    },
    loadMoreSilently() {
      if (hasMore.value && !failed.value && !loading.value) loadNextPage(true)
    },
    async reloadRow(row, idField) {
      const answer = await postList(action, await params(1), { ...postOptions, progress: 'modal' })
      if (!answer) return
      const newRow = toRows(answer, 1).find(one =>
        equals(one[idField] as ServiceValue, row[idField] as ServiceValue)
      )
      if (newRow) return newRow
      toast('内容已有变化，列表已更新')
      await reload()
    },
    changeRows(edit) {
      rows.value = edit(rows.value ?? [])
    }
  }
}
