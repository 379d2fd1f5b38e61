import { expect } from 'vitest'
import { startLists } from './lists'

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
    expectAsked: (action: string, params: unknown) => expect.poll(() => app.lastAsked(action)).toEqual(params)
  }
}
