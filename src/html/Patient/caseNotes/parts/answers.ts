import { usePage, type Page } from '@/shell/page'

// Editors of two patients may be open, one above the other, so each answer names its editor.

/** Listens for answers to this editor. Returns the parameter `editor` for the page that answers. */
export function useAnswer<T>(event: string, onAnswer: (answer: T) => void): string {
  const page = usePage()
  page.on<T & { editor: string }>(event, answer => answer.editor === page.window && onAnswer(answer))
  return page.window
}

export function answerEditor(page: Page<{ editor?: string }>, event: string, answer: object): void {
  page.send(event, { ...answer, editor: page.pageParam.editor })
  page.closeWindow()
}
