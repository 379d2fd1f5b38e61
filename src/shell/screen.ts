import { screen } from './windows'

/** Keeps the app in the part of the screen that the soft keyboard leaves free, and the field in use in sight. */
export function watchScreen(root: HTMLElement, signal: AbortSignal) {
  const viewport = window.visualViewport
  const probe = document.createElement('div')
  probe.className = 'safe-area'
  root.append(probe)

  const fit = () => {
    if (viewport && viewport.scale === 1) root.style.setProperty('--height', `${viewport.height}px`)
    const insets = getComputedStyle(probe)
    Object.assign(screen, {
      width: root.clientWidth,
      height: root.clientHeight,
      safeTop: parseFloat(insets.paddingTop) || 0,
      safeBottom: parseFloat(insets.paddingBottom) || 0
    })
    const field = document.activeElement
    if (field?.matches('input, textarea, [contenteditable]')) field.scrollIntoView({ block: 'nearest' })
  }
  fit()
  viewport?.addEventListener('resize', fit, { signal })
  const resized = new ResizeObserver(fit)
  resized.observe(root)
  signal.addEventListener('abort', () => resized.disconnect())
}
