import { ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService, type PostOptions } from '@/script/api'
import { is, type Loose } from '@/script/loose'
import { toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { topWindow } from '@/shell/windows'
import { onNextDay } from './onNextDay'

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
  /** The same by itself, as there is room for it: without a word at its end or on a failure. */
  fill(): void
  /**
   * A row as the hospital has it now, for an editor: one that began with an older text would save over what has been
   * written at another device since. undefined after a failure, and for a row that has gone, which the user is told.
   */
  renewed(row: Row, id: keyof Row): Promise<Row | undefined>
  /** Changes rows on this side only, after a successful save for example. */
  change(edit: (rows: Row[]) => Row[]): void
}

/** A quick answer replaces the rows of another question without an empty page in between. */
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
  const hasMore = ref(false)
  const isSuperseded = ref(false)
  const isUnasked = ref(false)
  const shownAbout = shallowRef<About>()
  let next = 1
  let newest = 0
  /** The page that came last, as the service gave it. */
  let latest: unknown[] = []
  /** The parameters of the first page shown, and what it is about. */
  let shownFor = ''
  /** Whoever draws the rows says in their place that they are on their way. */
  let isSaid = false
  let isDaily = reloadOn.includes('changeTime')

  async function ask(asked: unknown, DangQianYe: number, byItself: boolean) {
    if (asked === null) return []
    if (asked === false) return undefined
    // No waiting sign where a line already says "加载中...": below the rows for a further page, in their place for the
    // first. Only rows that a failed reload has left standing have no such line.
    const isQuiet = DangQianYe > 1 || (isSaid && !(failed.value && rows.value))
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

  /** Pages up to `shown` are there already: they are asked for again one by one, and replaced together. */
  async function load(DangQianYe: number, byItself = false, shown = DangQianYe - 1, renewed?: Row[]) {
    const own = ++newest
    next = shown + 1
    loading.value = true
    let question = ''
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
    if (!answer) {
      // Nobody may take the rows of one department for those of the next.
      if (isAnother()) forget()
      return
    }
    // Beyond its last page a service may give that one for ever.
    if (DangQianYe > 1 && JSON.stringify(answer) === JSON.stringify(latest)) answer = []
    latest = answer
    next = DangQianYe + 1
    if (DangQianYe === 1) shownAbout.value = askedAbout
    const full = typeof pageSize === 'function' ? pageSize() : pageSize
    hasMore.value = full !== undefined && answer.length >= Math.max(full, 1)
    if (endText && !byItself && DangQianYe > 1 && !answer.length) toast(endText)
    const fresh = read(
      answer.filter(row => row !== null),
      DangQianYe
    )
    const all = DangQianYe > 1 ? [...(renewed ?? rows.value ?? []), ...fresh] : fresh
    if (DangQianYe < shown && hasMore.value && !isAnother()) return load(next, byItself, shown, all)
    rows.value = all
    if (DangQianYe > 1) return
    isUnasked.value = asked === null
    if (shownFor && isAnother()) page.element.scrollTop = 0
    shownFor = question
  }

  const reload = () => load(1)
  let stopReload = () => {}
  /** After all who hear the same, and once for whatever comes together. */
  function reloadSoon() {
    stopReload()
    stopReload = page.after(0, reload)
  }
  for (const event of reloadOn) page.on(event, reloadSoon)
  // Not in a window where something is typed: the answer could replace it.
  const mayReplace = () => !page.host.unsaved?.()
  onNextDay(() => isDaily && newest && reloadSoon(), mayReplace)
  // A push has led to this window again: it tells of something new.
  page.on('reopened', ({ window }) => window === page.window && reload())
  const isInFront = () => page.host === topWindow()
  // "不能确定是否成功，请先核对": the user will look for the save in this list, so it loads again.
  page.on('unclearSave', () => !isInFront() && mayReplace() && reload())
  // What was chosen in a form belongs to the rows that it began with; what only shows how things stand replaces nothing.
  // Where there was nothing to ask for, `params` would only tell so again.
  const isRenewable = () => isSaid || (mayReplace() && (isDaily || !isInFront()))
  // No decision is about what lies out of sight in the first window: its tabs would hold up the next try.
  const mayRenew = () => newest && !isUnasked.value && (page.visible || !page.isRoot) && isRenewable()
  // Why has been told: a failure of this load isn't. Whoever has read on stays there.
  page.on('refusedSave', () => mayRenew() && load(1, true, next - 1))

  return {
    rows,
    loading,
    failed,
    hasMore,
    isSuperseded,
    isUnasked,
    about: shownAbout,
    saysLoading: () => void (isSaid = true),
    renewsDaily: () => void (isDaily = true),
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
