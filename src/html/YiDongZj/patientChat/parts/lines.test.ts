import { expect, test } from 'vitest'
import { checkTime, lineOf } from './lines'

const message = { NeiRong: '您好', NeiRongLX: '1', YiShengHFBZ: '0', CaoZuoSJ: null }

test('the time shows after a pause of more than five minutes, not counting seconds', () => {
  const lines = [0, 5.5, 11].map(minutes => {
    const time = new Date(2026, 2, 4, 10).getTime() + minutes * 60_000
    return lineOf({ ...message, CaoZuoSJ: `/Date(${time}+0800)/` })
  })
  const labels = lines.map((line, index) => checkTime(line, lines[index - 1]))
  expect(labels).toEqual(['2026/03/04 10:00', '', '2026/03/04 10:11'])
})

test.each([
  ['https://example.org/a.jpg', true],
  ['javascript:alert(1)', false],
  ['/local-files/image/1.jpg', false],
  [null, false]
])('only a web address is a picture: %s', (NeiRong, isPicture) => {
  expect(lineOf({ ...message, NeiRong, NeiRongLX: 2 }).isPicture).toBe(isPicture)
})
