import type { Events } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'

// Editors of two patients may be open, one above the other, so each answer names its editor.

type Answer = 'SelectBingLiLX' | 'AppendBingLiNR'

/** Listens for answers to this editor. Returns the parameter `editor` for the page that answers. */
export function useAnswer<Event extends Answer>(
  event: Event,
  onAnswer: (answer: Events[Event]) => void
): string {
  const page = usePage()
  page.on(event, answer => answer.editor === page.window && onAnswer(answer))
  return page.window
}

export function answerEditor<Event extends Answer>(
  page: Page<{ editor?: string }>,
  event: Event,
  answer: Omit<Events[Event], 'editor'>
): void {
  page.send(event, { ...answer, editor: page.pageParam.editor } as Events[Event])
  page.closeWindow()
}
