import { usePage, type Page } from '@/shell/page'

// The editors of two patients may be open, one above the other: an answer names the one that asked.

/** Hears the answers to this editor; gives what the asked page needs as its `editor`. */
export function useAnswer<T>(event: string, take: (answer: T) => void): string {
  const page = usePage()
  page.on<T & { editor: string }>(event, answer => answer.editor === page.window && take(answer))
  return page.window
}

export function answerEditor(page: Page<{ editor?: string }>, event: string, answer: object): void {
  page.send(event, { ...answer, editor: page.pageParam.editor })
  page.closeWindow()
}
