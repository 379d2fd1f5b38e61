import { expect, test } from 'vitest'
import { alliancePatient, type AlliancePatient } from '@/kit/alliance/patient'
import type { DeviceSlotRow } from '@/script/rows/examBooking'
import { currentExamBooking } from '../../parts/examBooking'
import { toBookingRequest, toRecordRequest, type BookingForm } from './requests'
import { groupDeviceSlots, hasEnded } from './slots'

test.each([
  ['8-9 8-9 9-10', [2, 1], [1, 2]],
  ['8-9 9-10 8-9', [1, 1, 1], [0, 1, 2]],
  ['8-9 8-10', [1, 1], [0, 1]]
])('places %s are counted as %j, and each group keeps its last device', (times, counts, deviceCodes) => {
  const rows = times.split(' ').map((time, JIANCHASBDM) => {
    const [YUYUEKSSJ, YUYUEJSSJ] = time.split('-')
    return { YUYUEKSSJ, YUYUEJSSJ, JIANCHASBDM } as DeviceSlotRow
  })
  expect(groupDeviceSlots(rows).map(group => group.count)).toEqual(counts)
  expect(groupDeviceSlots(rows).map(group => group.lastSlot.JIANCHASBDM)).toEqual(deviceCodes)
})

test.each([
  ['9:00', true],
  ['11:30:00', true],
  ['12:01', false],
  ['00:00', false],
  ['02:00', false],
  ['', false]
])('at noon, a slot until "%s" has ended: %s', (YUYUEJSSJ, isOver) => {
  const noon = new Date(2026, 4, 6, 12).getTime()
  const slot = { YUYUEKSSJ: '8:30', YUYUEJSSJ } as DeviceSlotRow
  expect(hasEnded('2026-05-06', slot, noon)).toBe(isOver)
  expect(hasEnded('2026-05-07', slot, noon)).toBe(false)
})

const formFor = (patient: Partial<AlliancePatient>, hasSlot = true): BookingForm => ({
  patient: { ...alliancePatient(), ...patient },
  booking: currentExamBooking(),
  hospitalId: '0010',
  hasSlot,
  clinicalTexts: { BINGQINGMS: '', ZHENDUAN: '', BINGRENTZ: '', BINGRENZS: '' }
})

test.each([
  [true, 47, 52, 'YUYUESJ YUYUEJSSJ'],
  [false, 46, 51, 'YUYUESJ']
])(
  'with a slot: %s, the requests have %i and %i fields in their order',
  (hasSlot, bookingFieldCount, recordFieldCount, timeFields) => {
    const form = formFor({ 患者年龄: '45岁', 患者身份证号: '990101198003050011' }, hasSlot)
    const bookingFields = toBookingRequest(form)
    const recordFields = toRecordRequest(
      form,
      { YUYUESQDBH: 7, YUYUEH: null },
      { SheQuID: '9101', SheQuMC: '槐荫' }
    )
    expect([bookingFields, recordFields].map(request => Object.keys(request).length)).toEqual([
      bookingFieldCount,
      recordFieldCount
    ])
    expect(Object.keys(bookingFields).join(' ')).toContain(
      `SHENQINGYYMC YUYUERQ ${timeFields} YUYUEH JIANCHASBDM`
    )
    expect(Object.keys(recordFields).join(' ')).toContain(
      `JIANCHAINFO YUYUESQDBH YUYUEH YUYUERQ ${timeFields} JIANCHAHAO`
    )
    expect(recordFields).toMatchObject({
      BINGRENXB: '2',
      BINGRENNL: '45',
      BINGRENCSRQ: '1980-03-05',
      YUYUESQDBH: '7',
      YUYUEH: ''
    })
  }
)

test.each([
  ['2岁3月', '2岁3月'],
  ['5周岁', '5'],
  ['8月', '8月'],
  ['', '']
])('a child of %j is booked with the age %j', (患者年龄, BINGRENNL) => {
  expect(toBookingRequest(formFor({ 患者年龄 }))).toMatchObject({ BINGRENNL })
})
