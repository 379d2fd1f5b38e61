import type { EventName } from '@/shell/events'
import type { Page } from '@/shell/page'
import type { PrescriptionChange } from './changes'
import type { DrugAnswer } from './drugChoice'

/** Sends a picker's answer to the editor below it, and closes the picker. */
export function answerEditor<Name extends DrugAnswer['name']>(
  page: Page,
  name: Name,
  mess: Extract<DrugAnswer, { name: Name }>['mess']
): void
export function answerEditor<Name extends PrescriptionChange['name']>(
  page: Page,
  name: Name,
  mess: Extract<PrescriptionChange, { name: Name }>['mess'],
  eventName: 'M_changeMess'
): void
export function answerEditor(
  page: Page,
  name: string,
  mess: unknown,
  eventName: EventName = 'M_YaoPingMess'
) {
  page.send(eventName, { name, mess } as DrugAnswer | PrescriptionChange)
  page.closeWindow()
}
