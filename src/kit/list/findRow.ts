/**
 * Looks for a row from page `firstPage` on, where it was before, because new rows above may have moved it further
 * down. A page with fewer than `minFullPageSize` rows is the last; without that number there is only one page. Returns
 * undefined after a failure, null when the row isn't there.
 */
export async function findRow<Row>(
  loadPage: (DangQianYe: number) => Promise<Row[] | undefined>,
  isWantedRow: (row: Row) => boolean,
  minFullPageSize = Infinity,
  firstPage = 1
): Promise<Row | null | undefined> {
  let previousRowsJson = ''
  for (let DangQianYe = firstPage; ; DangQianYe++) {
    const rows = await loadPage(DangQianYe)
    if (!rows) return
    const matchingRow = rows.find(isWantedRow)
    if (matchingRow) return matchingRow
    const rowsJson = JSON.stringify(rows)
    // Beyond its last page, a service may repeat that page for ever.
    if (rows.length < minFullPageSize || rowsJson === previousRowsJson) return null
    previousRowsJson = rowsJson
  }
}
