import { asText, type ServiceValue } from '@/script/serviceValue'

const htmlTagNames = new Set(
  (
    'a abbr acronym address area article aside audio b base bdi bdo big blockquote body br button canvas caption ' +
    'center cite code col colgroup data datalist dd del details dfn dialog dir div dl dt em embed fieldset ' +
    'figcaption figure font footer form frame frameset h1 h2 h3 h4 h5 h6 head header hgroup hr html i iframe img ' +
    'input ins kbd label legend li link main map mark marquee math menu meta meter nav nobr noframes noscript ' +
    'object ol optgroup option output p param picture pre progress q rp rt ruby s samp script section select slot ' +
    'small source span strike strong style sub summary sup svg table tbody td template textarea tfoot th thead ' +
    'time title tr track tt u ul var video wbr xml'
  ).split(' ')
)
const attributesPattern =
  /^(\s*\/?$|.*=|\s+(nowrap|noshade|compact|checked|selected|disabled|readonly|multiple)\b)/is
const possibleTagPattern =
  /<(?=[a-z/!?])(?!!--|!doctype|!\[|\?xml)(?:\/?([a-z][\w-]*(?::[\w-]+)?)(?=[\s/>])([^<>]*))?/gi

/**
 * Escapes each "<" that begins no tag, as in "ALT<ULN, AST>3倍", "E<A 且 a>1" or "<https://...>": a browser would hide
 * the words after it. A tag has an HTML name, or one with a colon or a closing tag.
 */
export function escapeLessThanOutsideTags(markup: string): string {
  const closedTagNames = new Set(Array.from(markup.matchAll(/<\/([a-z][\w:-]*)\s*>/gi), ([, name]) => name))
  return markup.replace(possibleTagPattern, (text, name = '', attributeText = '') => {
    const isTag =
      closedTagNames.has(name) ||
      name.includes(':') ||
      (htmlTagNames.has(name.toLowerCase()) && attributesPattern.test(attributeText))
    return isTag ? text : text.replace('<', '&lt;')
  })
}

const hasTags = (text: string) => /<[a-z/!?]/i.test(escapeLessThanOutsideTags(text))
const entityPattern = /&(#\d+|#x[\da-f]+|[a-z][a-z\d]+);/i

/** Whether a text holds tags or entities; "血钾<3.5，钠>145" does not. */
export const isMarkup = (text: string) => hasTags(text) || entityPattern.test(text)

const markupKeepingEntities = (text: string) =>
  text.replaceAll('<', '&lt;').replaceAll('>', '&gt;').replace(/\r?\n/g, '<br>')

/** Markup that shows this text as it is. */
export const markupOfText = (text: ServiceValue) =>
  markupKeepingEntities(asText(text).replaceAll('&', '&amp;'))

/** Tags that begin a line. Markup without any is typed text with, say, a bold word, so its line breaks count. */
const lineTagPattern = /<(br|p|div|pre|table|t[dr]|[uo]l|li|h[1-6]|html|body|section|article)\b/i

/** Turns markup or typed text into markup, not yet sanitised. Entities are kept, even in a text without tags. */
export function asMarkup(content: ServiceValue): string {
  const text = asText(content)
  const isTyped = text.includes('\n') && !lineTagPattern.test(text)
  if (hasTags(text)) return isTyped ? `<div style="white-space: pre-line">${text}</div>` : text
  return entityPattern.test(text) ? markupKeepingEntities(text) : markupOfText(text)
}

const lineOrCellPattern = /<\/?(br|p|div|t[dhr]|li|h[1-6])\b/i
const gapPattern = />\s|<\/su[bp]\b|(margin|padding)(-left|-right)?:[^;"]*[1-9]/i

/** What replaces tags between two digits, so that two numbers don't read as one. */
const separatorFor = (tags: string) =>
  /<sup\b/i.test(tags) ? '^' : gapPattern.test(tags) || lineOrCellPattern.test(tags) ? ' ' : ''

/** Style sheets, scripts and comments go with their content. */
const withoutHiddenParts = (markup: string) =>
  markup.replace(/<(style|script)\b[^]*?<\/\1>|<!--[^]*?-->/gi, '')

/** "10<sup>9</sup>" becomes "10^9", and 9 and 10 in two table cells become "9 10". */
const separateNumbers = (markup: string) =>
  markup.replace(
    /(\d)((?:<[a-z/!?][^>]*>\s*)+)(?=[+-]?\.?\d)/gi,
    (_, digit, tags) => digit + separatorFor(tags)
  )

/** Keeps lines and table cells apart, otherwise "手术史：无" before "青霉素过敏" would deny the allergy. */
const separateLines = (markup: string) =>
  markup.replace(/([^\s>])((?:<[a-z/!?][^>]*>)+)(?=[^\s<]|<[^a-z/!?])/gi, (_, characterBefore, tags) =>
    lineOrCellPattern.test(tags) ? `${characterBefore} ` : characterBefore
  )

/** Removes tags; entities stay. */
export function withoutTags(markup: ServiceValue): string {
  const visibleMarkup = withoutHiddenParts(escapeLessThanOutsideTags(asText(markup)))
  return separateLines(separateNumbers(visibleMarkup)).replace(/<[a-z/!?][^>]*>/gi, '')
}
