import { dateToStr, getCurrentDate, strToDate } from '@/script/dates'
import { ask } from '@/shell/dialogs'
import { takeAnswer } from '@/shell/testAnswers'
import TimeSheet from './TimeSheet.vue'

interface Question {
  title?: string
  /** Where the wheels start; absent: now. */
  preset?: string
}

/** Asks for a day as "yyyy-MM-dd"; undefined when cancelled. A time of day in `preset` is ignored. */
export const pickDate = ({ title, preset = '' }: Question = {}) =>
  choose({ kind: 'date', title, preset: dateToStr(strToDate(preset), 'yyyy-MM-dd') || getCurrentDate() })

/** Asks for a time of day as "HH:mm"; undefined when cancelled. */
export const pickTime = ({ title, preset }: Question = {}) =>
  choose({ kind: 'time', title, preset: preset || dateToStr(new Date(), 'hh:mm') })

async function choose(props: { kind: 'date' | 'time'; title?: string; preset: string }) {
  const testAnswer = takeAnswer<string>(props.kind)
  return testAnswer ? testAnswer.value : ask(TimeSheet, props)
}
