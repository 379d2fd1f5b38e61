import type { EventName } from '@/shell/events'
import { usePage } from '@/shell/page'
import { topWindow } from '@/shell/windows'
import { onNextDay } from './onNextDay'

interface Options {
  /** Events that change which rows the list shows, as when a department is chosen. */
  reloadOn: EventName[]
  /** The list has asked for rows at least once. */
  hasRequested: () => boolean
  /** The rows are shown as a list. Otherwise they may be choices in a form, and belong to what was typed there. */
  isRendered: () => boolean
  reloadShownPages: () => unknown
  /** The same without messages. */
  reloadSilently: () => unknown
}

/** Reloads a list when its rows may be outdated. Returns `reloadDaily`, which adds a reload on each new day. */
export function reloadWhenOutdated({
  reloadOn,
  hasRequested,
  isRendered,
  reloadShownPages,
  reloadSilently
}: Options): () => void {
  const page = usePage()
  /** The list shows how things stand today. So does every list with a date range. */
  let reloadsDaily = reloadOn.includes('changeTime')
  const isInFront = () => page.hostWindow === topWindow()
  /** Nothing is typed in this window that new rows could replace. */
  const mayReplaceRows = () => !page.hostWindow.describeUnsaved?.()

  let cancelReload = () => {}
  /** Deferred, so that events sent together reload once and listeners that store the chosen department run first. */
  function reloadSoon() {
    cancelReload()
    cancelReload = page.setTimeout(0, reloadShownPages)
  }
  for (const event of reloadOn) page.on(event, reloadSoon)
  onNextDay(() => reloadsDaily && hasRequested() && reloadSoon(), mayReplaceRows)

  // A push has opened this window again, because something in it is new.
  page.on('reopened', ({ window }) => window === page.windowName && reloadShownPages())

  // After "不能确定是否成功，请先核对", the user goes back to this list to see whether the save has succeeded.
  page.on('unclearSave', () => !isInFront() && mayReplaceRows() && reloadShownPages())

  // A decision is refused when a colleague has decided before: the list may still show the record as undecided.
  page.on('refusedSave', () => {
    // Nobody decides on rows in a hidden tab of the first window, and loading them would delay the next attempt.
    if (page.isRoot && !page.visible) return
    if (isRendered() || (mayReplaceRows() && (reloadsDaily || !isInFront()))) reloadSilently()
  })

  const reloadDaily = () => void (reloadsDaily = true)
  return reloadDaily
}
