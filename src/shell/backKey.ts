import { watch } from 'vue'
import { dialogs } from './dialogs'
import { stepBack } from './stepBack'
import { topWindow, windows } from './windows'

/**
 * The app's own steps in the browser's history, up to where it stands. Outside pages lay theirs between them: nobody can
 * see or count those, only go back through them.
 */
let steps = 0
/** Up to this step outside pages may have left theirs. */
let ground = 0
/** How long the browser's history was as the last tap came. */
let found = 0
/** How much longer it was than ours, as a step of ours last lay on top. */
let others = 0
/** An outside page is stepping back: what follows when a step of ours comes in place of one of its own. */
let goOn: (() => void) | undefined

/**
 * Steps an outside page back, or does `atFirst` when it has no earlier one. Browsers forget the oldest steps, also those
 * below the page: `left` is how many there can be.
 */
function stepWithin(first: number, atFirst: () => void, left = history.length - 1) {
  goOn = steps < first || !left ? undefined : () => stepWithin(first, atFirst, left - 1)
  if (goOn) history.back()
  else atFirst()
}

/**
 * The phone's back key: the browser reports it as a step back in history. It passes over steps that were laid down
 * without a tap, and leaves the app. So nothing but a tap sees to it that there are enough: one a window, and some for
 * panels and dialogs; above an outside page one for each tap.
 */
export function prepare() {
  goOn = undefined
  found = history.length
  if (isOutside()) layDown((ground = steps) + 1)
  else cover()
}

/** An outside page has laid a step of its own on top. */
function prepareAfresh() {
  ground = steps
  prepare()
}

/** The history of an outside page that opens now, which only the browser knows. `isTouched` tells whether a finger led it on. */
export function outsideHistory(isTouched: () => boolean) {
  /** A step of ours lies below it. */
  const first = (ground = Math.max(1, steps))
  /** The last step back: when, how long the browser's history was, and whether a page has come of it. */
  let last = { at: 0, length: 0, others: Infinity, hasCome: false }
  return {
    onLoad() {
      // It has led on by itself, or late, below something else: the back key would only lead it back.
      if (last.hasCome && !isTouched()) prepareAfresh()
      last.hasCome = true
    },
    onTouch: () => void (last.others = Infinity),
    back(atFirst = () => history.forward()) {
      const now = { at: performance.now(), length: history.length, others, hasCome: false }
      const time = now.at - last.at
      // Nobody has touched the page, and it stands where it stood.
      const isThere = others >= last.others
      // It has led forward again, and would do so for ever; else the one before it may still be on its way.
      const isSentOn = last.hasCome || found < last.length
      const isStuck = isThere && (isSentOn ? time < 5000 : time > 10_000)
      // The wait counts from the first 返回.
      if (isThere && !isSentOn) now.at = last.at
      last = now
      // So the next touch of the page is told: it takes the focus away.
      focus()
      if (!isStuck) return stepWithin(first, atFirst)
      atFirst()
      // Its steps lie below, and the back key would do nothing for each.
      prepareAfresh()
    }
  }
}

const isOutside = (window = topWindow()) => !!window?.frames.some(({ options }) => options.url)

/** Whoever has closed an outside page would else step back through what it has left, and nothing would happen. */
export function cover() {
  if (!isOutside()) layDown(ground + windows.length + 5)
}

function layDown(needed: number) {
  while (steps < needed) {
    history.pushState({ steps: ++steps }, '')
    others = history.length - steps
  }
}

export function watchBackKey(signal: AbortSignal) {
  ground = steps = history.state?.steps ?? 0
  history.replaceState({ steps }, '')
  const onStep = ({ state }: PopStateEvent) => {
    const before = steps
    // WebKit loses the number where an outside page has stepped in between.
    steps = state?.steps ?? steps - 1
    const isBack = steps < before
    // Or it believes itself at a former step, and would load the whole app anew on the way there: a new one ends that.
    if (history.state?.steps !== state?.steps) history.pushState({ steps: ++steps }, '')
    if (!isBack) return
    if (goOn) goOn()
    else stepBack()
  }
  addEventListener('click', prepare, { signal, capture: true })
  addEventListener('click', cover, { signal })
  addEventListener('popstate', onStep, { signal })

  // What comes by itself above an outside page has a step of its own: else the page would be led back, unseen.
  watch([() => dialogs.length, () => windows.length], ([asked, open], [askedBefore, openBefore]) => {
    const isAbove = open > openBefore ? isOutside(windows.at(-2)) : asked > askedBefore && isOutside()
    if (!isAbove) return
    goOn = undefined
    // A sign-in stays, however often the key is pressed.
    layDown((ground = steps) + (topWindow().options.swipeBack === false ? 9 : 1))
  })
}
