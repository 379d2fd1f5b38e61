import { asText, type Loose } from '@/script/loose'
import { isMarkup } from './safeHtml'

/** Markup that shows this text as it is. */
export const markupOfText = (text: Loose) =>
  asText(text)
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replace(/\r?\n/g, '<br>')

/** What may be markup or typed text, as markup, not yet made harmless. */
export const asMarkup = (content: Loose) =>
  isMarkup(asText(content)) ? asText(content) : markupOfText(content)

/** Markup without its tags; characters stay written as they are, and "血钾<3.5" is no tag. */
export const withoutTags = (markup: Loose) =>
  asText(markup).replace(/<(style|script)\b[^]*?<\/\1>|<[a-z/!?][^>]*>/gi, '')
