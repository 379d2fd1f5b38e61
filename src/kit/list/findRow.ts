/**
 * Looks for a row from page `first` on, where it was before, because new rows above may have moved it further down.
 * Without a `pageSize` there is only one page. Returns undefined after a failure, null when the row isn't there.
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
    // Beyond its last page, a service may repeat that page for ever.
    if (rows.length < pageSize || answer === former) return null
    former = answer
  }
}
