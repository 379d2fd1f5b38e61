import { dateToStr, getCurrentDate, strToDate } from '@/script/dates'
import { askInSheet } from '@/shell/dialogs'
import { takeTestAnswer } from '@/shell/testAnswers'
import TimeSheet from './TimeSheet.vue'

interface PickerOptions {
  title?: string
  /** Where the wheels start; absent: now. */
  preset?: string
}

/** Asks for a day as "yyyy-MM-dd"; undefined when cancelled. A time of day in `preset` is ignored. */
export const askDate = ({ title, preset = '' }: PickerOptions = {}) =>
  askInWheels({ kind: 'date', title, preset: dateToStr(strToDate(preset), 'yyyy-MM-dd') || getCurrentDate() })

/** Asks for a time of day as "HH:mm"; undefined when cancelled. */
export const askTimeOfDay = ({ title, preset }: PickerOptions = {}) =>
  askInWheels({ kind: 'time', title, preset: preset || dateToStr(new Date(), 'hh:mm') })

async function askInWheels(props: { kind: 'date' | 'time'; title?: string; preset: string }) {
  const answerFromTest = takeTestAnswer<string>(props.kind)
  return answerFromTest ? answerFromTest.value : askInSheet(TimeSheet, props)
}
