import { watch } from 'vue'
import { confirm, dialogs } from './dialogs'
import { goBack, topPanel, topWindow, windows, type Window } from './windows'

const EDGE = 24
const ENOUGH = 80

/** What a step back would close. */
const onTop = () => dialogs[0] ?? topPanel(topWindow())?.on ?? topWindow()
const hasOver = (window: Window) => !!dialogs.length || !!topPanel(window)
const isHeld = (window: Window) => !!window.back || !!window.saves || hasOver(window)

/** Closes what lies on top: a dialog, a panel, then the window. A save is not left unasked: if it fails, what was typed is lost. */
async function stepBack() {
  const dialog = dialogs[0]
  if (dialog) return dialog.answer(-1, '')
  const window = topWindow()
  const panel = topPanel(window)
  if (panel) return panel.close()
  if (!window.saves) goBack(window)
  else if (await mayLeave(window)) goBack(window, true)
}

/** The question ends with the save. */
export async function mayLeave(window: Window, title?: string) {
  const answer = confirm({
    title,
    text: '正在保存。离开后会告知结果，但未能保存的内容无法找回。',
    buttons: ['等待', '离开']
  })
  const question = dialogs.at(-1)!
  const stop = watch(
    () => window.saves,
    saves => saves || question.answer(-1, ''),
    { flush: 'sync' }
  )
  return (await answer.finally(stop)) === 1
}

/** A swipe from the left edge goes back, and the window follows the finger. */
export function watchBackSwipe(root: HTMLElement) {
  let start: { x: number; y: number; window: Window; onTop: unknown } | undefined
  let moved: HTMLElement | undefined

  const end = (distance: number) => {
    const [view, begun] = [moved, start]
    start = moved = undefined
    if (!view || !begun) return
    view.style.transition = 'transform 0.2s'
    view.style.transform = ''
    setTimeout(() => {
      view.style.transition = ''
      begun.window.settled = true
    }, 200)
    // A question or a window may have come under the finger: nobody has seen it yet.
    if (distance <= ENOUGH || begun.onTop !== onTop()) return
    prepare()
    stepBack()
    cover()
  }

  root.addEventListener(
    'touchstart',
    event => {
      const touch = event.touches[0]!
      const isFree = (windows.length > 1 && topWindow().options.swipeBack !== false) || hasOver(topWindow())
      const atEdge = touch.clientX - root.getBoundingClientRect().left < EDGE
      start =
        isFree && atEdge && event.touches.length === 1
          ? { x: touch.clientX, y: touch.clientY, window: topWindow(), onTop: onTop() }
          : undefined
    },
    { passive: true }
  )
  root.addEventListener(
    'touchmove',
    event => {
      if (!start) return
      const touch = event.touches[0]!
      const [x, y] = [touch.clientX - start.x, Math.abs(touch.clientY - start.y)]
      if (!moved && y > x) return void (start = undefined)
      if (!moved && x > 8)
        moved = root.querySelector<HTMLElement>(`[data-id="${start.window.id}"]`) ?? undefined
      if (!moved) return
      event.preventDefault()
      // A window that asks before it goes stays where it is.
      if (isHeld(start.window)) return
      moved.style.transform = `translateX(${Math.max(0, x)}px)`
      // What lies below comes into sight.
      start.window.settled = false
    },
    { passive: false }
  )
  const finish = (event: TouchEvent) => end(start ? event.changedTouches[0]!.clientX - start.x : 0)
  root.addEventListener('touchend', finish)
  root.addEventListener('touchcancel', () => end(0))
}

/**
 * The app's own steps in the browser's history, up to where it stands. Outside pages lay theirs between them: nobody can
 * see or count those, only go back through them.
 */
let steps = 0
/** Up to this step outside pages may have left theirs. */
let ground = 0
/** An outside page is stepping back: what follows when a step of ours comes in place of one of its own. */
let goOn: (() => void) | undefined

/** Where an outside page begins that opens now; a step of ours lies below. */
export const firstStep = () => (ground = Math.max(1, steps))

/**
 * Steps an outside page back, or does `atFirst` when it has no earlier one. Browsers forget the oldest steps, also those
 * below the page: `left` is how many there can be.
 */
export function stepWithin(first: number, atFirst: () => void, left = history.length - 1) {
  goOn = steps < first || !left ? undefined : () => stepWithin(first, atFirst, left - 1)
  if (goOn) history.back()
  else atFirst()
}

/**
 * The phone's back key: the browser reports it as a step back in history. It passes over steps that were laid down
 * without a tap, and leaves the app. So nothing but a tap sees to it that there are enough: one a window, and some for
 * panels and dialogs; above an outside page one for each tap.
 */
function prepare() {
  goOn = undefined
  if (isOutside()) layDown((ground = steps) + 1)
  else cover()
}

/** An outside page has laid a step of its own on top. */
export function prepareAfresh() {
  ground = steps
  prepare()
}

const isOutside = (window = topWindow()) => !!window?.frames.some(({ options }) => options.url)

/** Whoever has closed an outside page would else step back through what it has left, and nothing would happen. */
function cover() {
  if (!isOutside()) layDown(ground + windows.length + 5)
}

function layDown(needed: number) {
  while (steps < needed) history.pushState({ steps: ++steps }, '')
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
