import { asText, type Loose } from '@/script/loose'
import { escapeLessThan } from '../media/markup'

export const paragraphs = (text: Loose): string[] =>
  asText(text)
    .split(/\r?\n/)
    .map(line => line.trim())
    .filter(Boolean)

/** Splits at line breaks, but not at those within a tag. */
export const markupParagraphs = (markup: Loose) =>
  paragraphs(escapeLessThan(asText(markup)).replace(/<[a-z/][^<>]*>/gi, tag => tag.replace(/\s+/g, ' ')))
