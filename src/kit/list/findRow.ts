/**
 * Looks for a row from one page of its list on: others may have come above it since. Without a `pageSize` there is but
 * one page. undefined after a failure, null when it isn't there.
 */
export async function findRow<Row>(
  ask: (DangQianYe: number) => Promise<Row[] | undefined>,
  isSame: (row: Row) => boolean,
  pageSize = Infinity,
  first = 1
): Promise<Row | null | undefined> {
  let former = ''
  for (let DangQianYe = first; ; DangQianYe++) {
    const rows = await ask(DangQianYe)
    if (!rows) return
    const found = rows.find(isSame)
    if (found) return found
    const answer = JSON.stringify(rows)
    // Beyond its last page a service may give that one for ever.
    if (rows.length < pageSize || answer === former) return null
    former = answer
  }
}
