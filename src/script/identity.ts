import { dateToStr } from './dates'
import { asText, type Loose } from './loose'

/** Reads the birth date (kind 1), sex (2) or age in years (3) from an identity number; '' if it is invalid. */
export function IdCard(id: Loose, kind: 1 | 2): string
export function IdCard(id: Loose, kind: 3): number | ''
export function IdCard(id: Loose, kind: 1 | 2 | 3): string | number {
  const parts = /^\d{6}(\d{4})(\d\d)(\d\d)\d\d(\d)[\dXx]$/.exec(to18(asText(id).trim()))
  if (!parts) return ''
  const [year, month, day, sex] = parts.slice(1).map(Number)
  const birth = new Date(year, month - 1, day)
  if (birth.getMonth() !== month - 1) return ''
  if (kind === 1) return dateToStr(birth, 'yyyy-MM-dd')
  if (kind === 2) return sex % 2 ? '男' : '女'
  const today = new Date()
  const hadBirthday = dateToStr(today, 'MMdd') >= dateToStr(birth, 'MMdd')
  return today.getFullYear() - year - (hadBirthday ? 0 : 1)
}

/** Old numbers lack the century and the check character. */
const to18 = (id: string) => (id.length === 15 ? `${id.slice(0, 6)}19${id.slice(6)}0` : id)
