import { addDays, dayText } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { World } from '..'
import { createSampleOrders, type AllianceOrder } from '../alliance/orders'
import { examItems, type CatalogueItem, type Device } from './catalogue'

export interface ExamBooking extends AllianceOrder {
  id: string
  formNumber: string
  examNumber: string
  items: CatalogueItem[]
  /** Names of the items as the app sends them, with the chosen parts or direction. */
  examNames: string
  /** `day` and `time` are '' if the department calls the patient in. */
  day: string
  time: string
  isCancelled: boolean
  /** The booking was reported to the alliance. Only then do lists show it. */
  isRecorded: boolean
}

const allBookingsOf = memoize((world: World) => {
  const random = new Random('exam bookings')
  const itemsForAnybody = examItems.filter(
    item => item.part.name !== '盆腔' && !item.directionsKey && !item.subParts
  )
  return createSampleOrders(world, 'exam bookings', 10).map((order, position): ExamBooking => {
    const item = random.pick(itemsForAnybody)
    return {
      ...order,
      ...createBookingNumbers(position),
      items: [item],
      examNames: item.name,
      day: dayText(addDays(order.createdAt, random.integer(2, 4))),
      time: random.pick(timeSlots)[0],
      isCancelled: position % 5 === 3,
      isRecorded: true
    }
  })
})

const createBookingNumbers = (position: number) => ({
  id: String(5001 + position),
  formNumber: `SQ${260001 + position}`,
  examNumber: `JC${830001 + position}`
})

/** Bookings that were reported to the alliance, the newest first. */
export const examBookingsOf = (world: World) =>
  allBookingsOf(world)
    .filter(booking => booking.isRecorded)
    .toReversed()

export const findBooking = (world: World, hospitalId: string, formNumber: string) =>
  allBookingsOf(world).find(booking => booking.receiverId === hospitalId && booking.formNumber === formNumber)

export function addBooking(
  world: World,
  request: AllianceOrder & Pick<ExamBooking, 'items' | 'examNames' | 'day' | 'time'>
) {
  const booking = {
    ...request,
    ...createBookingNumbers(allBookingsOf(world).length),
    isCancelled: false,
    isRecorded: false
  }
  allBookingsOf(world).push(booking)
  return booking
}

/** The report is out on the day after the exam. */
export function examStatusOf({ isCancelled, day }: ExamBooking, now: Date) {
  if (isCancelled) return '已取消'
  return day && day < dayText(now) ? '已报告' : '已预约'
}

const timeSlots = [
  ['08:00', '09:00'],
  ['09:00', '10:00'],
  ['10:00', '11:00'],
  ['13:30', '14:30'],
  ['14:30', '15:30'],
  ['15:30', '16:30']
]

/**
 * Start and end of every place on a device that nobody has booked, even if its time has passed. Nothing is booked for
 * Sundays.
 */
export function findFreeSlots(world: World, hospitalId: string, device: Device, day: string) {
  if (!new Date(`${day}T00:00`).getDay()) return []
  const random = new Random(`places ${hospitalId} ${device.code} ${day}`)
  const deviceBookings = allBookingsOf(world).filter(
    booking =>
      booking.receiverId === hospitalId &&
      booking.items[0].part.device === device &&
      booking.day === day &&
      !booking.isCancelled
  )
  return timeSlots.flatMap(([start, end]) => {
    const freeCount = random.integer(1, 4) - deviceBookings.filter(({ time }) => time === start).length
    return Array.from({ length: freeCount }, () => ({ start, end }))
  })
}
