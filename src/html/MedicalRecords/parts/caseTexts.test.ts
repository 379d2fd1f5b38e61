import { expect, test } from 'vitest'
import { getPicStr, relatedDiseases } from './caseTexts'

const list = '<tallpine>{"imgUrlList":[{"imgUrl":"a.png"},{"imgUrl":"b.png"}]}'

test.each([
  [null, '', []],
  [`A<br><br>B<br><br>C<img src="a.png">${list}`, 'A<br><br>B', ['a.png', 'b.png']],
  [`A<img src="a.png">${list}`, '', ['a.png', 'b.png']],
  [`A${list}`, `A${list}`, []],
  ['A<br><br><img src="a.png">', 'A', []],
  ['A<br><br><img src="a.png"><tallpine>{"imgUrlList":[', 'A', []],
  ['A<br><br><img src="a.png"><tallpine>{}', 'A', []]
])('the section %s shows %j and %j', (stored, markup, pictures) => {
  expect(getPicStr(stored)).toEqual({ markup, pictures })
})

test.each([null, '', '[', '{}', '"text"', '[null]'])('%j names no related diseases', text => {
  expect(relatedDiseases(text)).toEqual([])
})
