import { expect, test } from 'vitest'
import { textAfterLoading } from './textAfterLoading'

test.each([
  ['早产儿', '早产儿', '早产儿，黄疸', '早产儿，黄疸'],
  ['早产儿', '', '早产儿，黄疸', '早产儿，黄疸'],
  ['', '嗜睡', '', '嗜睡'],
  ['', '吃奶差，嗜睡', '吃奶差', '吃奶差，嗜睡'],
  ['', '嗜睡', '吃奶差', '吃奶差\n嗜睡']
])('"%s", then "%s" typed and "%s" loaded: "%s"', (initialText, typedText, loadedText, text) => {
  expect(textAfterLoading(initialText, typedText, loadedText)).toBe(text)
})
