import { alert, dialogs, toast, toasts } from '@/shell/dialogs'
import { onEvent, send } from '@/shell/events'
import { logFault } from '@/shell/faults'
import type { HttpAnswer } from '@/shell/http'
import { headingIfBehind, currentTurn } from '@/shell/turn'
import { nameIfOpen, type Window } from '@/shell/windows'
import { isDevelopMode, isSave } from './actions'
import type { ResponseEnvelope } from './rows/envelope'
import { settings } from './settings'

// Reads the outcome of a request, and shows it to the user.

export type Failure = Extract<HttpAnswer, { ok: false }>

/** Failure of a request that was never sent. */
export const unsent: Failure = { ok: false, code: 0, status: 0, body: '' }

/** The reason for a refusal, in the service's words if it gives any. */
export const reasonIn = ({ ResultMsg }: ResponseEnvelope) => ResultMsg || '操作未成功，服务器没有说明原因。'

/** NaN without a code. */
export const codeOf = ({ ResultCode }: Partial<ResponseEnvelope>) => parseFloat(String(ResultCode))

/** The request was sent and not refused. A gateway that gets no answer in time sends a 504. */
const mayHaveSucceeded = (failure: Failure) =>
  failure !== unsent && failure.code !== 2 && (failure.status < 400 || failure.status >= 500)

const unreadable = '服务器的回复无法读取'

/** Requests, by page, whose unreadable answer the user knows of: a chat that keeps polling reports it once. */
const reportedUnreadable = new Set<string>()
// The user may have missed a toast while the phone was put away.
onEvent('resume', () => reportedUnreadable.clear())
const requestKey = (url: string) => `${currentTurn()?.tap.at} ${url}`
export const markReadable = (url: string) => void reportedUnreadable.delete(requestKey(url))

/**
 * Toasts that an answer can't be read, as when a gateway sends a web page instead. Not shown beside the page's own
 * message, which it might replace, nor over another window, whose patient it would seem to be about.
 */
export function toastUnreadable(url: string) {
  const { tap, isTapped } = currentTurn() ?? {}
  const messages = tap?.messages
  const hasOtherMessage = messages && (!isTapped || toasts.length || dialogs.length)
  const key = requestKey(url)
  if (hasOtherMessage || headingIfBehind() !== undefined || (!isTapped && reportedUnreadable.has(key))) return
  setTimeout(() => {
    if (tap?.messages !== messages) return
    toast(unreadable)
    reportedUnreadable.add(key)
  })
}

/** Alerts that a save wasn't sent, because the record that is loaded before it couldn't be read. */
export const showSaveNotSent = () => void alert({ title: '错误提示', text: `${unreadable}，没有保存` })

/** After a save that may have succeeded, although its answer is lost or unreadable. */
export function showOutcomeUnknown(
  reason = unreadable,
  text = `${reason}，不能确定是否成功。请先核对，再决定是否重试。`
) {
  void alert({ title: '错误提示', text })
  const window = nameIfOpen(currentTurn()?.page?.host)
  // Deferred, so that listeners run after everything that still follows here.
  setTimeout(() => send('unclearSave', undefined, { window }))
}

/** Makes lists and windows load again: a save may be refused because a colleague has already decided. */
export function emitRefusedSave(host: Window | undefined) {
  const window = nameIfOpen(host)
  setTimeout(() => send('refusedSave', undefined, { window }))
}

/** Runs code that may throw on an unexpected answer. Returns false if it throws, and logs the error. */
export function attempt(url: string, run: () => void): boolean {
  try {
    run()
    return true
  } catch (fault) {
    logFault(`on an answer of ${url.split('?')[0]}`, fault)
    return false
  }
}

export function alertUnreadable(url: string, text: string) {
  const message = isDevelopMode() ? `url:${url}\n数据异常:${text}` : '数据异常'
  if (settings.isShowError) alert({ title: '错误提示', text: message })
}

const messages = ['连接错误', '请求超时', '授权错误', '数据类型错误']
export const messageOf = (failure: Failure) => messages[failure.code] ?? ''

export function showFailure(url: string, failure: Failure, title: string, unknownOutcomeText?: string) {
  const message = messageOf(failure)
  if (isSave(url) && mayHaveSucceeded(failure)) return showOutcomeUnknown(message, unknownOutcomeText)
  if (isDevelopMode()) alert({ title, text: `url:${url}\n${message}` })
  else if (message) toast(message)
}

/**
 * Many pages show a successful save only by closing. A user in another window, as after 返回 on a slow connection,
 * doesn't see that and gets this toast, unless the page shows a message itself or goes on with its next save.
 */
export function toastSubmitted(text = '已提交'): void {
  const [tap, about] = [currentTurn()?.tap, headingIfBehind()]
  if (!tap || about === undefined) return
  const { messages } = tap
  setTimeout(() => tap.messages > messages || tap.saves || toast(text, 2000, 'middle', about))
}
