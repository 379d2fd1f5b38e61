import { expect, test } from 'vitest'
import { findRow } from './findRow'

const pages = [[1, 2], [3, 4], [5]]

test.each([
  ['a full last page that comes for ever', 9, [[1, 2]], null, 2],
  ['pages from its own place on', 5, pages, 5, 2],
  ['a short page, which is the last', 9, pages, null, 2],
  ['a failure', 9, [[1, 2], [3, 4], undefined], undefined, 2]
])('a row is looked for through %s', async (_, wantedRow, answers, found, firstPage) => {
  const loadedPages: number[] = []
  const loadPage = async (page: number) => {
    loadedPages.push(page)
    return answers[Math.min(page, answers.length) - 1]
  }
  expect(await findRow(loadPage, row => row === wantedRow, 2, firstPage)).toBe(found)
  expect(loadedPages).toEqual([2, 3])
})
