/** What a chart shows at a touch: lines of text, the first one bold. Names in them come from outside. */
export function textBox([heading = '', ...lines]: string[]): HTMLElement {
  const box = document.createElement('div')
  const bold = document.createElement('b')
  bold.textContent = heading
  box.append(bold, ...lines.flatMap(line => [document.createElement('br'), line]))
  return box
}
