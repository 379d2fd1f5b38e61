import { expect, test } from 'vitest'
import { ungrouped } from './notes'

test('a group without notes is no note', () => {
  const [first, second] = [{ BingChengJLID: 1 }, { BingChengJLID: 2, BingChengList: null }]
  const groups = [{ MingCheng: '手术记录', BingChengList: null }, { BingChengList: [first, second] }]
  expect(ungrouped(groups as Parameters<typeof ungrouped>[0])).toEqual([first, second])
  expect(ungrouped([first, second])).toEqual([first, second])
})
