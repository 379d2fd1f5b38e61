import { asText, type Loose } from '@/script/loose'

const html = new Set(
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
const attributes =
  /^(\s*\/?$|.*=|\s+(nowrap|noshade|compact|checked|selected|disabled|readonly|multiple)\b)/is
const start = /<(?=[a-z/!?])(?!!--|!doctype|!\[|\?xml)(?:\/?([a-z][\w-]*(?::[\w-]+)?)(?=[\s/>])([^<>]*))?/gi

/**
 * The "<" of "ALT<ULN, AST>3倍", "E<A 且 a>1" or "<https://...>" written as a character: taken for the start of a
 * tag, it would swallow the words after it. A tag has a name of HTML, or one that is closed again.
 */
export function withLessThan(markup: string): string {
  const closed = new Set(Array.from(markup.matchAll(/<\/([a-z][\w:-]*)\s*>/gi), ([, name]) => name))
  return markup.replace(start, (text, name = '', rest = '') => {
    const isTag =
      closed.has(name) || name.includes(':') || (html.has(name.toLowerCase()) && attributes.test(rest))
    return isTag ? text : text.replace('<', '&lt;')
  })
}

const hasTags = (text: string) => /<[a-z/!?]/i.test(withLessThan(text))
const entity = /&(#\d+|#x[\da-f]+|[a-z][a-z\d]+);/i

/** Whether a text holds tags or entities; "血钾<3.5，钠>145" does not. */
export const isMarkup = (text: string) => hasTags(text) || entity.test(text)

const withSigns = (text: string) =>
  text.replaceAll('<', '&lt;').replaceAll('>', '&gt;').replace(/\r?\n/g, '<br>')

/** Markup that shows this text as it is. */
export const markupOfText = (text: Loose) => withSigns(asText(text).replaceAll('&', '&amp;'))

/** Tags that part lines. Without any, the lines of the text itself count: somebody typed it and made a word bold. */
const parting = /<(br|p|div|pre|table|t[dr]|[uo]l|li|h[1-6]|html|body|section|article)\b/i

/** What may be markup or typed text, as markup, not yet made harmless. Entities count also in a text without tags. */
export function asMarkup(content: Loose): string {
  const text = asText(content)
  const isTyped = text.includes('\n') && !parting.test(text)
  if (hasTags(text)) return isTyped ? `<div style="white-space: pre-line">${text}</div>` : text
  return entity.test(text) ? withSigns(text) : markupOfText(text)
}

const line = /<\/?(br|p|div|t[dhr]|li|h[1-6])\b/i
const gap = />\s|<\/su[bp]\b|(margin|padding)(-left|-right)?:[^;"]*[1-9]/i

/** What takes the place of tags between two digits, which would else read as one number. */
const betweenDigits = (tags: string) =>
  /<sup\b/i.test(tags) ? '^' : gap.test(tags) || line.test(tags) ? ' ' : ''

/**
 * Markup without its tags; its characters stay written as they are. Lines and cells stay apart: "手术史：无" before
 * "青霉素过敏" would else deny the allergy.
 */
export const withoutTags = (markup: Loose) =>
  withLessThan(asText(markup))
    .replace(/<(style|script)\b[^]*?<\/\1>|<!--[^]*?-->/gi, '')
    .replace(/(\d)((?:<[a-z/!?][^>]*>\s*)+)(?=[+-]?\.?\d)/gi, (_, digit, tags) => digit + betweenDigits(tags))
    .replace(/([^\s>])((?:<[a-z/!?][^>]*>)+)(?=[^\s<]|<[^a-z/!?])/gi, (_, before, tags) =>
      line.test(tags) ? `${before} ` : before
    )
    .replace(/<[a-z/!?][^>]*>/gi, '')
