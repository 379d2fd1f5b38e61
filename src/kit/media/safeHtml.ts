import type { DOMPurify } from 'dompurify'
import type { Loose } from '@/script/loose'
import { withTimeout } from '@/shell/withTimeout'
import { asMarkup, escapeLessThan, withoutTags } from './markup'

/** Style properties that are kept: how text, tables and pictures look, never where they lie on the screen. */
const simple =
  /^(color|background-color|font|text-(align|decoration|indent)|line-height|letter-spacing|white-space|vertical-align|width|height|padding|margin|border|list-style-type)/

const isSimple = (name: string, value: string) =>
  simple.test(name) && !value.includes('url(') && !(name.startsWith('margin') && value.startsWith('-'))

function simpleStyle(text: string): string {
  const { style } = document.createElement('i')
  style.cssText = text
  const rules = [...style].map(name => [name, style.getPropertyValue(name)] as const)
  return rules
    .filter(([name, value]) => isSimple(name, value))
    .map(rule => rule.join(':'))
    .join(';')
}

const isHidden = ({ hidden, style }: HTMLElement) =>
  hidden || style.display === 'none' || style.visibility === 'hidden'

/** Whether a style separates an element from the words beside it, as a float does, or a box with a width. */
const standsApart = ({ display, cssFloat, position, width, minWidth }: CSSStyleDeclaration) =>
  (/block|flex|grid|table/.test(display) && (!display.startsWith('inline') || !!(width || minWidth))) ||
  /left|right/.test(cssFloat) ||
  /absolute|fixed/.test(position)

/** Adds blanks around elements that only a style separates. The style is removed: 9 and 10 would read as 910. */
function keepApart(element: HTMLElement) {
  if (standsApart(element.style)) {
    element.before(' ')
    element.after(' ')
  }
  if (/flex|grid/.test(element.style.display)) for (const part of element.children) part.after(' ')
}

/** The markup's style sheets are removed, so what they strike out, hide or separate is marked on the elements. */
function keepMeaning(page: Document) {
  const rules = [...page.querySelectorAll('style')].flatMap(({ sheet }) => [...(sheet?.cssRules ?? [])])
  for (const rule of rules.toReversed()) {
    if (!(rule instanceof CSSStyleRule)) continue
    const { textDecorationLine, display, cssFloat, position, width, minWidth } = rule.style
    for (const { style } of page.querySelectorAll<HTMLElement>(rule.selectorText)) {
      if (textDecorationLine.includes('line-through')) style.textDecorationLine = textDecorationLine
      style.display ||= display
      style.cssFloat ||= cssFloat
      style.position ||= position
      style.minWidth ||= minWidth || width
    }
  }
}

/** The text that replaces a form field: what is chosen or typed, '' if hidden. undefined for other elements. */
function textOfField(field: Node): string | undefined {
  if (field instanceof HTMLElement && isHidden(field)) return ''
  if (field instanceof HTMLSelectElement)
    return Array.from(field.selectedOptions, ({ text }) => text).join('、')
  if (field instanceof HTMLTextAreaElement) return field.value
  if (!(field instanceof HTMLInputElement)) return undefined
  if (field.type === 'checkbox') return field.checked ? '☑' : '☐'
  if (field.type === 'radio') return field.checked ? '◉' : '○'
  return /^(hidden|password|file|button|submit|reset|image)$/.test(field.type) ? '' : field.value
}

const linesOf = (text: string) =>
  text.split('\n').flatMap((line, position) => (position ? [document.createElement('br'), line] : line))

let purifier: Promise<DOMPurify> | undefined

async function load() {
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
    if (attribute.attrName === 'style') attribute.attrValue = simpleStyle(attribute.attrValue)
  })
  sanitiser.addHook('uponSanitizeElement', node => {
    if (node instanceof HTMLBodyElement) keepMeaning(node.ownerDocument)
    if (node instanceof HTMLElement) keepApart(node)
    const text = textOfField(node)
    if (text === undefined) return
    // The field itself is removed afterwards.
    const field = node as Element
    field.replaceChildren()
    if (/^\d/.test(text) && /\d$/.test(field.previousSibling?.textContent ?? '')) field.before(' ')
    field.after(...linesOf(text))
  })
  return sanitiser
}

/** Sanitises markup: text, the content of fields, tables, simple styles, pictures and links stay. */
export async function cleaned(markup: string): Promise<string> {
  purifier ??= load().catch(error => {
    purifier = undefined
    throw error
  })
  return (await purifier).sanitize(escapeLessThan(markup))
}

/** The valid text of markup: only chosen options, and nothing hidden or struck out. */
export async function validText(markup: string): Promise<string> {
  const { body } = new DOMParser().parseFromString(await cleaned(markup), 'text/html')
  for (const struck of body.querySelectorAll('s, strike, del, [style*="line-through"]'))
    struck.replaceWith(' ')
  return withoutTags(body.innerHTML)
}

/**
 * Sanitises markup or typed text from outside the app. `SafeHtml` draws it; nothing else may put markup from outside
 * on a page.
 */
export const safeHtml = (markup: Loose) => cleaned(asMarkup(markup))
