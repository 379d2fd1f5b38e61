import { expect, test } from 'vitest'
import { renderTime, renderTimeLong, renderTimeNumber, renderTimeShort } from './serverDates'

process.env.TZ = 'Asia/Shanghai'

const milliseconds = Date.UTC(2024, 4, 6, 1, 5)

test.each(['+0800', '-0500', ''])('the zone suffix "%s" changes nothing', zone => {
  const text = `/Date(${milliseconds}${zone})/`
  expect(renderTimeLong(text)).toBe('2024-05-06 09:05')
  expect(renderTime(text)).toBe('2024-05-06')
  expect([renderTimeShort(text), renderTimeShort(text, '3')]).toEqual(['05-06', '2024-05-06'])
  expect([renderTimeNumber(text), renderTimeNumber(text, 'long')]).toEqual([20240506, 202405060905])
})

test.each([
  ['/Date(-86400000+0800)/', '1969-12-31 08:00'],
  // "No end": midnight by the clock, but 00:05 in Shanghai's solar time.
  ['/Date(-2209017600000+0800)/', '1900-01-01 00:00'],
  ['2024-05-06 09:05', '2024-05-06 09:05'],
  ['长期', '长期'],
  ['/Date(abc)/', ''],
  ['', ''],
  [null, ''],
  [undefined, '']
])('%s reads "%s"', (text, shown) => expect(renderTimeLong(text)).toBe(shown))

test.each(['', null, '/Date(abc)/'])('%j has no day', text => {
  expect([renderTimeShort(text), renderTimeNumber(text), renderTime(text)]).toEqual(['', '', ''])
})
