import { afterEach, expect, test, vi } from 'vitest'
import {
  dateToStr,
  getAddedDate,
  getAddedWeek,
  GetBeforeDateByDate,
  GetBeforeDateFullByDate,
  GetBeforeDateFullByMonth,
  getFormatedDate,
  strToDate
} from './dates'
import { IdCard } from './identity'

afterEach(() => vi.useRealTimers())
const setToday = (...parts: [number, number, number]) =>
  vi.useFakeTimers({ now: new Date(...parts, 12), toFake: ['Date'] })

test.each([
  ['yyyy-MM-dd hh:mm:ss', '2024-05-06 09:05:00'],
  ['M/d h:m', '5/6 9:5'],
  ['yy', '24'],
  ['q', '2'],
  ['S', '7'],
  ['MM-dd MM', '05-06 MM']
])('the pattern %s gives %s', (pattern, text) => {
  expect(dateToStr(new Date(2024, 4, 6, 9, 5, 0, 7), pattern)).toBe(text)
})

test('hours run from 0 to 23, and an invalid date gives no text', () => {
  expect(dateToStr(new Date(2024, 0, 1, 13), 'hh')).toBe('13')
  expect(dateToStr(strToDate('待定'), 'yyyy-MM-dd')).toBe('')
})

test('days are counted over the ends of months', () => {
  setToday(2024, 2, 1)
  expect(getAddedDate(-1)).toBe('2024-02-29')
  expect(GetBeforeDateFullByDate('2024-02-28', -2)).toBe('2024-03-01')
  expect(GetBeforeDateByDate('2024-01-01', 1)).toBe('12-31')
  setToday(2024, 2, 3)
  expect([getAddedWeek(0), getAddedWeek(-1)]).toEqual([0, 6])
})

test.each([
  ['2024-03-15', 1, '2024-02-15'],
  ['2024-03-31', 1, '2024-02-29'],
  ['2024-01-31', 3, '2023-10-31']
])('%s less %i months is %s', (day, months, earlier) => {
  expect(GetBeforeDateFullByMonth(day, months)).toBe(earlier)
})

test('month and day are cut out for the type Md only', () => {
  expect(getFormatedDate('2024-05-06 08:00:00', 'Md')).toBe('05-06')
  expect(getFormatedDate('2024-05-06', 'yM')).toBe('')
})

test.each([
  ['110105199003071238', '1990-03-07', '男', 33],
  ['11010519900308124X', '1990-03-08', '女', 33],
  ['110105900306123', '1990-03-06', '男', 34],
  ['110105199013071238', '', '', ''],
  ['护照 E1234567', '', '', '']
])('identity number %s: %s, %s, %s', (id, birth, sex, age) => {
  setToday(2024, 2, 6)
  expect([IdCard(id, 1), IdCard(id, 2), IdCard(id, 3)]).toEqual([birth, sex, age])
})
