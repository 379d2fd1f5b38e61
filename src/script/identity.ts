import { dateToStr } from './dates'
import { asText, type ServiceValue } from './serviceValue'

/** Reads the birth date (`partCode` 1), sex (2) or age in years (3) from an identity number; '' if it is invalid. */
export function IdCard(identityNumber: ServiceValue, partCode: 1 | 2): string
export function IdCard(identityNumber: ServiceValue, partCode: 3): number | ''
export function IdCard(identityNumber: ServiceValue, partCode: 1 | 2 | 3): string | number {
  const match = /^\d{6}(\d{4})(\d\d)(\d\d)\d\d(\d)[\dXx]$/.exec(to18Characters(asText(identityNumber).trim()))
  if (!match) return ''
  const [year, month, day, sexDigit] = match.slice(1).map(Number)
  const birthDate = new Date(year, month - 1, day)
  if (birthDate.getMonth() !== month - 1) return ''
  if (partCode === 1) return dateToStr(birthDate, 'yyyy-MM-dd')
  if (partCode === 2) return sexDigit % 2 ? '男' : '女'
  const today = new Date()
  const hadBirthday = dateToStr(today, 'MMdd') >= dateToStr(birthDate, 'MMdd')
  return today.getFullYear() - year - (hadBirthday ? 0 : 1)
}

/** Writes a typed check character x as X, because hospitals may compare identity numbers letter by letter. */
export const withCapitalX = (text: string) => text.replace(/^(\d{17})x$/, '$1X')

/**
 * Looks somebody up by identity number. If the check character X finds nobody, x may: some numbers were stored as typed.
 * Also returns the spelling that the hospital knows, or the given one.
 */
export async function lookUpIdentity<Row>(
  identityNumber: string,
  loadRows: (spelling: string, options?: { hidesErrors: true }) => Promise<Row[] | undefined>
): Promise<{ rows: Row[] | undefined; spelling: string }> {
  const rows = await loadRows(identityNumber)
  const spelling = identityNumber.replace(/^(\d{17})X$/, '$1x')
  if (spelling === identityNumber || !rows || rows.length) return { rows, spelling: identityNumber }
  // Some hospitals refuse a small x, which says nothing about the number.
  const otherRows = await loadRows(spelling, { hidesErrors: true })
  return otherRows?.length ? { rows: otherRows, spelling } : { rows, spelling: identityNumber }
}

/** Old numbers lack the century and the check character. */
const to18Characters = (identityNumber: string) =>
  identityNumber.length === 15 ? `${identityNumber.slice(0, 6)}19${identityNumber.slice(6)}0` : identityNumber
