import { asText, type Loose } from '@/script/loose'

/** A time without its year; any text that is not of three parts stays as it is. */
export function getShort(time: Loose): string {
  const parts = asText(time).split('-')
  return parts.slice(parts.length === 3 ? 1 : 0).join('-')
}
