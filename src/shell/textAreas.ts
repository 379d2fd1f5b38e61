/** Makes text areas as high as their text on iPhones before iOS 26.2, which lack `field-sizing`. */
export function growTextAreas(): void {
  if (CSS.supports('field-sizing', 'content')) return
  const sizeObserver = new ResizeObserver(entries => {
    for (const { target } of entries) {
      sizeObserver.unobserve(target)
      fitHeight(target as HTMLTextAreaElement)
    }
  })
  addEventListener(
    'input',
    ({ target }) => target instanceof HTMLTextAreaElement && sizeObserver.observe(target)
  )
  // A text that a page sets causes no `input` event.
  const { prototype } = HTMLTextAreaElement
  const valueProperty = Object.getOwnPropertyDescriptor(prototype, 'value')!
  Object.defineProperty(prototype, 'value', {
    ...valueProperty,
    set(this: HTMLTextAreaElement, text: string) {
      valueProperty.set!.call(this, text)
      sizeObserver.observe(this)
    }
  })
}

function fitHeight(area: HTMLTextAreaElement) {
  const { style, offsetHeight, clientHeight } = area
  // The margin keeps the page's height meanwhile, because otherwise the page would scroll.
  style.marginBottom = `${offsetHeight}px`
  style.setProperty('--text-height', '0')
  style.setProperty('--text-height', `${area.scrollHeight + offsetHeight - clientHeight}px`)
  style.marginBottom = ''
}
