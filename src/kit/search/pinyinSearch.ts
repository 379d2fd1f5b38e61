import { asText, type ServiceValue } from '@/script/serviceValue'
import { trimAll } from '@/script/values'
import { usePage } from '@/shell/page'

export interface SearchOptions<Row> {
  /** How many rows an empty text shows; absent: all. */
  limitWhenEmpty?: number
  /** How many matches are shown; absent: all. */
  limit?: number
  /** Gets the text in capital letters without blanks. Absent: `PinYinMa` contains the text. */
  matches?: (row: Row, text: string) => boolean
}

/** Shown where only codes are searched, not names: before a search, and when it has found nothing. */
export const pinyinHint = '输入名称的拼音首字母查找'
export const pinyinNotFound = '没有找到，请核对拼音首字母'

/** Capital letters without blanks, as in pinyin codes. */
export const normaliseSearchText = (typedText: string) => trimAll(typedText).toUpperCase()

export const matchesPinyin = (row: unknown, text: string) =>
  asText((row as { PinYinMa?: ServiceValue }).PinYinMa).includes(text)

export function findMatchingRows<Row>(
  rows: readonly Row[],
  typedText: string,
  { limitWhenEmpty, limit, matches = matchesPinyin }: SearchOptions<Row> = {}
): Row[] {
  const searchText = normaliseSearchText(typedText)
  return searchText
    ? rows.filter(row => matches(row, searchText)).slice(0, limit)
    : rows.slice(0, limitWhenEmpty)
}

/**
 * Returns a listener for the changes of a search field. Half a second after a change it searches for the latest
 * text, unless that was searched last.
 */
export function useDelayedSearch(search: (text: string) => void): (text: string) => void {
  const page = usePage()
  let typedText = ''
  let searchedText = ''
  return text => {
    typedText = text
    page.setTimeout(500, () => {
      if (typedText === searchedText) return
      searchedText = typedText
      search(searchedText)
    })
  }
}
