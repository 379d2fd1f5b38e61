import type { TooltipComponentOption } from 'echarts/components'

/** What a chart shows at a touch: lines of text, the first one bold. No markup, because names come from outside. */
export function createTextBox([heading = '', ...lines]: string[]): HTMLElement {
  const box = document.createElement('div')
  const headingElement = document.createElement('b')
  headingElement.textContent = heading
  box.append(headingElement, ...lines.flatMap(line => [document.createElement('br'), line]))
  return box
}

type TooltipPosition = Extract<TooltipComponentOption['position'], (...args: never[]) => unknown>

/** Places the text box within the visible part of a long chart. */
export const positionBesideTouch: TooltipPosition = ([x, y], _, box, __, { contentSize: [width] }) => {
  const drawing = (box as HTMLElement).parentElement!
  const [drawingRect, visibleRect] = [drawing, drawing.closest('.chart')!].map(element =>
    element.getBoundingClientRect()
  )
  const [visibleLeft, visibleRight] = [visibleRect!.left, visibleRect!.right].map(
    edge => ((edge - drawingRect!.left) * drawing.offsetWidth) / drawingRect!.width
  )
  return [x + 20 + width < visibleRight! ? x + 12 : Math.max(visibleLeft! + 8, x - 12 - width), y + 12]
}
