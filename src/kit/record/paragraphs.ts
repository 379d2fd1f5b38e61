import { asText, type Loose } from '@/script/loose'

/** The paragraphs of a report's text. */
export const paragraphs = (text: Loose): string[] =>
  asText(text)
    .split(/\r?\n/)
    .map(line => line.trim())
    .filter(Boolean)
