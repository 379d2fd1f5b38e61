import { expect } from 'vitest'
import { dayDigits } from '@/kit/report/figures'
import { GetBeforeDate } from '@/script/dates'
import { startLists } from './lists'

/** As the report actions take a day. */
export const daysAgo = (days: number) => dayDigits(GetBeforeDate(days))

/** The lines of the tables in the top window, heads first; cells are parted by "|". */
export const tableLines = () =>
  [...document.querySelectorAll<HTMLTableRowElement>('.window:last-of-type tr')]
    .filter(line => line.checkVisibility())
    .map(line => [...line.cells].map(cell => cell.textContent.replace(/\s/g, '')).join('|'))

/** An app for tests of reports. */
export async function startReports() {
  const app = await startLists()
  return {
    ...app,
    /** Of two requests on their way together either may be the last. */
    expectAsked: (action: string, params: unknown) => expect.poll(() => app.lastAsked(action)).toEqual(params)
  }
}
