import { passes } from '@/kit/form/passes'
import type { Page } from '@/shell/page'
import { inPlainNumbers, keypadRules, type DrugAnswer } from './drugChoice'

/** Passes on the answers of pickers and the keypad, except invalid numbers. */
export const onDrugAnswer = (page: Page, handle: (answer: DrugAnswer) => void) =>
  page.on('M_YaoPingMess', answer => passes(keypadRules(answer)) && handle(inPlainNumbers(answer)))
