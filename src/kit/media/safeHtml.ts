import type { DOMPurify } from 'dompurify'
import type { ServiceValue } from '@/script/serviceValue'
import { withTimeout } from '@/shell/withTimeout'
import { asMarkup, escapeLessThanOutsideTags, withoutTags } from './markup'

/** Style properties that are kept: how text, tables and pictures look, never where they lie on the screen. */
const simpleStylePattern =
  /^(color|background-color|font|text-(align|decoration|indent)|line-height|letter-spacing|white-space|vertical-align|width|height|padding|margin|border|list-style-type)/

const isSimpleStyle = (name: string, value: string) =>
  simpleStylePattern.test(name) &&
  !value.includes('url(') &&
  !(name.startsWith('margin') && value.startsWith('-'))

function simpleStyleOf(text: string): string {
  const { style } = document.createElement('i')
  style.cssText = text
  const declarations = [...style].map(name => [name, style.getPropertyValue(name)] as const)
  return declarations
    .filter(([name, value]) => isSimpleStyle(name, value))
    .map(declaration => declaration.join(':'))
    .join(';')
}

const isHidden = ({ hidden, style }: HTMLElement) =>
  hidden || style.display === 'none' || style.visibility === 'hidden'

/** Whether a style separates an element from the words beside it, as a float does, or a box with a width. */
const isSetApart = ({ display, cssFloat, position, width, minWidth }: CSSStyleDeclaration) =>
  (/block|flex|grid|table/.test(display) && (!display.startsWith('inline') || !!(width || minWidth))) ||
  /left|right/.test(cssFloat) ||
  /absolute|fixed/.test(position)

/** Adds blanks around elements that only a style separates. The style is removed: 9 and 10 would read as 910. */
function addBlanksAround(element: HTMLElement) {
  if (isSetApart(element.style)) {
    element.before(' ')
    element.after(' ')
  }
  if (/flex|grid/.test(element.style.display)) for (const child of element.children) child.after(' ')
}

/** The markup's style sheets are removed, so what they strike out, hide or separate is marked on the elements. */
function inlineStyleSheets(parsedDocument: Document) {
  const rules = [...parsedDocument.querySelectorAll('style')].flatMap(({ sheet }) => [
    ...(sheet?.cssRules ?? [])
  ])
  for (const rule of rules.toReversed()) {
    if (!(rule instanceof CSSStyleRule)) continue
    const { textDecorationLine, display, cssFloat, position, width, minWidth } = rule.style
    for (const { style } of parsedDocument.querySelectorAll<HTMLElement>(rule.selectorText)) {
      if (textDecorationLine.includes('line-through')) style.textDecorationLine = textDecorationLine
      style.display ||= display
      style.cssFloat ||= cssFloat
      style.position ||= position
      style.minWidth ||= minWidth || width
    }
  }
}

/**
 * The text that replaces the content of a node: what is chosen or typed in a form field, '' for anything hidden.
 * undefined if the content stays.
 */
function replacementTextOf(node: Node): string | undefined {
  if (node instanceof HTMLElement && isHidden(node)) return ''
  if (node instanceof HTMLSelectElement)
    return Array.from(node.selectedOptions, ({ text }) => text).join('、')
  if (node instanceof HTMLTextAreaElement) return node.value
  if (!(node instanceof HTMLInputElement)) return undefined
  if (node.type === 'checkbox') return node.checked ? '☑' : '☐'
  if (node.type === 'radio') return node.checked ? '◉' : '○'
  return /^(hidden|password|file|button|submit|reset|image)$/.test(node.type) ? '' : node.value
}

const toLineNodes = (text: string) =>
  text.split('\n').flatMap((line, position) => (position ? [document.createElement('br'), line] : line))

let sanitiserPromise: Promise<DOMPurify> | undefined

async function loadSanitiser() {
  const sanitiser = (await withTimeout(import('dompurify'))).default(window)
  sanitiser.setConfig({
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'audio', 'video'],
    // These could clash with names and styles of the app.
    FORBID_ATTR: ['id', 'name', 'class', 'hidden', 'popover', 'tabindex'],
    ALLOW_DATA_ATTR: false,
    // Most attribute values must match: one of these schemes, or none.
    ALLOWED_URI_REGEXP: /^((https?|tel|mailto):|[^a-z]|[a-z+.-]+([^a-z+.:-]|$))/i
  })
  sanitiser.addHook('uponSanitizeAttribute', (_, attribute) => {
    if (attribute.attrName === 'style') attribute.attrValue = simpleStyleOf(attribute.attrValue)
  })
  sanitiser.addHook('uponSanitizeElement', node => {
    if (node instanceof HTMLBodyElement) inlineStyleSheets(node.ownerDocument)
    if (node instanceof HTMLElement) addBlanksAround(node)
    const text = replacementTextOf(node)
    if (text === undefined) return
    // A form field itself is removed afterwards.
    const replacedElement = node as Element
    replacedElement.replaceChildren()
    if (/^\d/.test(text) && /\d$/.test(replacedElement.previousSibling?.textContent ?? ''))
      replacedElement.before(' ')
    replacedElement.after(...toLineNodes(text))
  })
  return sanitiser
}

/** Sanitises markup: text, the content of fields, tables, simple styles, pictures and links stay. */
export async function sanitise(markup: string): Promise<string> {
  sanitiserPromise ??= loadSanitiser().catch(error => {
    sanitiserPromise = undefined
    throw error
  })
  return (await sanitiserPromise).sanitize(escapeLessThanOutsideTags(markup))
}

/** The valid text of markup: only chosen options, and nothing hidden or struck out. */
export async function validTextOf(markup: string): Promise<string> {
  const { body } = new DOMParser().parseFromString(await sanitise(markup), 'text/html')
  for (const struckElement of body.querySelectorAll('s, strike, del, [style*="line-through"]'))
    struckElement.replaceWith(' ')
  return withoutTags(body.innerHTML)
}

/**
 * Sanitises markup or typed text from outside the app. `SafeHtml` draws it; nothing else may put markup from outside
 * on a page.
 */
export const toSafeHtml = (markup: ServiceValue) => sanitise(asMarkup(markup))
