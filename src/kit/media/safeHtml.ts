import type { DOMPurify } from 'dompurify'
import type { Loose } from '@/script/loose'
import { inTime } from '@/shell/inTime'
import { asMarkup, withLessThan, withoutTags } from './markup'

/** What a style may set: how text, tables and pictures look, never where something stands on the screen. */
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

/** Whether a style sets an element apart from the words beside it, as a box within a line does by its width. */
const standsApart = ({ display, cssFloat, position, width, minWidth }: CSSStyleDeclaration) =>
  (/block|flex|grid|table/.test(display) && (!display.startsWith('inline') || !!(width || minWidth))) ||
  /left|right/.test(cssFloat) ||
  /absolute|fixed/.test(position)

/** Blanks where only a place that will be lost parts two texts: 9 and 10 would else read as 910. */
function keepApart(element: HTMLElement) {
  if (standsApart(element.style)) {
    element.before(' ')
    element.after(' ')
  }
  if (/flex|grid/.test(element.style.display)) for (const part of element.children) part.after(' ')
}

/** The markup's own style sheets go. What they strike out, hide or set apart is written into the elements before. */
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

/** What is chosen or typed in a field of a form, and nothing of what the hospital hides. */
function writtenIn(field: Node): string | undefined {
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
  const own = (await inTime(import('dompurify'))).default(window)
  own.setConfig({
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'audio', 'video'],
    // Names of ours could be taken, or their looks.
    FORBID_ATTR: ['id', 'name', 'class', 'hidden', 'popover', 'tabindex'],
    ALLOW_DATA_ATTR: false,
    // Tested against the values of most attributes: no scheme, or one of these.
    ALLOWED_URI_REGEXP: /^((https?|tel|mailto):|[^a-z]|[a-z+.-]+([^a-z+.:-]|$))/i
  })
  own.addHook('uponSanitizeAttribute', (_, attribute) => {
    if (attribute.attrName === 'style') attribute.attrValue = simpleStyle(attribute.attrValue)
  })
  own.addHook('uponSanitizeElement', node => {
    if (node instanceof HTMLBodyElement) keepMeaning(node.ownerDocument)
    if (node instanceof HTMLElement) keepApart(node)
    const text = writtenIn(node)
    if (text === undefined) return
    // A field itself goes.
    const field = node as Element
    field.replaceChildren()
    if (/^\d/.test(text) && /\d$/.test(field.previousSibling?.textContent ?? '')) field.before(' ')
    field.after(...linesOf(text))
  })
  return own
}

/** Markup made harmless: text, what fields hold, tables, simple styles, pictures and links stay. */
export async function cleaned(markup: string): Promise<string> {
  purifier ??= load().catch(error => {
    purifier = undefined
    throw error
  })
  return (await purifier).sanitize(withLessThan(markup))
}

/** The words of markup that count: of a choice only what was chosen, and nothing hidden or struck out. */
export async function validText(markup: string): Promise<string> {
  const { body } = new DOMParser().parseFromString(await cleaned(markup), 'text/html')
  for (const struck of body.querySelectorAll('s, strike, del, [style*="line-through"]'))
    struck.replaceWith(' ')
  return withoutTags(body.innerHTML)
}

/**
 * Markup from outside, or what was typed in its place, made harmless. `SafeHtml` draws it; nothing else may put markup
 * from outside on a page.
 */
export const safeHtml = (markup: Loose) => cleaned(asMarkup(markup))
