import { ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService, type PostOptions } from '@/script/api'
import { is, type Loose } from '@/script/loose'
import { toast } from '@/shell/dialogs'
import type { EventName } from '@/shell/events'
import { usePage } from '@/shell/page'
import { whenOutdated } from './whenOutdated'

export interface ListOptions<Row, About = unknown> extends PostOptions {
  /**
   * Rows on a full page: a shorter page is the last. 0: an empty page is the last. Absent: one load brings all rows.
   * A function returns the number for what is shown at the moment.
   */
  pageSize?: number | (() => number | undefined)
  /** Toast for a user who scrolls to the end of the last page. */
  endText?: string
  /** Events that reload the list from its first page, once all other listeners have run. */
  reloadOn?: EventName[]
  /** Finds the rows in an answer that is not a list itself. */
  rowsOf?: (content: any) => unknown[]
  /** Turns an answer into the rows to show; `DangQianYe` is the page it belongs to. */
  read?: (rows: any[], DangQianYe: number) => Row[]
  /** Facts about a request that are kept with its rows: a name for their heading, or the day they count from. */
  about?: () => About
}

export interface List<Row, About = unknown> {
  /** undefined until the first answer. */
  readonly rows: Readonly<ShallowRef<Row[] | undefined>>
  readonly loading: Readonly<Ref<boolean>>
  readonly failed: Readonly<Ref<boolean>>
  /** A reload failed, so the rows are outdated. Not set when only the next page failed. */
  readonly isStale: Readonly<Ref<boolean>>
  readonly hasMore: Readonly<Ref<boolean>>
  /** The rows are about to go: a different query is loading, such as another department's. */
  readonly isSuperseded: Readonly<Ref<boolean>>
  /** Nothing was requested, because `params` returned null. */
  readonly isSkipped: Readonly<Ref<boolean>>
  /** What the option `about` returned for these rows, whatever has been chosen since. */
  readonly about: Readonly<ShallowRef<About | undefined>>
  /** Called by a component that shows the rows, or "加载中..." in their place: no loading indicator covers them then. */
  markDrawn(): void
  /** For a list that shows how things stand today: it reloads by itself on each new day. */
  reloadDaily(): void
  /** Loads the first page again; meanwhile the old rows stay if the query is the same. */
  reload(): Promise<void>
  /** Loads the next page for a user who scrolls on, and tells them if there is none. */
  more(): Promise<void>
  /** Loads the next page because the screen has room for it, without a message about the end or a failure. */
  fill(): void
  /**
   * Loads a row again for an editor, which would otherwise overwrite what was written on another device since.
   * undefined after a failure, or if the row is gone, which a toast says.
   */
  renewed(row: Row, id: keyof Row): Promise<Row | undefined>
  /** Changes the shown rows without a request, after a successful save for example. */
  change(edit: (rows: Row[]) => Row[]): void
}

/** How long, in ms, the previous query's rows stay: a fast answer replaces them without a flash of empty page. */
const MOMENT = 250

/**
 * The rows of an action, page by page. Only the newest request counts, and a page that failed is the next to load.
 * `params` may load something first; it returns null when there is nothing to list, and false after a failure.
 */
