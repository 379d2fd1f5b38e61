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
let ownEntries = 0
/** How many other entries the history had when the app last pushed one. */
let otherEntries = 0
/** The number of the last entry of the app that may have entries of an outside page right above it. */
let outsideUpTo = 0
let lengthAtTap = 0
/** Runs when a step back that was meant for an outside page has only used up an entry of the app. */
let afterOwnEntry: (() => void) | undefined

/**
 * Takes an outside page one step back, or calls `atFirst` when it has no earlier one. It gives up after `maxSteps`,
 * because browsers drop the oldest entries, and maybe those below the page with them.
 */
function stepOutsidePage(first: number, atFirst: () => void, maxSteps = history.length - 1) {
  afterOwnEntry =
    ownEntries < first || !maxSteps ? undefined : () => stepOutsidePage(first, atFirst, maxSteps - 1)
  if (afterOwnEntry) history.back()
  else atFirst()
}

/** Runs before a tap takes effect. Whatever the tap opens or closes, the back key will find an entry of the app. */
export function beforeTap() {
  afterOwnEntry = undefined
  lengthAtTap = history.length
  if (showsOutsidePage()) pushEntries((outsideUpTo = ownEntries) + 1)
  else afterTap()
}

/** Pushes an entry above those of an outside page, which would otherwise take the next press of the key. */
function coverOutsidePage() {
  outsideUpTo = ownEntries
  beforeTap()
}

/** Follows the history of an outside page that opens now. `isTouched` tells whether the user is using the page. */
export function outsideHistory(isTouched: () => boolean) {
  /** The app's entry, by its number, right below those of the outside page. */
  const first = (outsideUpTo = Math.max(1, ownEntries))
  /** How the history stood at the last 返回, and whether a page has loaded since. */
  let last = { at: 0, length: 0, otherEntries: Infinity, hasLoaded: false }
  return {
    onLoad() {
      // The page has gone on by itself, or a tapped link has loaded late, when another window lay above it.
      if (last.hasLoaded && !isTouched()) coverOutsidePage()
      last.hasLoaded = true
    },
    onTouch: () => void (last.otherEntries = Infinity),
    back(atFirst = () => history.forward()) {
      const before = last
      last = { at: performance.now(), length: history.length, otherEntries, hasLoaded: false }
      const passed = last.at - before.at
      // Takes the focus from the page: its next touch then blurs the app, which calls `onTouch`.
      focus()
      const step = () => stepOutsidePage(first, atFirst)
      const leave = () => {
        atFirst()
        // The page's entries stay in the history, and the key would step through them without any effect.
        coverOutsidePage()
      }
      // The page has gone back since the last 返回, or was touched.
      if (otherEntries < before.otherEntries) return step()
      // The page has gone back and then forward again by itself, as it would each time.
      if (before.hasLoaded || lengthAtTap < before.length) return passed < 5000 ? leave() : step()
      // The page hasn't moved. The earlier one may still be loading, for ten seconds from the first 返回 on.
      last.at = before.at
      return passed > 10_000 ? leave() : step()
    }
  }
}

const showsOutsidePage = (window = topWindow()) => !!window?.frames.some(({ options }) => options.url)

/** Runs after a tap: if that has closed an outside page, the key must not step through the page's old entries. */
export function afterTap() {
  if (!showsOutsidePage()) pushEntries(outsideUpTo + windows.length + 5)
}

function pushEntries(needed: number) {
  while (ownEntries < needed) {
    history.pushState({ steps: ++ownEntries }, '')
    otherEntries = history.length - ownEntries
  }
}

export function watchBackKey(signal: AbortSignal) {
  outsideUpTo = ownEntries = history.state?.steps ?? 0
  history.replaceState({ steps: ownEntries }, '')
  const onStep = ({ state }: PopStateEvent) => {
    const before = ownEntries
    // WebKit loses the state when an outside page has changed the history in between.
    ownEntries = state?.steps ?? ownEntries - 1
    const isBack = ownEntries < before
    // WebKit may also take an earlier entry for the current one, and would reload the whole app at the next step
    // back. A new entry prevents that.
    if (history.state?.steps !== state?.steps) history.pushState({ steps: ++ownEntries }, '')
    if (!isBack) return
    if (afterOwnEntry) afterOwnEntry()
    else stepBack()
  }
  addEventListener('click', beforeTap, { signal, capture: true })
  addEventListener('click', afterTap, { signal })
  addEventListener('popstate', onStep, { signal })

  // A window or question that opens by itself above an outside page, such as a sign-in, gets an entry too. Otherwise
  // the key would take the page back, unseen below it.
  watch([() => dialogs.length, () => windows.length], ([asked, open], [askedBefore, openBefore]) => {
    const isAbove =
      open > openBefore ? showsOutsidePage(windows.at(-2)) : asked > askedBefore && showsOutsidePage()
    if (!isAbove) return
    afterOwnEntry = undefined
    // A sign-in window gets more entries, as it stays open however often the key is pressed.
    pushEntries((outsideUpTo = ownEntries) + (topWindow().options.swipeBack === false ? 9 : 1))
  })
}
