import type { TooltipComponentOption } from 'echarts/components'

/** What a chart shows at a touch: lines of text, the first one bold. No markup, because names come from outside. */
export function textBox([heading = '', ...lines]: string[]): HTMLElement {
  const box = document.createElement('div')
  const bold = document.createElement('b')
  bold.textContent = heading
  box.append(bold, ...lines.flatMap(line => [document.createElement('br'), line]))
  return box
}

type Position = Extract<TooltipComponentOption['position'], (...args: never[]) => unknown>

/** Places the text box within the visible part of a long chart. */
export const besideTouch: Position = ([x, y], _, box, __, { contentSize: [width] }) => {
  const drawing = (box as HTMLElement).parentElement!
  const [all, seen] = [drawing, drawing.closest('.chart')!].map(element => element.getBoundingClientRect())
  const [start, end] = [seen!.left, seen!.right].map(
    edge => ((edge - all!.left) * drawing.offsetWidth) / all!.width
  )
  return [x + 20 + width < end! ? x + 12 : Math.max(start! + 8, x - 12 - width), y + 12]
}
