import type { Loose } from '@/script/loose'
import type { Figures } from '@/script/rows/reports'
import { figure, withUnit } from './figures'

/** A column of `ReportTable`. */
export interface Column {
  /** A line break in it stays. */
  head: string
  text: (row: Figures) => string
  look?: (row: Figures) => 'blue' | 'red' | 'bold' | 'inner' | 'words' | undefined
  /** Percent, drawn as a bar below the text. */
  bar?: (row: Figures) => Loose
}

export const plain = (head: string, field: string): Column => ({ head, text: row => figure(row[field]) })

export const blue = (head: string, field: string): Column => ({ ...plain(head, field), look: () => 'blue' })

export const percent = (head: string, field: string): Column => ({
  head,
  text: row => withUnit(row[field], '%')
})

export const growth = (head: string, field: string): Column => ({
  ...percent(head, field),
  look: row => (parseFloat(figure(row[field])) < 0 ? 'red' : 'blue')
})

export const withBar = (column: Column): Column => ({ ...column, bar: row => parseFloat(column.text(row)) })
