import { showSaveNotSent } from '@/script/outcome'
import { isAppCovered } from '@/script/signInWindows'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import type { Page } from '@/shell/page'
import { currentContext, setContext, contextOf } from '@/shell/tapContext'

/**
 * Reads a record before a save, because a colleague may have changed it since; undefined after a failure, which the
 * user has been told of.
 */
export async function loadBeforeSave<Answer>(
  page: Page,
  loadRecord: () => Promise<Answer | undefined>
): Promise<Answer | undefined> {
  const tap = contextOf(page)?.tap
  const previousMessageCount = tap?.messageCount
  const context = currentContext()
  // Doesn't wait until this window is in front again: meanwhile a colleague might write what the save would undo.
  if (context) setContext({ ...context, isUserWaiting: false })
  const answer = await trackSaveWhileOpen(page, loadRecord())
  if (context) setContext({ ...context, ...currentContext(), isUserWaiting: context.isUserWaiting })
  // An answer that can't be read has shown no message yet.
  if (answer === undefined && tap?.messageCount === previousMessageCount && !isAppCovered()) showSaveNotSent()
  return answer
}