export function useList<Row = any, About = unknown>(
  action: ActionKey,
  params: (DangQianYe: number) => unknown,
  options: ListOptions<Row, About> = {}
): List<Row, About> {
  const { pageSize, endText, reloadOn = [], rowsOf, read = rows => rows, about, ...request } = options
  const page = usePage()
  const { post, postList } = useService()
  const rows = shallowRef<Row[]>()
  const loading = ref(false)
  const failed = ref(false)
  const isStale = ref(false)
  const hasMore = ref(false)
  const isSuperseded = ref(false)
  const isSkipped = ref(false)
  const shownAbout = shallowRef<About>()
  /** The query of the rows on the screen: the parameters of their first page, with `about`. */
  let shownFor = ''
  let isDrawn = false
  /** The number of the newest request. */
  let newest = 0
  /** The page to ask for next. */
  let next = 1
  /** The rows of the page loaded last, as the service sent them. */
  let latest: unknown[] = []

  async function ask(asked: unknown, DangQianYe: number, isSilent: boolean) {
    if (asked === null) return []
    if (asked === false) return undefined
    // No loading indicator covers the rows or "加载中...", except on a retry with old rows still on the screen:
    // nothing else would show that it has begun.
    const isQuiet = DangQianYe > 1 || (isDrawn && !(failed.value && rows.value))
    const progress = isQuiet ? 'none' : (request.progress ?? 'free')
    const how: PostOptions = { ...request, progress, isSilent }
    // Without its empty rows, a full page would look shorter and count as the last.
    if (!rowsOf) return postList(action, asked, { ...how, keepsEmpty: true })
    const content = await post(action, asked, how)
    return content === undefined ? undefined : rowsOf(content)
  }

  function forget() {
    rows.value = shownAbout.value = undefined
    next = 1
  }

  /**
   * Loads a page and adds its rows below the earlier ones. A `renewal` loads all pages again, from the first to the
   * `last` one shown, and replaces them together; until then `above` holds the rows loaded so far.
   */
  async function load(DangQianYe: number, isSilent = false, renewal?: { last: number; above?: Row[] }) {
    const id = ++newest
    next = renewal ? renewal.last + 1 : DangQianYe
    loading.value = true
    let query = ''
    /** The rows on the screen belong to another query, such as that of the former department. */
    const isNewQuery = () => DangQianYe === 1 && query !== shownFor
    if (rows.value) page.after(MOMENT, () => id === newest && loading.value && isNewQuery() && forget())

    const asked = await params(DangQianYe)
    const askedAbout = about?.()
    query = JSON.stringify([asked, askedAbout])
    if (id === newest) isSuperseded.value = isNewQuery()

    let answer = await ask(asked, DangQianYe, isSilent)
    if (id !== newest) return
    loading.value = isSuperseded.value = false
    failed.value = !answer
    isStale.value = !answer && (DangQianYe === 1 || !!renewal)
    if (!answer) {
      // Otherwise the previous department's rows would be taken for the new one's.
      if (isNewQuery()) forget()
      return
    }

    // Beyond its last page, a service may repeat that page for ever.
    if (DangQianYe > 1 && JSON.stringify(answer) === JSON.stringify(latest)) answer = []
    latest = answer
    next = DangQianYe + 1
    if (DangQianYe === 1) shownAbout.value = askedAbout
    const size = typeof pageSize === 'function' ? pageSize() : pageSize
    hasMore.value = size !== undefined && answer.length >= Math.max(size, 1)
    if (endText && !isSilent && DangQianYe > 1 && !answer.length) toast(endText)
    const fresh = read(
      answer.filter(row => row !== null),
      DangQianYe
    )
    const all = DangQianYe > 1 ? [...(renewal?.above ?? rows.value ?? []), ...fresh] : fresh
    if (renewal && DangQianYe < renewal.last && hasMore.value && !isNewQuery())
      return load(next, isSilent, { ...renewal, above: all })

    rows.value = all
    if (DangQianYe > 1) return
    isSkipped.value = asked === null
    if (shownFor && isNewQuery()) page.element.scrollTop = 0
    shownFor = query
  }

  const reload = () => load(1)
  const reloadDaily = whenOutdated({
    reloadOn,
    isBegun: () => newest > 0,
    isDrawn: () => isDrawn,
    reload,
    // The user has just been told why a save was refused, so this load shows no message. `params` isn't called again
    // if it had nothing to request, because it may show a message then.
    renew: () => newest && !isSkipped.value && load(1, true, { last: next - 1 })
  })

  return {
    rows,
    loading,
    failed,
    isStale,
    hasMore,
    isSuperseded,
    isSkipped,
    about: shownAbout,
    markDrawn: () => void (isDrawn = true),
    reloadDaily,
    reload,
    async more() {
      if (loading.value) return
      if (hasMore.value || !rows.value) await load(next)
      else if (endText && rows.value.length) toast(endText)
    },
    fill() {
      if (hasMore.value && !failed.value && !loading.value) load(next, true)
    },
    async renewed(row, id) {
      const answer = await postList(action, await params(1), { ...request, progress: 'modal' })
      if (!answer) return
      const found = read(answer, 1).find(one => is(one[id] as Loose, row[id] as Loose))
      if (found) return found
      toast('内容已有变化，列表已更新')
      await reload()
    },
    change(edit) {
      rows.value = edit(rows.value ?? [])
    }
  }
}
