import { expect, test } from 'vitest'
import { createDiscussionName } from './discussionName'

test.each([
  ['甲乙', '甲、乙、我等3人'],
  ['甲乙丙丁戊己', '甲、乙、丙、丁、我等7人']
])('%s and the user are called %s', (chosenNames, name) => {
  expect(createDiscussionName([...chosenNames], '我')).toBe(name)
})
