import { asText, type Loose } from '@/script/loose'
import { withLessThan } from '../media/markup'

/** The paragraphs of a report's text. */
export const paragraphs = (text: Loose): string[] =>
  asText(text)
    .split(/\r?\n/)
    .map(line => line.trim())
    .filter(Boolean)

/** Those of markup: a line that ends within a tag goes on. */
export const markupParagraphs = (markup: Loose) =>
  paragraphs(withLessThan(asText(markup)).replace(/<[a-z/][^<>]*>/gi, tag => tag.replace(/\s+/g, ' ')))
