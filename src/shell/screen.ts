import { screen } from './windows'

/** The largest type size that pages have room for, relative to the usual one. */
const largestTypeScale = 1.3

/** The field with the focus. For an outside page it is the whole iframe, as the app can't see the fields inside. */
export function findFocusedField(): Element | undefined {
  const field = document.activeElement
  return field?.matches('input, textarea, [contenteditable], iframe') ? field : undefined
}

/** Keeps the app in the part of the screen that the soft keyboard leaves free, and the field in use in sight. */
export function watchScreen(root: HTMLElement, signal: AbortSignal) {
  const viewport = window.visualViewport
  const safeAreaElement = document.createElement('div')
  safeAreaElement.className = 'safe-area'
  root.append(safeAreaElement)

  // Set only once, because open windows have measured their headers. Another type size waits for the next start.
  const typeScale = parseFloat(getComputedStyle(safeAreaElement).fontSize) / 17
  root.style.setProperty('--type', String(Math.min(Math.max(typeScale, 1), largestTypeScale)))

  const followViewport = () => {
    if (viewport?.scale !== 1) return
    root.style.setProperty('--height', `${viewport.height}px`)
    // Some phones push the page up to make room for the keyboard.
    root.style.setProperty('--top', `${viewport.pageTop}px`)
  }
  const updateScreen = () => {
    followViewport()
    const safeAreaStyle = getComputedStyle(safeAreaElement)
    Object.assign(screen, {
      width: root.clientWidth,
      height: root.clientHeight,
      safeTop: parseFloat(safeAreaStyle.paddingTop) || 0,
      safeBottom: parseFloat(safeAreaStyle.paddingBottom) || 0
    })
    findFocusedField()?.scrollIntoView({ block: 'nearest' })
  }
  /** Removes the caret that a field leaves behind: the browser would go on placing it, which slows scrolling. */
  const clearCaret = ({ target }: FocusEvent) =>
    target === document.activeElement || getSelection()?.removeAllRanges()

  updateScreen()
  root.addEventListener('focusout', clearCaret, { signal })
  viewport?.addEventListener('resize', updateScreen, { signal })
  viewport?.addEventListener('scroll', followViewport, { signal })
  const resizeObserver = new ResizeObserver(updateScreen)
  resizeObserver.observe(root)
  signal.addEventListener('abort', () => resizeObserver.disconnect())
}
