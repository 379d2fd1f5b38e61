/** iPhones before iOS 26.2 don't know `field-sizing`: there a text area is told how high its text is once that is drawn. */
export function growTextAreas(): void {
  if (CSS.supports('field-sizing', 'content')) return
  const drawn = new ResizeObserver(entries => {
    for (const { target } of entries) {
      drawn.unobserve(target)
      fit(target as HTMLTextAreaElement)
    }
  })
  addEventListener('input', ({ target }) => target instanceof HTMLTextAreaElement && drawn.observe(target))
  // What a page writes into one comes without an event.
  const { prototype } = HTMLTextAreaElement
  const value = Object.getOwnPropertyDescriptor(prototype, 'value')!
  Object.defineProperty(prototype, 'value', {
    ...value,
    set(this: HTMLTextAreaElement, text: string) {
      value.set!.call(this, text)
      drawn.observe(this)
    }
  })
}

function fit(area: HTMLTextAreaElement) {
  const { style, offsetHeight, clientHeight } = area
  // The page must not become shorter meanwhile: it would scroll.
  style.marginBottom = `${offsetHeight}px`
  style.setProperty('--text-height', '0')
  style.setProperty('--text-height', `${area.scrollHeight + offsetHeight - clientHeight}px`)
  style.marginBottom = ''
}
