import { expect, test } from 'vitest'
import { alliancePatient, type AlliancePatient } from '@/kit/alliance/patient'
import type { DeviceSlotRow } from '@/script/rows/examBooking'
import { examBooking } from '../../parts/examBooking'
import { bookingRequest, recordRequest, type BookingForm } from './requests'
import { slotRuns } from './slots'

test.each([
  ['8-9 8-9 9-10', [2, 1], [1, 2]],
  ['8-9 9-10 8-9', [1, 1, 1], [0, 1, 2]],
  ['8-9 8-10', [1, 1], [0, 1]]
])('places %s are counted as %j, and each run keeps its last device', (times, counts, devices) => {
  const rows = times.split(' ').map((time, JIANCHASBDM) => {
    const [YUYUEKSSJ, YUYUEJSSJ] = time.split('-')
    return { YUYUEKSSJ, YUYUEJSSJ, JIANCHASBDM } as DeviceSlotRow
  })
  expect(slotRuns(rows).map(run => run.count)).toEqual(counts)
  expect(slotRuns(rows).map(run => run.last.JIANCHASBDM)).toEqual(devices)
})

const formFor = (patient: Partial<AlliancePatient>, hasSlot = true): BookingForm => ({
  patient: { ...alliancePatient(), ...patient },
  booking: examBooking(),
  hospital: '0010',
  hasSlot,
  texts: { BINGQINGMS: '', ZHENDUAN: '', BINGRENTZ: '', BINGRENZS: '' }
})

test.each([
  [true, 47, 52, 'YUYUESJ YUYUEJSSJ'],
  [false, 46, 51, 'YUYUESJ']
])('with a slot: %s, the requests have %i and %i fields in their order', (hasSlot, first, second, times) => {
  const form = formFor({ 患者年龄: '45岁', 患者身份证号: '990101198003050011' }, hasSlot)
  const booked = bookingRequest(form)
  const recorded = recordRequest(form, { YUYUESQDBH: 7, YUYUEH: null }, { SheQuID: '9101', SheQuMC: '槐荫' })
  expect([booked, recorded].map(request => Object.keys(request).length)).toEqual([first, second])
  expect(Object.keys(booked).join(' ')).toContain(`SHENQINGYYMC YUYUERQ ${times} YUYUEH JIANCHASBDM`)
  expect(Object.keys(recorded).join(' ')).toContain(
    `JIANCHAINFO YUYUESQDBH YUYUEH YUYUERQ ${times} JIANCHAHAO`
  )
  expect(recorded).toMatchObject({
    BINGRENXB: '2',
    BINGRENNL: '45',
    BINGRENCSRQ: '1980-03-05',
    YUYUESQDBH: '7',
    YUYUEH: ''
  })
})

test.each([
  ['2岁3月', '2岁3月'],
  ['5周岁', '5'],
  ['8月', '8月'],
  ['', '']
])('a child of %j is booked with the age %j', (患者年龄, BINGRENNL) => {
  expect(bookingRequest(formFor({ 患者年龄 }))).toMatchObject({ BINGRENNL })
})
