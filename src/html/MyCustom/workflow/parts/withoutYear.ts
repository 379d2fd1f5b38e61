import { asText, type ServiceValue } from '@/script/serviceValue'

/** A time without its year; any text that is not of three parts stays as it is. */
export function getShort(time: ServiceValue): string {
  const parts = asText(time).split('-')
  return parts.slice(parts.length === 3 ? 1 : 0).join('-')
}
