import { usePage } from '@/shell/page'
import { topWindow } from '@/shell/windows'
import { onNextDay } from './onNextDay'

interface Options {
  /** Events after which the rows answer another question, as when a department is chosen. */
  reloadOn: string[]
  /** The list has asked for rows at least once. */
  isBegun: () => boolean
  /** The rows are drawn as a list. Others may be the choices of a form, which belong to what was typed beside them. */
  isDrawn: () => boolean
  /** Loads the first page again. */
  reload: () => unknown
  /** Loads again all pages that are shown: whoever has read on to the third one stays there. */
  renew: () => unknown
}

/** Loads a list again when the hospital may have other rows by now: after `renewsDaily`, which is returned, also daily. */
export function whenOutdated({ reloadOn, isBegun, isDrawn, reload, renew }: Options): () => void {
  const page = usePage()
  /** The rows tell how things stand today, as those between two dates do. */
  let isDaily = reloadOn.includes('changeTime')
  const isInFront = () => page.host === topWindow()
  /** Nothing is typed in this window that new rows could replace. */
  const mayReplace = () => !page.host.unsaved?.()

  let stopReload = () => {}
  /** Once for events that come together, and after all who hear them: one of those may note the chosen department. */
  function reloadSoon() {
    stopReload()
    stopReload = page.after(0, reload)
  }
  for (const event of reloadOn) page.on(event, reloadSoon)
  onNextDay(() => isDaily && isBegun() && reloadSoon(), mayReplace)

  // A push has led to this window again: it tells of something new.
  page.on('reopened', ({ window }) => window === page.window && reload())

  // "不能确定是否成功，请先核对": the user goes back to this list to see whether the save has arrived.
  page.on('unclearSave', () => !isInFront() && mayReplace() && reload())

  // A decision is refused when a colleague has decided before: the list may still show the record as undecided.
  page.on('refusedSave', () => {
    // Nobody decides on rows in a hidden tab of the first window, and to load them would hold up the next try.
    if (page.isRoot && !page.visible) return
    if (isDrawn() || (mayReplace() && (isDaily || !isInFront()))) renew()
  })

  const renewsDaily = () => void (isDaily = true)
  return renewsDaily
}
