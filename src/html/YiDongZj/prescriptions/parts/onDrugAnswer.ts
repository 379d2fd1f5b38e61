import { passes } from '@/kit/form/passes'
import type { Page } from '@/shell/page'
import { inPlainNumbers, keypadRules, type DrugAnswer } from './drugChoice'

/** Takes what pickers and the keypad answer. A text that is no number is refused. */
export const onDrugAnswer = (page: Page, take: (answer: DrugAnswer) => void) =>
  page.on('M_YaoPingMess', answer => passes(keypadRules(answer)) && take(inPlainNumbers(answer)))
