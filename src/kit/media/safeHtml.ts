import type { DOMPurify } from 'dompurify'
import { asText } from '@/script/loose'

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

/** The "<" of "ALT<ULN者禁用": taken for the start of a tag, it would swallow the words after it. */
const lessThan = /<(?=[a-z][^=><]*?([\u0080-\uffff<]|$))/gi

let purifier: Promise<DOMPurify> | undefined

async function load() {
  const own = (await import('dompurify')).default(window)
  own.setConfig({
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'audio', 'video'],
    // Names of ours could be taken, or their looks.
    FORBID_ATTR: ['id', 'name', 'class', 'hidden', 'popover', 'tabindex'],
    ALLOW_DATA_ATTR: false,
    // Tested against the values of most attributes: no scheme, or this one.
    ALLOWED_URI_REGEXP: /^(https?:|[^a-z]|[a-z+.-]+([^a-z+.:-]|$))/i
  })
  own.addHook('uponSanitizeAttribute', (_, attribute) => {
    if (attribute.attrName === 'style') attribute.attrValue = simpleStyle(attribute.attrValue)
  })
  return own
}

/**
 * Markup from outside made harmless: text, tables, simple styles, pictures and http links stay. `SafeHtml` draws it;
 * nothing else may put markup from outside on a page.
 */
export async function safeHtml(markup: string | null | undefined): Promise<string> {
  purifier ??= load().catch(error => {
    purifier = undefined
    throw error
  })
  return (await purifier).sanitize(asText(markup).replace(lessThan, '&lt;'))
}

/** Whether a text holds tags or entities; "血钾<3.5，钠>145" does not. */
export const isMarkup = (text: string) =>
  /<\/[a-z]\w*>|<(p|br|hr|img)\b[^<>]*>|&(#\d+|[a-z]{2,6});/i.test(text)
