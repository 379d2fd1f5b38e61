import { dateToStr } from '@/script/dates'
import { asText, type Loose } from '@/script/loose'
import type { ListedPatient } from '@/script/rows/patientLists'
import { instant } from '@/script/serverDates'

/** These three are '' without their value. */
export const bedText = (bed: Loose) => asText(bed) && `${bed}床`
export const daysText = (days: Loose) => asText(days) && `${asText(days).replace('天', '')}天`
export const inBrackets = (text: Loose) => asText(text) && `(${text})`

export const admissionText = (RuYuanRQ: Loose) => `${asText(RuYuanRQ).slice(0, 10).replaceAll('/', '-')}入院`

/** A service date in the form in which a record shows the admission. */
export const admissionTime = (admitted: Loose) => dateToStr(instant(asText(admitted)), 'yyyy/MM/dd hh:mm')

/** The rows whose name, bed or record number begins with the text. */
export const beginningWith = <Row extends ListedPatient>(rows: Row[] | undefined, text: string) =>
  rows?.filter(row => [row.BingRenXM, row.ChuangHao, row.BingAnHao].some(one => asText(one).startsWith(text)))
