import { showSaveNotSent } from '@/script/outcome'
import { isAppCovered } from '@/script/signInWindows'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import type { Page } from '@/shell/page'
import { currentContext, setContext, contextOf } from '@/shell/tapContext'

/** Runs a read whose answer doesn't wait until its window is in front again; what follows the read does. */
async function readAtOnce<Answer>(read: () => Promise<Answer>): Promise<Answer> {
  const context = currentContext()
  if (!context) return read()
  setContext({ ...context, isUserWaiting: false })
  const answer = await read()
  // The answer brings a context of its own, which knows whether the page has closed.
  setContext({ ...context, ...currentContext(), isUserWaiting: context.isUserWaiting })
  return answer
}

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
  // While the answer waited, a colleague might write what the save would undo.
  const answer = await readAtOnce(() => trackSaveWhileOpen(page, loadRecord()))
  // An answer that can't be read has shown no message yet.
  if (answer === undefined && tap?.messageCount === previousMessageCount && !isAppCovered()) showSaveNotSent()
  return answer
}
