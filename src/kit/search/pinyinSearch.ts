import { asText, type ServiceValue } from '@/script/serviceValue'
import { trimAll } from '@/script/values'
import { usePage } from '@/shell/page'

/** Shown where only codes are searched, not names: before a search, and when it has found nothing. */
export const pinyinHint = '输入名称的拼音首字母查找'
export const pinyinNotFound = '没有找到，请核对拼音首字母'

/** Capital letters without blanks, as in pinyin codes. */
export const normaliseSearchText = (typedText: string) => trimAll(typedText).toUpperCase()

const pinyinCodeOf = (row: unknown) => asText((row as { PinYinMa?: ServiceValue }).PinYinMa).toUpperCase()
export const matchesPinyin = (row: unknown, text: string) => pinyinCodeOf(row).includes(text)

/** The rows whose pinyin code contains the text, or which `matches` chooses; without a text all rows. */
export function findMatchingRows<Row>(
  rows: readonly Row[],
  typedText: string,
  matches: (row: Row, searchText: string) => boolean = matchesPinyin
): Row[] {
  const searchText = normaliseSearchText(typedText)
  if (!searchText) return [...rows]
  // The whole code comes first: "GM" stands for 感冒, but is also part of hundreds of longer codes.
  const rankOf = (row: Row) => (pinyinCodeOf(row) === searchText ? 0 : 1)
  return rows.filter(row => matches(row, searchText)).sort((one, other) => rankOf(one) - rankOf(other))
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
