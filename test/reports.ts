import { expect } from 'vitest'
import { dayDigits } from '@/kit/report/figures'
import { GetBeforeDate } from '@/script/dates'
import { startLists } from './lists'

/** A past day, in the form that report actions take. */
export const daysAgo = (days: number) => dayDigits(GetBeforeDate(days))

/** The lines of the tables in the top window, heads first; cells are parted by "|". */
export const tableLines = () =>
  [...document.querySelectorAll<HTMLTableRowElement>('.window:last-of-type tr')]
    .filter(line => line.checkVisibility())
    .map(line => [...line.cells].map(cell => cell.textContent.replace(/\s/g, '')).join('|'))

export async function startReports() {
  const app = await startLists()
  return {
    ...app,
    /** Polls, because either of two concurrent requests may arrive last. */
    expectAsked: (action: string, params: unknown) => expect.poll(() => app.lastAsked(action)).toEqual(params)
  }
}
