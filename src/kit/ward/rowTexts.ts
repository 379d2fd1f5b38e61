import { dateToStr } from '@/script/dates'
import { asText, type Loose } from '@/script/loose'
import { instant } from '@/script/serverDates'

/** The next three return '' for an empty value. */
export const bedText = (bed: Loose) => asText(bed).replace(/^[^床]+$/, '$&床')
export const wardText = (ward: Loose) => asText(ward).replace(/[^区]$/, '$&区')
export const daysText = (days: Loose) => asText(days).replace(/^[^天]+$/, '$&天')
export const inBrackets = (text: Loose) => asText(text) && `(${text})`

/** The day of a time: "yyyy-MM-dd" for "yyyy/MM/dd ...", "yyyy-M-d" for "yyyy/M/d ...". */
export const slashedDay = (time: Loose) => asText(time).slice(0, 10).replace(/ .*/, '').replaceAll('/', '-')
export const admissionText = (RuYuanRQ: Loose) => `${slashedDay(RuYuanRQ)}入院`

/** A service date in the form in which a record shows the admission. */
export const admissionTime = (admitted: Loose) => dateToStr(instant(asText(admitted)), 'yyyy/MM/dd hh:mm')
