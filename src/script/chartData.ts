const toPoint = (name: string, value: unknown) => ({ name, y: Number(value) })

/** The two slices of a donut. */
export const ReportPieData = (name: string, value: unknown, secondName: string, secondValue: unknown) => [
  toPoint(name, value),
  toPoint(secondName, secondValue)
]
export const ReportOnePieData = (name: string, value: unknown) => [toPoint(name, value)]

/** This year's line, then last year's. */
export const ReportLineData = <T>(thisYear: T, lastYear: T) => [
  { name: '今年', data: thisYear },
  { name: '去年', data: lastYear }
]
