import { screen } from './windows'

/** The largest type size that pages have room for, relative to the usual one. */
const largestType = 1.3

/** The field with the focus. For an outside page it is the whole iframe, as the app can't see the fields inside. */
export function focusedField(): Element | undefined {
  const field = document.activeElement
  return field?.matches('input, textarea, [contenteditable], iframe') ? field : undefined
}

/** Keeps the app in the part of the screen that the soft keyboard leaves free, and the field in use in sight. */
export function watchScreen(root: HTMLElement, signal: AbortSignal) {
  const viewport = window.visualViewport
  const probe = document.createElement('div')
  probe.className = 'safe-area'
  root.append(probe)

  // Set only once, because open windows have measured their headers. Another type size waits for the next start.
  const type = parseFloat(getComputedStyle(probe).fontSize) / 17
  root.style.setProperty('--type', String(Math.min(Math.max(type, 1), largestType)))

  const follow = () => {
    if (viewport?.scale !== 1) return
    root.style.setProperty('--height', `${viewport.height}px`)
    // Some phones push the page up to make room for the keyboard.
    root.style.setProperty('--top', `${viewport.pageTop}px`)
  }
  const fit = () => {
    follow()
    const insets = getComputedStyle(probe)
    Object.assign(screen, {
      width: root.clientWidth,
      height: root.clientHeight,
      safeTop: parseFloat(insets.paddingTop) || 0,
      safeBottom: parseFloat(insets.paddingBottom) || 0
    })
    focusedField()?.scrollIntoView({ block: 'nearest' })
  }
  /** Removes the caret that a field leaves behind: the browser would go on placing it, which slows scrolling. */
  const clearCaret = ({ target }: FocusEvent) =>
    target === document.activeElement || getSelection()?.removeAllRanges()

  fit()
  root.addEventListener('focusout', clearCaret, { signal })
  viewport?.addEventListener('resize', fit, { signal })
  viewport?.addEventListener('scroll', follow, { signal })
  const resized = new ResizeObserver(fit)
  resized.observe(root)
  signal.addEventListener('abort', () => resized.disconnect())
}
