import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import { destinationOf, bookingFromExam, bookingFromHistory, bookingFromRegistration } from './booking'

test.each([
  ['挂号', '取消', null, 'registration'],
  ['检查', '已预约', '1', 'exam'],
  ['检查', '已报告', 1, 'report'],
  ['检查', '已报告', '0', 'exam'],
  ['住院', '已确认', '1', 'application'],
  ['住院', '已入院', '1', undefined],
  ['住院', '已出院', '1', 'record'],
  ['住院', '已出院', 0, 'application'],
  ['住院', '已出院', null, undefined],
  ['会诊', '已预约', '0', undefined]
])('%s %s with link type %s leads to %s', (kind, state, linkType, expectedDestination) => {
  expect(destinationOf({ kind, state, resultLinkType: linkType })).toBe(expectedDestination)
})

test('a booking has its hospital, whichever list it comes from', () => {
  const bookings = [
    bookingFromExam(fieldsAsValues('HOSPITALID')),
    bookingFromRegistration(fieldsAsValues('YuYueYYID')),
    bookingFromHistory(fieldsAsValues('YiYuanID'), '')
  ]
  expect(bookings.map(booking => booking.hospitalId)).toEqual(['HOSPITALID', 'YuYueYYID', 'YiYuanID'])
})
