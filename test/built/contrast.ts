/** Runs in the page: finds texts with too little contrast to their background. Disabled controls may be pale. */
export function paleTexts(): string[] {
  const channels = (colour: string) => colour.match(/[\d.]+/g)!.map(Number)
  const luminance = (colour: string) => {
    const [red, green, blue] = channels(colour).map(value => (value / 255) ** 2.2)
    return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue! + 0.05
  }
  const isClear = (colour: string) => channels(colour)[3] === 0
  const pale = new Set<string>()
  for (const element of document.querySelectorAll('.window:not([inert]) *')) {
    const text = Array.from(element.childNodes, node => (node.nodeType === 3 ? node.nodeValue : '')).join('')
    if (!/[\p{L}\d]/u.test(text) || element.closest('svg, :disabled')) continue
    let ground: Element | null = element
    while (ground && isClear(getComputedStyle(ground).backgroundColor)) ground = ground.parentElement
    const colours = [getComputedStyle(element).color, getComputedStyle(ground!).backgroundColor]
    const [dark, light] = colours.map(luminance).toSorted((a, b) => a - b)
    if (light! / dark! < 3) pale.add(`${text.trim()} ${colours.join(' on ')}`)
  }
  return [...pale]
}
