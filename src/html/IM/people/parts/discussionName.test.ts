import { expect, test } from 'vitest'
import { discussionName } from './discussionName'

test.each([
  ['甲乙', '甲、乙、我等3人'],
  ['甲乙丙丁戊己', '甲、乙、丙、丁、我等7人']
])('%s and the user are called %s', (chosen, name) => {
  expect(discussionName([...chosen], '我')).toBe(name)
})
