import type { Figures } from '@/script/rows/reports'
import { figure, numberIn, withUnit } from './figures'

export interface Column {
  /** A heading, which may have line breaks. */
  head: string
  text: (row: Figures) => string
  /** 'inner': a part of the row above. */
  look?: (row: Figures) => 'blue' | 'red' | 'bold' | 'inner'
  /** The column holds names: aligned left, with line breaks in long ones. */
  isWords?: boolean
  /** The text is a percentage, drawn as a bar below it too. */
  hasBar?: boolean
}

export const plain = (head: string, field: string): Column => ({ head, text: row => figure(row[field]) })

export const blue = (head: string, field: string): Column => ({ ...plain(head, field), look: () => 'blue' })

export const percent = (head: string, field: string): Column => ({
  head,
  text: row => withUnit(row[field], '%')
})

export const growth = (head: string, field: string): Column => ({
  ...percent(head, field),
  look: row => ((numberIn(row[field]) ?? 0) < 0 ? 'red' : 'blue')
})

export const withBar = (column: Column): Column => ({ ...column, hasBar: true })
