import { asText, type ServiceValue } from './serviceValue'
import { trimAll } from './values'

/** Masks an identity number (18 or 15 characters) except its first 3 and last 4. Other texts stay whole. */
export function sfzhide(identityNumber: ServiceValue): string {
  const text = asText(identityNumber).trim()
  return text.length === 18 || text.length === 15 ? plusXing(text, 3, 4) : text
}

/** First and last characters, and an asterisk for each one between them. */
export const plusXing = (text: string, startLength: number, endLength: number): string =>
  text.slice(0, startLength) +
  '*'.repeat(Math.max(0, text.length - startLength - endLength)) +
  text.slice(Math.max(0, text.length - endLength))

/** The characters of a name, without blanks. In a string, a rare character such as 𠮷 would count as two. */
const charactersOf = (name: ServiceValue) => [...trimAll(asText(name))]

const maskRules = {
  /** 王小明 → 王*明, 王明 → 王*. Twins may share a bed, so they stay distinct: 王芳之大双 → 王*大双. */
  name(text: string) {
    const [firstCharacter = '', ...otherCharacters] = charactersOf(text)
    const isTwin = otherCharacters.length > 3 && otherCharacters.at(-3) === '之'
    return (
      firstCharacter +
      '*' +
      (otherCharacters.length > 1 ? otherCharacters.slice(isTwin ? -2 : -1).join('') : '')
    )
  },
  phone: (text: string) => text.slice(0, 3) + '****' + text.slice(7, 11),
  identity: sfzhide
}

export const mask = (kind: keyof typeof maskRules, text: ServiceValue) => maskRules[kind](asText(text))

/** Text of a round badge. 'second': characters 2 and 3, or a shorter name whole; 'last': the last two. */
export const badgeTextOf = (name: ServiceValue, rule: 'second' | 'last') =>
  rule === 'last' ? charactersOf(name).slice(-2).join('') : getYongHuTX(name)

export function getYongHuTX(username: ServiceValue): string {
  const characters = charactersOf(username)
  return (characters.length > 2 ? characters.slice(1, 3) : characters).join('')
}
