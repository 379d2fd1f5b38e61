import type { ReportFigures } from '@/script/rows/reports'
import { figureText, numberIn, withUnit } from './figures'

export interface Column {
  /** A heading, which may have line breaks. */
  head: string
  textOf: (row: ReportFigures) => string
  /** 'inner': a part of the row above. */
  classOf?: (row: ReportFigures) => 'blue' | 'red' | 'bold' | 'inner'
  /** The column holds names: aligned left, with line breaks in long ones. */
  holdsNames?: boolean
  /** The text is a percentage, drawn as a bar below it too. */
  hasBar?: boolean
}

export const plainColumn = (head: string, field: string): Column => ({
  head,
  textOf: row => figureText(row[field])
})

export const blueColumn = (head: string, field: string): Column => ({
  ...plainColumn(head, field),
  classOf: () => 'blue'
})

export const percentColumn = (head: string, field: string): Column => ({
  head,
  textOf: row => withUnit(row[field], '%')
})

export const growthColumn = (head: string, field: string): Column => ({
  ...percentColumn(head, field),
  classOf: row => ((numberIn(row[field]) ?? 0) < 0 ? 'red' : 'blue')
})

export const withBar = (column: Column): Column => ({ ...column, hasBar: true })
