import { expect, test } from 'vitest'
import { getAddedDate } from '@/script/dates'
import type { MeetingDetail } from '@/script/rows/meetings'
import { bookingOf, bookingRulesOf, dayRulesOf } from './booking'
import { hourRowsOf } from './hours'

const createMeeting = (ID: string, KaiShiSJ: string, JieShuSJ: string, QuanTian = '0') => ({
  ID,
  ZhuTi: ID.toUpperCase(),
  KaiShiSJ,
  JieShuSJ,
  QuanTian,
  ChuangJianRID: ''
})
const messageOf = (rules: [boolean, string][]) => rules.find(([isBroken]) => isBroken)?.[1]

// Each row that is not empty: its hour, the subject shown and the meeting opened.
test.each([
  [[createMeeting('a', '08', '09')], ['08Aa']],
  [[createMeeting('a', '22', '24')], ['22Aa', '23a']],
  [[createMeeting('a', '10', '10')], ['10A']],
  [[createMeeting('a', '', '')], []],
  [
    [createMeeting('a', '09', '11'), createMeeting('b', '08', '10')],
    ['08Bb', '09Ab', '10a']
  ]
])('the grid of %j', (meetings, expectedRows) => {
  const rowTexts = hourRowsOf(meetings).map(
    ({ label, subject, meeting }) => label.slice(0, 2) + subject + (meeting?.ID ?? '')
  )
  expect(rowTexts.filter(row => row.length > 2)).toEqual(expectedRows)
})

test('an all-day meeting takes all 25 rows', () => {
  const hourRows = hourRowsOf([createMeeting('a', '08', '09'), createMeeting('b', '14', '15', '1')])
  expect(hourRows.map(({ meeting }) => meeting?.ID).join('')).toBe('b'.repeat(25))
  expect(hourRows.map(({ subject }) => subject).join()).toMatch(/^B,+$/)
})

test('today and the seven days after it can be booked', () => {
  expect([-1, 0, 7, 8].map(days => messageOf(dayRulesOf(getAddedDate(days))))).toEqual([
    '会议时间选择错误，不能预约今天之前的日期',
    undefined,
    undefined,
    '只能预约1星期内'
  ])
})

test.each<[Partial<MeetingDetail>, string | undefined]>([
  [{ ZhuTi: '' }, '请输入会议主题'],
  [{}, '请输入开始时间'],
  [{ KaiShiSJ: '09:00' }, '请输入结束时间'],
  [{ KaiShiSJ: '09:00', JieShuSJ: '09:00' }, '开始时间不能大于结束时间'],
  [{ KaiShiSJ: '08:05', JieShuSJ: '10:00' }, undefined],
  [{ KaiShiSJ: '8:05', JieShuSJ: '10:00' }, undefined],
  [{ QuanTian: '1' }, undefined]
])('the booking %j: %s', (booking, text) => {
  expect(messageOf(bookingRulesOf(bookingOf({ ZhuTi: '例会', ...booking })))).toBe(text)
})
