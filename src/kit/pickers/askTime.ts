import { dateToStr, getCurrentDate, strToDate } from '@/script/dates'
import { ask } from '@/shell/dialogs'
import { takeAnswer } from '@/shell/testAnswers'
import TimeSheet from './TimeSheet.vue'

interface Question {
  title?: string
  /** Where the wheels start; without one at this moment. */
  preset?: string
}

/** A day as "yyyy-MM-dd"; undefined when cancelled. The preset may have a time of day, which the wheels don't. */
export const pickDate = ({ title, preset = '' }: Question = {}) =>
  choose({ kind: 'date', title, preset: dateToStr(strToDate(preset), 'yyyy-MM-dd') || getCurrentDate() })

/** A time of day as "HH:mm"; undefined when cancelled. */
export const pickTime = ({ title, preset }: Question = {}) =>
  choose({ kind: 'time', title, preset: preset || dateToStr(new Date(), 'hh:mm') })

async function choose(props: { kind: 'date' | 'time'; title?: string; preset: string }) {
  const given = takeAnswer<string>(props.kind)
  return given ? given.value : ask(TimeSheet, props)
}
