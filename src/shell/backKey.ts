import { watch } from 'vue'
import { dialogs } from './dialogs'
import { stepBack } from './stepBack'
import { topWindow, windows } from './windows'

// The phone's back key steps back in the browser's history, and leaves the app when no entry of the app is left
// there. So the app pushes entries for the key to use up: one for each window, and some for panels and dialogs. The
// key skips entries that were pushed without a tap, so every tap makes sure that there are enough.
//
// An outside page pushes its own entries between those. The app can't see or count them, only go back through them.
// While such a page is in front, every tap pushes an entry of the app on top for the next press of the key.

/** How many entries of the app the history has up to the current one. */
let appEntryCount = 0
/** How many other entries the history had when the app last pushed one. */
let foreignEntryCount = 0
/** The number of the last entry of the app that may have entries of an outside page right above it. */
let entryNumberBelowPage = 0
let historyLengthAtTap = 0
/** Runs when a step back that was meant for an outside page has only used up an entry of the app. */
let repeatOutsideStep: (() => void) | undefined

/**
 * Takes an outside page one step back, or calls `onNoEarlierPage` when it has no earlier one. It gives up after
 * `maxSteps`, because browsers drop the oldest entries, and maybe those below the page with them.
 */
function stepOutsidePageBack(
  baseEntryNumber: number,
  onNoEarlierPage: () => void,
  maxSteps = history.length - 1
) {
  repeatOutsideStep =
    appEntryCount < baseEntryNumber || !maxSteps
      ? undefined
      : () => stepOutsidePageBack(baseEntryNumber, onNoEarlierPage, maxSteps - 1)
  if (repeatOutsideStep) history.back()
  else onNoEarlierPage()
}

/** Runs before a tap takes effect. Whatever the tap opens or closes, the back key will find an entry of the app. */
export function addEntriesBeforeTap() {
  repeatOutsideStep = undefined
  historyLengthAtTap = history.length
  if (showsOutsidePage()) pushEntries((entryNumberBelowPage = appEntryCount) + 1)
  else addEntriesAfterTap()
}

/** Pushes an entry above those of an outside page, which would otherwise take the next press of the key. */
function coverOutsideEntries() {
  entryNumberBelowPage = appEntryCount
  addEntriesBeforeTap()
}

/** Follows the history of an outside page that opens now. `isInUse` tells whether the user is using the page. */
export function followOutsideHistory(isInUse: () => boolean) {
  /** The app's entry, by its number, right below those of the outside page. */
  const baseEntryNumber = (entryNumberBelowPage = Math.max(1, appEntryCount))
  /** How the history stood at the last 返回, and whether a page has loaded since. */
  let lastBackState = { time: 0, historyLength: 0, foreignEntryCount: Infinity, hasLoaded: false }
  return {
    onLoad() {
      // The page has gone on by itself, or a tapped link has loaded late, when another window lay above it.
      if (lastBackState.hasLoaded && !isInUse()) coverOutsideEntries()
      lastBackState.hasLoaded = true
    },
    onTouch: () => void (lastBackState.foreignEntryCount = Infinity),
    back(onNoEarlierPage = () => history.forward()) {
      const previousBackState = lastBackState
      lastBackState = {
        time: performance.now(),
        historyLength: history.length,
        foreignEntryCount,
        hasLoaded: false
      }
      const elapsedTime = lastBackState.time - previousBackState.time
      // Takes the focus from the page: its next touch then blurs the app, which calls `onTouch`.
      focus()
      const stepPageBack = () => stepOutsidePageBack(baseEntryNumber, onNoEarlierPage)
      const leavePage = () => {
        onNoEarlierPage()
        // The page's entries stay in the history, and the key would step through them without any effect.
        coverOutsideEntries()
      }
      // The page has gone back since the last 返回, or was touched.
      if (foreignEntryCount < previousBackState.foreignEntryCount) return stepPageBack()
      // The page has gone back and then forward again by itself, as it would each time.
      if (previousBackState.hasLoaded || historyLengthAtTap < previousBackState.historyLength)
        return elapsedTime < 5000 ? leavePage() : stepPageBack()
      // The page hasn't moved. The earlier one may still be loading, for ten seconds from the first 返回 on.
      lastBackState.time = previousBackState.time
      return elapsedTime > 10_000 ? leavePage() : stepPageBack()
    }
  }
}

const showsOutsidePage = (window = topWindow()) => !!window?.frames.some(({ options }) => options.url)

/** Runs after a tap: if that has closed an outside page, the key must not step through the page's old entries. */
export function addEntriesAfterTap() {
  if (!showsOutsidePage()) pushEntries(entryNumberBelowPage + windows.length + 5)
}

function pushEntries(neededCount: number) {
  while (appEntryCount < neededCount) {
    history.pushState({ steps: ++appEntryCount }, '')
    foreignEntryCount = history.length - appEntryCount
  }
}

export function watchBackKey(signal: AbortSignal) {
  entryNumberBelowPage = appEntryCount = history.state?.steps ?? 0
  history.replaceState({ steps: appEntryCount }, '')
  const onPopState = ({ state }: PopStateEvent) => {
    const previousCount = appEntryCount
    // WebKit loses the state when an outside page has changed the history in between.
    appEntryCount = state?.steps ?? appEntryCount - 1
    const isBack = appEntryCount < previousCount
    // WebKit may also take an earlier entry for the current one, and would reload the whole app at the next step
    // back. A new entry prevents that.
    if (history.state?.steps !== state?.steps) history.pushState({ steps: ++appEntryCount }, '')
    if (!isBack) return
    if (repeatOutsideStep) repeatOutsideStep()
    else stepBack()
  }
  addEventListener('click', addEntriesBeforeTap, { signal, capture: true })
  addEventListener('click', addEntriesAfterTap, { signal })
  addEventListener('popstate', onPopState, { signal })

  // A window or question that opens by itself above an outside page, such as a sign-in, gets an entry too. Otherwise
  // the key would take the page back, unseen below it.
  watch(
    [() => dialogs.length, () => windows.length],
    ([dialogCount, windowCount], [previousDialogCount, previousWindowCount]) => {
      const opensAboveOutsidePage =
        windowCount > previousWindowCount
          ? showsOutsidePage(windows.at(-2))
          : dialogCount > previousDialogCount && showsOutsidePage()
      if (!opensAboveOutsidePage) return
      repeatOutsideStep = undefined
      // A sign-in window gets more entries, as it stays open however often the key is pressed.
      pushEntries((entryNumberBelowPage = appEntryCount) + (topWindow().options.swipeBack === false ? 9 : 1))
    }
  )
}
