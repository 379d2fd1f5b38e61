/** No rows, or nothing at all; a record is never empty. */
export const isEmpty = (content: any): boolean => (content ?? '').length === 0

/**
 * Whether a list page shows its empty view after an answer: yes or no, or undefined for "as before" when a
 * later page came back empty. The usage log never shows it.
 */
export function showsNothing(url: string, content: unknown, page = 1): boolean | undefined {
  if (!isEmpty(content)) return false
  return page > 1 || url.includes('SaveMoKuaiSY') ? undefined : true
}
