import { expect, test } from 'vitest'
import { asMarkup, isMarkup, escapeLessThanOutsideTags, withoutTags } from './markup'

test('tags are removed and all readable text stays', () => {
  const note = '<style>p{}</style><!-- 模板 --><p class="a">血钾<3.5，予补钾</p><p>血钠&gt;145</p>'
  expect(withoutTags(note)).toBe('血钾<3.5，予补钾 血钠&gt;145')
  expect(withoutTags('<td>钾</td><td>2.6</td><td>3.5-5.3</td>')).toBe('钾 2.6 3.5-5.3')
  expect(withoutTags('<b>1</b>2.5×10<sup>9</sup>/L')).toBe('12.5×10^9/L')
  expect(withoutTags('<u>2026-03-01</u> <u>08:00</u> 血糖<i>5</i>\n<i>6.1</i>')).toBe(
    '2026-03-01 08:00 血糖5 6.1'
  )
  expect(withoutTags('手术史：无<div>青霉素<b>过敏</b></div><div><br></div>')).toBe('手术史：无 青霉素过敏')
  expect(withoutTags('<td>3</td><td><5</td>')).toBe('3 <5')
  expect(withoutTags('PaCO<sub>2</sub>45mmHg')).toBe('PaCO2 45mmHg')
  expect(withoutTags('<b>若ALT<ULN, AST>3倍ULN：停药</b>')).toBe('若ALT&lt;ULN, AST>3倍ULN：停药')
})

test.each([
  ['血钾<3.5\r\n予补钾&复查', '血钾&lt;3.5<br>予补钾&amp;复查'],
  ['每次&frac12;片\n若ALT<ULN：停药', '每次&frac12;片<br>若ALT&lt;ULN：停药'],
  ['<p>一行\n仍是一行</p>', '<p>一行\n仍是一行</p>'],
  ['一日3次\r\n儿童<b>禁用</b>', '<div style="white-space: pre-line">一日3次\r\n儿童<b>禁用</b></div>']
])('%j is shown by %s', (content, markup) => expect(asMarkup(content)).toBe(markup))

test.each([
  '若ALT<ULN, AST>3倍ULN：停药',
  'PLT<LLN 者、孕妇禁用',
  'E<A，E/A>1时减量',
  '若E<A 且 e>8：复查',
  '请登录<https://oa.example.cn/x?id=3>填报',
  '血钾<3.5，钠>145',
  'CrCl</min',
  'Hb<LLN'
])('%s is text to its last character', text => {
  expect(escapeLessThanOutsideTags(text).replaceAll('&lt;', '<')).toBe(text)
  expect(escapeLessThanOutsideTags(text)).not.toMatch(/<[a-z/]/i)
  expect(isMarkup(text)).toBe(false)
})

test.each([
  '<p>一日3次<br/>每次1片',
  '<TD noWrap>2.6</TD>',
  '<font face=宋体>慎用',
  '<p title="血钾<3.5">',
  '<o:p/>',
  '<xtext id="1">右侧</xtext>',
  '<!-- 模板 -->',
  '每次&frac12;片',
  'CrCl&#x2264;30',
  'a&#8804;b'
])('%s is markup and stays as it is', markup => {
  expect(escapeLessThanOutsideTags(markup)).toBe(markup)
  expect(isMarkup(markup)).toBe(true)
})
