import { asText, type Loose } from './loose'
import { trimAll } from './values'

/** An identity number for display: first 3 and last 4 characters of 18 or 15, any other text whole. */
export function sfzhide(sfzh: Loose): string {
  const text = asText(sfzh).trim()
  return text.length === 18 || text.length === 15 ? plusXing(text, 3, 4) : text
}

/** First and last characters, and an asterisk for each one between them. */
export const plusXing = (text: string, frontLen: number, endLen: number): string =>
  text.slice(0, frontLen) +
  '*'.repeat(Math.max(0, text.length - frontLen - endLen)) +
  text.slice(Math.max(0, text.length - endLen))

/** The characters of a name, without blanks: a rare one as 𠮷 takes two places in a text. */
const signsOf = (name: Loose) => [...trimAll(asText(name))]

const rules = {
  /** 王小明 王*明, 王明 王*. Twins, who may share a bed, stay apart: 王芳之大双 王*大双 */
  name(text: string) {
    const [first = '', ...others] = signsOf(text)
    const isTwin = others.length > 3 && others.at(-3) === '之'
    return first + '*' + (others.length > 1 ? others.slice(isTwin ? -2 : -1).join('') : '')
  },
  phone: (text: string) => text.slice(0, 3) + '****' + text.slice(7, 11),
  identity: sfzhide
}

export const mask = (kind: keyof typeof rules, text: Loose) => rules[kind](asText(text))

/** What stands in a round badge: characters 2 and 3 of a long name, or the last two of any. */
export const nameBadge = (name: Loose, rule: 'second' | 'last') =>
  rule === 'last' ? signsOf(name).slice(-2).join('') : getYongHuTX(name)

export function getYongHuTX(username: Loose): string {
  const signs = signsOf(username)
  return (signs.length > 2 ? signs.slice(1, 3) : signs).join('')
}
