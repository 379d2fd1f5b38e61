import { expect, test } from 'vitest'
import { withoutTags } from './markup'

test('tags go and all that can be read stays', () => {
  const note = '<style>p{}</style><!-- 模板 --><p class="a">血钾<3.5，予补钾</p><p>血钠&gt;145</p>'
  expect(withoutTags(note)).toBe('血钾<3.5，予补钾血钠&gt;145')
})
