import { expect, test } from 'vitest'
import { transText } from './emotions'

test.each([
  ['好的[微笑][禾苗]', ['好的', 'Expression_1', 'Expression_105']],
  ['血糖[空腹]6.8', ['血糖', '[空腹]', '6.8']],
  ['[微\n笑]', ['[微\n笑]']]
])('only codes of the table become pictures: %s', (text, pieces) => {
  expect(transText(text).map(piece => (typeof piece === 'string' ? piece : piece.name))).toEqual(pieces)
})
