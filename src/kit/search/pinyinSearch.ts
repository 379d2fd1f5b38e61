import { asText, type Loose } from '@/script/loose'
import { trimAll } from '@/script/values'
import { usePage } from '@/shell/page'

export interface SearchOptions<Row> {
  /** How many rows an empty text shows; absent: all. */
  whenEmpty?: number
  /** How many matches are shown; absent: all. */
  most?: number
  /** Gets the text without blanks, in capital letters; absent: `PinYinMa` contains it. */
  matches?: (row: Row, text: string) => boolean
}

/** Shown where names are not looked through: before a search, and when it has found nothing. */
export const pinyinHint = '输入名称的拼音首字母查找'
export const pinyinMiss = '没有找到，请核对拼音首字母'

/** What was typed, as pinyin codes are written. */
export const searchText = (typed: string) => trimAll(typed).toUpperCase()

export const hasCode = (row: unknown, text: string) =>
  asText((row as { PinYinMa?: Loose }).PinYinMa).includes(text)

/** The rows that fit what was typed, in their order. */
export function pinyinSearch<Row>(
  rows: readonly Row[],
  typed: string,
  { whenEmpty, most, matches = hasCode }: SearchOptions<Row> = {}
): Row[] {
  const text = searchText(typed)
  return text ? rows.filter(row => matches(row, text)).slice(0, most) : rows.slice(0, whenEmpty)
}

/**
 * Takes every change of a search field, looks at its text half a second later, and searches unless that is the text
 * searched last.
 */
export function useLook(search: (text: string) => void): (text: string) => void {
  const page = usePage()
  let typed = ''
  let sought = ''
  return text => {
    typed = text
    page.after(500, () => {
      if (typed === sought) return
      sought = typed
      search(sought)
    })
  }
}
