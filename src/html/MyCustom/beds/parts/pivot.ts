import { plain } from '@/kit/report/columns'
import { asText, type Loose } from '@/script/loose'
import type { Figures } from '@/script/rows/reports'

function listIn<T>(json: Loose): T[] {
  try {
    return JSON.parse(asText(json)).filter((entry: T) => entry !== null)
  } catch {
    return []
  }
}

/** The table that comes as two JSON texts in the fields of a ward's row. */
export const pivotOf = ({ ChuangWeiSY, ShiYongLv }: Figures = {}) => ({
  columns: ['科室名称', '总共', ...listIn<Loose>(ChuangWeiSY).map(asText)].map(head => plain(head, head)),
  rows: listIn<Figures>(ShiYongLv)
})
