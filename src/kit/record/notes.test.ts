import { expect, test } from 'vitest'
import { ungroupNotes } from './notes'

test('a group without notes is no note', () => {
  const [first, second] = [{ BingChengJLID: 1 }, { BingChengJLID: 2, BingChengList: null }]
  const groups = [{ MingCheng: '手术记录', BingChengList: null }, { BingChengList: [first, second] }]
  expect(ungroupNotes(groups as Parameters<typeof ungroupNotes>[0])).toEqual([first, second])
  expect(ungroupNotes([first, second])).toEqual([first, second])
})
