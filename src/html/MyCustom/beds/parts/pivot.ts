import { plainColumn } from '@/kit/report/columns'
import { readJsonList } from '@/script/json'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { ReportFigures } from '@/script/rows/reports'

/** The table that comes as two JSON texts in the fields of a ward's row. */
export const pivotTableOf = ({ ChuangWeiSY, ShiYongLv }: ReportFigures = {}) => ({
  columns: ['科室名称', '总共', ...readJsonList<ServiceValue>(ChuangWeiSY).map(asText)].map(heading =>
    plainColumn(heading, heading)
  ),
  rows: readJsonList<ReportFigures>(ShiYongLv)
})
