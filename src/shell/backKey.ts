import { watch } from 'vue'
import { dialogs } from './dialogs'
import { stepBack } from './stepBack'
import { topWindow, windows } from './windows'

// The phone's back key steps back in the browser's history, and leaves the app where that has no entry of the app left.
// So the app lays down entries for the key to use up: one a window, and some for panels and dialogs. The key passes over
// entries that were laid down without a tap, so every tap sees to it that there are enough.
//
// An outside page lays its own entries between them. Nobody can see or count those, only go back through them. While such
// a page is in front, every tap lays one entry of the app on top: the next press of the key then reaches the app.

/** The app's own entries, up to where the history stands. */
let ownEntries = 0
/** How many others the history had when the app last laid down one of its own. */
let otherEntries = 0
/** The last of the app's own entries that those of an outside page may lie on. */
let outsideUpTo = 0
/** How long the history was as the last tap came. */
let lengthAtTap = 0
/** Runs when a step that was to lead an outside page back has only used up an entry of the app. */
let afterOwnEntry: (() => void) | undefined

/**
 * Leads an outside page one step back, or does `atFirst` when it has no earlier one. Browsers forget the oldest entries,
 * also those below the page: `left` is how many there can be.
 */
function leadBack(first: number, atFirst: () => void, left = history.length - 1) {
  afterOwnEntry = ownEntries < first || !left ? undefined : () => leadBack(first, atFirst, left - 1)
  if (afterOwnEntry) history.back()
  else atFirst()
}

/** Begins a tap: whatever it opens or closes, the back key finds an entry of the app. */
export function prepare() {
  afterOwnEntry = undefined
  lengthAtTap = history.length
  if (isOutside()) layDown((outsideUpTo = ownEntries) + 1)
  else cover()
}

/** An outside page has laid an entry on top, which would take the next press of the key. */
function prepareAfresh() {
  outsideUpTo = ownEntries
  prepare()
}

/** The history of an outside page that opens now. `isTouched` tells whether a finger led it on. */
export function outsideHistory(isTouched: () => boolean) {
  /** The entry of the app below those of the page. */
  const first = (outsideUpTo = Math.max(1, ownEntries))
  /** How the history stood at the last 返回, and whether a page has loaded since. */
  let last = { at: 0, length: 0, otherEntries: Infinity, hasLoaded: false }
  return {
    onLoad() {
      // The page has led on by itself, or a tapped link has arrived late, below another window.
      if (last.hasLoaded && !isTouched()) prepareAfresh()
      last.hasLoaded = true
    },
    onTouch: () => void (last.otherEntries = Infinity),
    back(atFirst = () => history.forward()) {
      const before = last
      last = { at: performance.now(), length: history.length, otherEntries, hasLoaded: false }
      const passed = last.at - before.at
      // The next touch of the page takes the focus away again: so `onTouch` hears of it.
      focus()
      const step = () => leadBack(first, atFirst)
      const leave = () => {
        atFirst()
        // The entries of the page stay below: the key would step through them, and nothing would happen.
        prepareAfresh()
      }
      // The page has gone back since the last 返回, or was touched.
      if (otherEntries < before.otherEntries) return step()
      // It has gone back and led itself forward again, which it would do for ever.
      if (before.hasLoaded || lengthAtTap < before.length) return passed < 5000 ? leave() : step()
      // It stands where it stood. The page before may still be on its way, for ten seconds from the first 返回 on.
      last.at = before.at
      return passed > 10_000 ? leave() : step()
    }
  }
}

const isOutside = (window = topWindow()) => !!window?.frames.some(({ options }) => options.url)

/** Ends a tap: if that has closed an outside page, the key would else step through the entries that the page has left. */
export function cover() {
  if (!isOutside()) layDown(outsideUpTo + windows.length + 5)
}

function layDown(needed: number) {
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
    // WebKit loses the number where an outside page has stepped in between.
    ownEntries = state?.steps ?? ownEntries - 1
    const isBack = ownEntries < before
    // Or WebKit believes itself at an earlier entry, and would load the whole app anew on the way there: a new entry
    // ends that.
    if (history.state?.steps !== state?.steps) history.pushState({ steps: ++ownEntries }, '')
    if (!isBack) return
    if (afterOwnEntry) afterOwnEntry()
    else stepBack()
  }
  addEventListener('click', prepare, { signal, capture: true })
  addEventListener('click', cover, { signal })
  addEventListener('popstate', onStep, { signal })

  // A call or a question that comes by itself above an outside page gets an entry too: else the key would lead the page
  // back, unseen below it.
  watch([() => dialogs.length, () => windows.length], ([asked, open], [askedBefore, openBefore]) => {
    const isAbove = open > openBefore ? isOutside(windows.at(-2)) : asked > askedBefore && isOutside()
    if (!isAbove) return
    afterOwnEntry = undefined
    // A sign-in stays, however often the key is pressed.
    layDown((outsideUpTo = ownEntries) + (topWindow().options.swipeBack === false ? 9 : 1))
  })
}
