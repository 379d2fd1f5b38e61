import { addDays, atHour, dayText } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { World } from '..'
import { sampleOrders, type Order } from '../alliance/orders'
import { items, type CatalogueItem, type Device } from './catalogue'

export interface ExamBooking extends Order {
  id: string
  formNumber: string
  examNumber: string
  items: CatalogueItem[]
  /** Names of the items as the app sends them, with the chosen parts or direction. */
  name: string
  /** `day` and `time` are '' if the department calls the patient in. */
  day: string
  time: string
  isCancelled: boolean
  /** The booking was reported to the alliance. Only then do lists show it. */
  isRecorded: boolean
}

const all = oncePer((world: World) => {
  const random = new Random('exam bookings')
  const forAnybody = items.filter(item => item.part.name !== '盆腔' && !item.directions && !item.subParts)
  return sampleOrders(world, 'exam bookings', 10).map((order, position): ExamBooking => {
    const item = random.pick(forAnybody)
    return {
      ...order,
      ...numbers(position),
      items: [item],
      name: item.name,
      day: dayText(addDays(order.made, random.whole(2, 4))),
      time: random.pick(times)[0],
      isCancelled: position % 5 === 3,
      isRecorded: true
    }
  })
})

const numbers = (position: number) => ({
  id: String(5001 + position),
  formNumber: `SQ${260001 + position}`,
  examNumber: `JC${830001 + position}`
})

/** Bookings that were reported to the alliance, the newest first. */
export const examBookings = (world: World) =>
  all(world)
    .filter(booking => booking.isRecorded)
    .toReversed()

export const bookingAt = (world: World, hospital: string, formNumber: string) =>
  all(world).find(booking => booking.hospital === hospital && booking.formNumber === formNumber)

export function book(world: World, wish: Order & Pick<ExamBooking, 'items' | 'name' | 'day' | 'time'>) {
  const booking = { ...wish, ...numbers(all(world).length), isCancelled: false, isRecorded: false }
  all(world).push(booking)
  return booking
}

/** The report is out on the day after the exam. */
export function examStatus({ isCancelled, day }: ExamBooking, now: Date) {
  if (isCancelled) return '已取消'
  return day && day < dayText(now) ? '已报告' : '已预约'
}

const times = [
  ['08:00', '09:00'],
  ['09:00', '10:00'],
  ['10:00', '11:00'],
  ['13:30', '14:30'],
  ['14:30', '15:30'],
  ['15:30', '16:30']
]

/** Start and end of every place that is still free on a device. Nothing is booked for Sundays. */
export function freePlaces(world: World, hospital: string, device: Device, day: string, now: Date) {
  const date = new Date(`${day}T00:00`)
  if (!date.getDay()) return []
  const random = new Random(`places ${hospital} ${device.code} ${day}`)
  const taken = all(world).filter(
    one =>
      one.hospital === hospital && one.items[0].part.device === device && one.day === day && !one.isCancelled
  )
  return times.flatMap(([start, end]) => {
    const freeCount = random.whole(1, 4) - taken.filter(({ time }) => time === start).length
    const [hour, minute] = start.split(':').map(Number)
    return atHour(date, hour, minute) < now ? [] : Array.from({ length: freeCount }, () => ({ start, end }))
  })
}
