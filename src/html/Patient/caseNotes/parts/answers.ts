import type { EventPayloads } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'

// Editors of two patients may be open, one above the other, so each answer names its editor.

type AnswerEventName = 'SelectBingLiLX' | 'AppendBingLiNR'

/** Listens for answers to this editor. Returns the parameter `editor` for the page that answers. */
export function useEditorAnswer<Name extends AnswerEventName>(
  eventName: Name,
  onAnswer: (answer: EventPayloads[Name]) => void
): string {
  const page = usePage()
  page.on(eventName, answer => answer.editor === page.windowName && onAnswer(answer))
  return page.windowName
}

export function answerEditor<Name extends AnswerEventName>(
  page: Page<{ editor?: string }>,
  eventName: Name,
  answer: Omit<EventPayloads[Name], 'editor'>
): void {
  page.send(eventName, { ...answer, editor: page.pageParam.editor } as EventPayloads[Name])
  page.closeWindow()
}
