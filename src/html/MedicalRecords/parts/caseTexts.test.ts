import { expect, test } from 'vitest'
import { splitRichText, readRelatedDiseases } from './caseTexts'

const pictureListText = '<tallpine>{"imgUrlList":[{"imgUrl":"a.png"},{"imgUrl":"b.png"}]}'

test.each([
  [null, '', []],
  [`A<br><br>B<br><br>C<img src="a.png">${pictureListText}`, 'A<br><br>B', ['a.png', 'b.png']],
  [`A<img src="a.png">${pictureListText}`, '', ['a.png', 'b.png']],
  [`A${pictureListText}`, `A${pictureListText}`, []],
  ['A<br><br><img src="a.png">', 'A', []],
  ['A<br><br><img src="a.png"><tallpine>{"imgUrlList":[', 'A', []],
  ['A<br><br><img src="a.png"><tallpine>{}', 'A', []]
])('the section %s shows %j and %j', (richText, markup, pictures) => {
  expect(splitRichText(richText)).toEqual({ markup, pictures })
})

test.each([null, '', '[', '{}', '"text"', '[null]'])('%j names no related diseases', text => {
  expect(readRelatedDiseases(text)).toEqual([])
})
