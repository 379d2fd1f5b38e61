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
  if (showsOutsidePage()) pushAboveOutsidePage()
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
  const baseEntryNumber = Math.max(1, appEntryCount)
  entryNumberBelowPage = baseEntryNumber
  /** How the history stood at the last 返回, unless the user has touched the page since. */
  let lastBack: { time: number; historyLength: number; foreignEntryCount: number } | undefined
  let hasLoadedSinceBack = false

  /** What the page has done since the last 返回. Once touched, it counts as one that has gone back. */
  function reactionToLastBack() {
    if (!lastBack || foreignEntryCount < lastBack.foreignEntryCount) return 'went back'
    // An entry that the page pushes removes those ahead of it, so the history gets shorter.
    if (hasLoadedSinceBack || historyLengthAtTap < lastBack.historyLength) return 'came forward again'
    return 'none'
  }

  return {
    onLoad() {
      // The page has gone on by itself, or a tapped link has loaded late, when another window lay above it.
      if (hasLoadedSinceBack && !isInUse()) coverOutsideEntries()
      hasLoadedSinceBack = true
    },
    onTouch: () => void (lastBack = undefined),
    back(onNoEarlierPage = () => history.forward()) {
      const now = performance.now()
      const reaction = reactionToLastBack()
      const lastTime = lastBack?.time ?? now
      lastBack = {
        // While the page doesn't react, the time of the first 返回 counts.
        time: reaction === 'none' ? lastTime : now,
        historyLength: history.length,
        foreignEntryCount
      }
      hasLoadedSinceBack = false
      // Takes the focus from the page: its next touch then blurs the app, which calls `onTouch`.
      focus()

      // A page that comes forward by itself would do so each time. One that doesn't react may still be loading.
      const elapsedTime = now - lastTime
      const isStuck =
        reaction === 'came forward again' ? elapsedTime < 5000 : reaction === 'none' && elapsedTime > 10_000
      if (!isStuck) return stepOutsidePageBack(baseEntryNumber, onNoEarlierPage)
      onNoEarlierPage()
      // The page's entries stay in the history, and the key would step through them without any effect.
      coverOutsideEntries()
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

/** Pushes entries for the key to use up before it reaches those of the outside page below. */
function pushAboveOutsidePage(count = 1) {
  entryNumberBelowPage = appEntryCount
  pushEntries(appEntryCount + count)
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
      pushAboveOutsidePage(topWindow().options.swipeBack === false ? 9 : 1)
    }
  )
}
