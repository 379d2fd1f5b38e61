import { asText, type ServiceValue } from '@/script/serviceValue'
import { escapeLessThanOutsideTags } from '../media/markup'

export const splitParagraphs = (text: ServiceValue): string[] =>
  asText(text)
    .split(/\r?\n/)
    .map(line => line.trim())
    .filter(Boolean)

/** Splits at line breaks, but not at those within a tag. */
export const splitMarkupParagraphs = (markup: ServiceValue) =>
  splitParagraphs(
    escapeLessThanOutsideTags(asText(markup)).replace(/<[a-z/][^<>]*>/gi, tag => tag.replace(/\s+/g, ' '))
  )
