import { expect, test } from 'vitest'
import { rangeProblemText } from './dateRange'

test.each([
  ['2024-03-01', '2024-03-10', undefined, undefined],
  ['2024-03-10', '2024-03-10', '2024-03-10', undefined],
  ['2024-03-10', '2024-03-01', undefined, '开始时间不能晚于结束时间'],
  ['2023-12-31', '2024-01-01', undefined, undefined],
  ['', '2024-03-01', undefined, '请选择开始时间'],
  ['2024-03-10', '', undefined, '请选择结束时间'],
  ['2024-03-12', '2024-03-11', '2024-03-10', '截止时间必须小于等于2024-03-10']
])('from %s to %s, with %s as the last day: %s', (startTime, endTime, lastDay, problem) => {
  expect(rangeProblemText({ startTime, endTime }, lastDay)).toBe(problem)
})
