import { ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService, type PostOptions } from '@/script/api'
import { is, type Loose } from '@/script/loose'
import { toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { whenOutdated } from './whenOutdated'

export interface ListOptions<Row, About = unknown> extends PostOptions {
  /**
   * Rows of a full page: a shorter one is the last. 0: an empty page is the last. Absent: one load brings all.
   * A function tells it for what is shown at the moment.
   */
  pageSize?: number | (() => number | undefined)
  /** Shown when the end is reached with nothing more to come. */
  endText?: string
  /** Events on which the list starts again from its first page, once all who hear them are done. */
  reloadOn?: string[]
  /** Finds the rows in an answer that is not a list itself. */
  rowsOf?: (content: any) => unknown[]
  /** Turns an answer into the rows to show; `DangQianYe` is the page it belongs to. */
  read?: (rows: any[], DangQianYe: number) => Row[]
  /** What is asked for besides the parameters, and taken with them: its name for a heading, or the day they count from. */
  about?: () => About
}

export interface List<Row, About = unknown> {
  /** undefined until the first answer. */
  readonly rows: Readonly<ShallowRef<Row[] | undefined>>
  readonly loading: Readonly<Ref<boolean>>
  readonly failed: Readonly<Ref<boolean>>
  /** What failed was to replace the rows on the screen, not to go on below them. */
  readonly isOld: Readonly<Ref<boolean>>
  readonly hasMore: Readonly<Ref<boolean>>
  /** The rows are about to go: they answer another question than the one on its way. */
  readonly isSuperseded: Readonly<Ref<boolean>>
  /** The rows are no answer: `params` found nothing to ask for. */
  readonly isUnasked: Readonly<Ref<boolean>>
  /** What the rows were asked for, whatever has been chosen since. */
  readonly about: Readonly<ShallowRef<About | undefined>>
  /** Called by what draws the rows and says in their place that they are on their way: no waiting sign covers them. */
  saysLoading(): void
  /** Called by what shows how things stand today: on the next day the rows are asked for again by themselves. */
  renewsDaily(): void
  /** Asks for the first page again; the old rows stay if the question is the same. */
  reload(): Promise<void>
  /** Asks for the next page, for a reader who is told where there is none. */
  more(): Promise<void>
  /** Asks for the next page because the screen has room for it: the user hears neither of its end nor of a failure. */
  fill(): void
  /**
   * A row as the hospital has it now, for an editor: one that began with an older text would save over what has been
   * written at another device since. undefined after a failure, and for a row that has gone, which the user is told.
   */
  renewed(row: Row, id: keyof Row): Promise<Row | undefined>
  /** Changes rows on this side only, after a successful save for example. */
  change(edit: (rows: Row[]) => Row[]): void
}

/** So long, in ms, rows of another question stay: a quick answer replaces them without an empty page in between. */
const MOMENT = 250

/**
 * Rows of an action, page by page. The newest request wins, and the page number rises only on success. The old rows
 * stay while the same is asked again; those of another department or day go. `params` may ask for something first; it
 * gives null when there is nothing to list and false after a failure.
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
  const isOld = ref(false)
  const hasMore = ref(false)
  const isSuperseded = ref(false)
  const isUnasked = ref(false)
  const shownAbout = shallowRef<About>()
  /** The question that the rows on the screen answer: the parameters of their first page, and what it is about. */
  let shownFor = ''
  /** A `ListPage` or the like draws the rows, and says in their place that they are on their way. */
  let isDrawn = false
  /** The number of the newest request. */
  let newest = 0
  /** The page to ask for next. */
  let next = 1
  /** The page that came last, as the service gave it. */
  let latest: unknown[] = []

  async function ask(asked: unknown, DangQianYe: number, byItself: boolean) {
    if (asked === null) return []
    if (asked === false) return undefined
    // No waiting sign covers rows, nor the line "加载中..." that stands below or in place of them. Only where rows have
    // outlived a failure it does: nothing else would show that the next try has begun.
    const isQuiet = DangQianYe > 1 || (isDrawn && !(failed.value && rows.value))
    const progress = isQuiet ? 'none' : (request.progress ?? 'free')
    const how: PostOptions = { ...request, progress, byItself }
    // An empty row counts in its page: without it the page would seem to be the last.
    if (!rowsOf) return postList(action, asked, { ...how, keepsEmpty: true })
    const content = await post(action, asked, how)
    return content === undefined ? undefined : rowsOf(content)
  }

  function forget() {
    rows.value = shownAbout.value = undefined
    next = 1
  }

  /**
   * Asks for a page, and puts its rows below those of the pages before. A `renewal` begins with the first page, goes on to
   * the `last` that is shown, and replaces them together; until then `above` holds what has come.
   */
  async function load(DangQianYe: number, byItself = false, renewal?: { last: number; above?: Row[] }) {
    const own = ++newest
    next = renewal ? renewal.last + 1 : DangQianYe
    loading.value = true
    let question = ''
    /** The rows on the screen answer another question, as those of the department that was chosen before. */
    const isAnother = () => DangQianYe === 1 && question !== shownFor
    if (rows.value) page.after(MOMENT, () => own === newest && loading.value && isAnother() && forget())

    const asked = await params(DangQianYe)
    const askedAbout = about?.()
    question = JSON.stringify([asked, askedAbout])
    if (own === newest) isSuperseded.value = isAnother()

    let answer = await ask(asked, DangQianYe, byItself)
    if (own !== newest) return
    loading.value = isSuperseded.value = false
    failed.value = !answer
    isOld.value = !answer && (DangQianYe === 1 || !!renewal)
    if (!answer) {
      // Nobody may take the rows of one department for those of the next.
      if (isAnother()) forget()
      return
    }

    // Asked for a page beyond its last one, a service may give the last one for ever.
    if (DangQianYe > 1 && JSON.stringify(answer) === JSON.stringify(latest)) answer = []
    latest = answer
    next = DangQianYe + 1
    if (DangQianYe === 1) shownAbout.value = askedAbout
    const size = typeof pageSize === 'function' ? pageSize() : pageSize
    hasMore.value = size !== undefined && answer.length >= Math.max(size, 1)
    if (endText && !byItself && DangQianYe > 1 && !answer.length) toast(endText)
    const fresh = read(
      answer.filter(row => row !== null),
      DangQianYe
    )
    const all = DangQianYe > 1 ? [...(renewal?.above ?? rows.value ?? []), ...fresh] : fresh
    if (renewal && DangQianYe < renewal.last && hasMore.value && !isAnother())
      return load(next, byItself, { ...renewal, above: all })

    rows.value = all
    if (DangQianYe > 1) return
    isUnasked.value = asked === null
    if (shownFor && isAnother()) page.element.scrollTop = 0
    shownFor = question
  }

  const reload = () => load(1)
  const renewsDaily = whenOutdated({
    reloadOn,
    isBegun: () => newest > 0,
    isDrawn: () => isDrawn,
    reload,
    // The user has heard why a save was refused, and hears nothing of this load: no failure, and not again from `params`
    // that there is nothing to ask for.
    renew: () => newest && !isUnasked.value && load(1, true, { last: next - 1 })
  })

  return {
    rows,
    loading,
    failed,
    isOld,
    hasMore,
    isSuperseded,
    isUnasked,
    about: shownAbout,
    saysLoading: () => void (isDrawn = true),
    renewsDaily,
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
