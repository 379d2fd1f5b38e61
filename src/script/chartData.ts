const point = (name: string, value: unknown) => ({ name, y: Number(value) })

/** The two slices of a donut. */
export const ReportPieData = (name: string, value: unknown, name1: string, value1: unknown) => [
  point(name, value),
  point(name1, value1)
]
export const ReportOnePieData = (name: string, value: unknown) => [point(name, value)]

/** This year's line, then last year's. */
export const ReportLineData = <T>(value: T, value1: T) => [
  { name: '今年', data: value },
  { name: '去年', data: value1 }
]
