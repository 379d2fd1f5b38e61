import { expect, test } from 'vitest'
import { parseTagIds, joinTagIds } from './diseaseTags'
import { getYongHuTX, mask, plusXing, sfzhide } from './mask'
import { arrayToStr } from './values'

test.each([
  [' 110105199003071238 ', '110***********1238'],
  ['110105900307123', '110********7123'],
  ['1101051990030712', '1101051990030712'],
  [null, '']
])('identity number %s shows as %s', (id, shown) => expect(sfzhide(id)).toBe(shown))

test.each([
  ['1234567890', '1234**7890'],
  ['123456', '12343456']
])('%s keeps its ends: %s', (text, shown) => expect(plusXing(text, 4, 4)).toBe(shown))

test.each([
  ['name', '欧阳明月', '欧*月'],
  ['name', '王芳', '王*'],
  ['name', '王芳之大双', '王*大双'],
  ['name', '王芳之子', '王*子'],
  ['name', '李之语桐', '李*桐'],
  ['name', '𠮷野𬍛', '𠮷*𬍛'],
  ['name', '', '*'],
  ['phone', '13812345678', '138****5678']
] as const)('%s %s shows as %s', (kind, text, shown) => expect(mask(kind, text)).toBe(shown))

test.each([
  ['王小明', '小明'],
  ['欧阳明月', '阳明'],
  ['王芳', '王芳'],
  ['𠮷野𬍛', '野𬍛'],
  [undefined, '']
])('the badge of %s reads %s', (name, badge) => expect(getYongHuTX(name)).toBe(badge))

test('disease tags keep the order in which they were chosen', () => {
  expect(joinTagIds([...parseTagIds('3||0'), '5'])).toBe('3||0||5')
  expect([parseTagIds(3), parseTagIds(''), parseTagIds(null)]).toEqual([['3'], [], []])
})

test.each([
  [['', 'a', 'b'], 'a,b'],
  [['a', '', 'b'], 'a,,b'],
  [undefined, '']
])('%j joined reads "%s"', (list, text) => expect(arrayToStr(list, ',')).toBe(text))
