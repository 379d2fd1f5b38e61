import { plain } from '@/kit/report/columns'
import { readJsonList } from '@/script/json'
import { asText, type Loose } from '@/script/loose'
import type { Figures } from '@/script/rows/reports'

/** The table that comes as two JSON texts in the fields of a ward's row. */
export const pivotOf = ({ ChuangWeiSY, ShiYongLv }: Figures = {}) => ({
  columns: ['科室名称', '总共', ...readJsonList<Loose>(ChuangWeiSY).map(asText)].map(head =>
    plain(head, head)
  ),
  rows: readJsonList<Figures>(ShiYongLv)
})
