import { passesRules } from '@/kit/form/passesRules'
import type { Page } from '@/shell/page'
import { withPlainNumber, keypadRulesOf, type DrugAnswer } from './drugChoice'

/** Passes on the answers of pickers and the keypad, except invalid numbers. */
export const onDrugAnswer = (page: Page, onAnswer: (answer: DrugAnswer) => void) =>
  page.on('M_YaoPingMess', answer => passesRules(keypadRulesOf(answer)) && onAnswer(withPlainNumber(answer)))
