import type { Page } from '@/shell/page'

/** A picker's answer to the editor below it. */
export function answerEditor(page: Page, name: string, mess: unknown, event = 'M_YaoPingMess'): void {
  page.send(event, { name, mess })
  page.closeWindow()
}
