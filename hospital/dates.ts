/** A time as the service writes it. */
export const serverDate = (date: Date) => `/Date(${date.getTime()}+0800)/`

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** "yyyy-MM-dd" */
export const dayText = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`

/** "yyyy-MM-dd HH:mm:ss" */
export const timeText = (date: Date) =>
  `${dayText(date)} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}:${twoDigits(date.getSeconds())}`

/** "yyyy-MM-dd HH:mm" */
export const minuteText = (date: Date) => timeText(date).slice(0, 16)

/** Keeps the time of day, unless `days` has a fraction: 0.5 adds 12 hours. */
export function addDays(date: Date, days: number) {
  const shiftedDate = new Date(date)
  shiftedDate.setDate(shiftedDate.getDate() + Math.trunc(days))
  return new Date(shiftedDate.getTime() + (days % 1) * 86_400_000)
}

/** The same day at another time. */
export function atHour(date: Date, hour: number, minute = 0) {
  const changedDate = new Date(date)
  changedDate.setHours(hour, minute, 0, 0)
  return changedDate
}
