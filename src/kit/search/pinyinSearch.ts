import { asText, type Loose } from '@/script/loose'
import { trimAll } from '@/script/values'
import { usePage } from '@/shell/page'

export interface SearchOptions<Row> {
  /** How many rows an empty text shows; absent: all. */
  whenEmpty?: number
  /** How many matches are shown; absent: all. */
  limit?: number
  /** Gets the text in capital letters without blanks. Absent: `PinYinMa` contains the text. */
  matches?: (row: Row, text: string) => boolean
}

/** Shown where only codes are searched, not names: before a search, and when it has found nothing. */
export const pinyinHint = '输入名称的拼音首字母查找'
export const pinyinMiss = '没有找到，请核对拼音首字母'

/** Capital letters without blanks, as in pinyin codes. */
export const searchText = (typed: string) => trimAll(typed).toUpperCase()

export const hasCode = (row: unknown, text: string) =>
  asText((row as { PinYinMa?: Loose }).PinYinMa).includes(text)

export function pinyinSearch<Row>(
  rows: readonly Row[],
  typed: string,
  { whenEmpty, limit, matches = hasCode }: SearchOptions<Row> = {}
): Row[] {
  const text = searchText(typed)
  return text ? rows.filter(row => matches(row, text)).slice(0, limit) : rows.slice(0, whenEmpty)
}

/**
 * Returns a listener for the changes of a search field. Half a second after a change it searches for the latest
 * text, unless that was searched last.
 */
export function useDelayedSearch(search: (text: string) => void): (text: string) => void {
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
