/** As long as the second tap of a slow double tap may take, and as far as it may stray. */
const PAUSE = 500
const NEAR = 24

const controlAt = ({ target }: Event) => {
  const hit = target as Element
  return hit.closest('button, a, label, [role=button]') ?? hit
}

/**
 * The second tap of a double tap is meant for what the first one hit. On whatever has taken its place since, a window,
 * a button that came with an answer, the row below a closed frame, it does nothing.
 */
export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  let first = { at: -Infinity, x: 0, y: 0, control: root as Element, name: '' }
  let byFinger = false

  const onClick = (event: MouseEvent) => {
    if (!byFinger || !event.isTrusted) return
    const { timeStamp: at, clientX: x, clientY: y } = event
    const control = controlAt(event)
    const name = control.ariaLabel ?? control.textContent
    const isSecond = at - first.at < PAUSE && Math.hypot(x - first.x, y - first.y) < NEAR
    if (!isSecond) first = { at, x, y, control, name }
    else if (control === first.control && name === first.name) first.at = at
    else {
      first.at = at
      event.stopPropagation()
      event.preventDefault()
    }
  }
  root.addEventListener('pointerdown', ({ pointerType }) => (byFinger = pointerType !== 'mouse'), {
    capture: true,
    signal
  })
  root.addEventListener('click', onClick, { capture: true, signal })
}
