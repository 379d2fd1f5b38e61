import { dateToStr } from '@/script/dates'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { parseServerDate } from '@/script/serverDates'

/** The next three return '' for an empty value. */
export const bedText = (bed: ServiceValue) => asText(bed).replace(/^[^床]+$/, '$&床')
export const wardText = (ward: ServiceValue) => asText(ward).replace(/[^区]$/, '$&区')
export const dayCountText = (days: ServiceValue) => asText(days).replace(/^[^天]+$/, '$&天')
export const inBrackets = (text: ServiceValue) => asText(text) && `(${text})`

/** The day of a time: "yyyy-MM-dd" for "yyyy/MM/dd ...", "yyyy-M-d" for "yyyy/M/d ...". */
export const dashedDate = (time: ServiceValue) =>
  asText(time).slice(0, 10).replace(/ .*/, '').replaceAll('/', '-')
export const admissionText = (RuYuanRQ: ServiceValue) => `${dashedDate(RuYuanRQ)}入院`

/** A service date in the form in which a record shows the admission. */
export const admissionTimeText = (admissionDate: ServiceValue) =>
  dateToStr(parseServerDate(asText(admissionDate)), 'yyyy/MM/dd hh:mm')
