import type { Page } from '@/shell/page'

/** Sends a picker's answer to the editor below it, and closes the picker. */
export function answerEditor(page: Page, name: string, mess: unknown, event = 'M_YaoPingMess'): void {
  page.send(event, { name, mess })
  page.closeWindow()
}
