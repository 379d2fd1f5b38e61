import { alert, dialogs, toast, toasts } from '@/shell/dialogs'
import { onEvent, sendEvent } from '@/shell/events'
import { logFault } from '@/shell/faults'
import type { HttpAnswer } from '@/shell/http'
import { headingIfBehind, currentContext } from '@/shell/tapContext'
import { nameOfOpenWindow, type AppWindow } from '@/shell/windows'
import { isDevelopMode, isSaveRequest } from './actions'
import type { ResponseEnvelope } from './rows/envelope'
import { settings } from './settings'

// Reads the outcome of a request, and shows it to the user.

export type HttpFailure = Extract<HttpAnswer, { ok: false }>

/** Failure of a request that was never sent. */
export const unsentFailure: HttpFailure = { ok: false, code: 0, status: 0, body: '' }

/** The reason for a refusal, in the service's words if it gives any. */
export const refusalReasonOf = ({ ResultMsg }: ResponseEnvelope) =>
  ResultMsg || '操作未成功，服务器没有说明原因。'

/** NaN without a code. */
export const resultCodeOf = ({ ResultCode }: Partial<ResponseEnvelope>) => parseFloat(String(ResultCode))

/** The request was sent and not refused. A gateway that gets no answer in time sends a 504. */
const mayHaveSucceeded = (failure: HttpFailure) =>
  failure !== unsentFailure && failure.code !== 2 && (failure.status < 400 || failure.status >= 500)

const unreadableAnswerText = '服务器的回复无法读取'

/** Requests, by page, whose unreadable answer the user knows of: a chat that keeps polling reports it once. */
const reportedRequestKeys = new Set<string>()
// The user may have missed a toast while the phone was put away.
onEvent('resume', () => reportedRequestKeys.clear())
const requestKeyOf = (url: string) => `${currentContext()?.tap.sequenceNumber} ${url}`
export const markReadable = (url: string) => void reportedRequestKeys.delete(requestKeyOf(url))

/**
 * Toasts that an answer can't be read, as when a gateway sends a web page instead. Not shown beside the page's own
 * message, which it might replace.
 */
export function toastUnreadableAnswer(url: string) {
  // Over another window, it would seem to be about that one's patient.
  if (headingIfBehind() !== undefined) return
  const { tap, isUserWaiting } = currentContext() ?? {}
  const messageCount = tap?.messageCount
  const requestKey = requestKeyOf(url)
  // Whoever waits is told after every tap, but a page that loads by itself reports a fault only once.
  const isUserTold = isUserWaiting
    ? messageCount && (toasts.length || dialogs.length)
    : messageCount || reportedRequestKeys.has(requestKey)
  if (isUserTold) return
  // The page's own message may follow. A timer has no context, so this toast doesn't count as one.
  setTimeout(() => {
    if (tap?.messageCount !== messageCount) return
    toast(unreadableAnswerText)
    reportedRequestKeys.add(requestKey)
  })
}

/** Alerts that a save wasn't sent, because the record that is loaded before it couldn't be read. */
export const showSaveNotSent = () =>
  void alert({ title: '错误提示', text: `${unreadableAnswerText}，没有保存` })

/** After a save that may have succeeded, although its answer is lost or unreadable. */
export function showOutcomeUnknown(
  reason = unreadableAnswerText,
  text = `${reason}，不能确定是否成功。请先核对，再决定是否重试。`
) {
  void alert({ title: '错误提示', text })
  const windowName = nameOfOpenWindow(currentContext()?.page?.hostWindow)
  // Deferred, so that listeners run after everything that still follows here.
  setTimeout(() => sendEvent('unclearSave', undefined, { windowName }))
}

/** Makes lists and windows load again: a save may be refused because a colleague has already decided. */
export function emitRefusedSave(savingWindow: AppWindow | undefined) {
  const windowName = nameOfOpenWindow(savingWindow)
  setTimeout(() => sendEvent('refusedSave', undefined, { windowName }))
}

/** Runs code that may throw on an unexpected answer. Returns false if it throws, and logs the error. */
export function runSafely(url: string, run: () => void): boolean {
  try {
    run()
    return true
  } catch (fault) {
    logFault(`on an answer of ${url.split('?')[0]}`, fault)
    return false
  }
}

export function alertUnreadableAnswerIfEnabled(url: string, text: string) {
  const message = isDevelopMode() ? `url:${url}\n数据异常:${text}` : '数据异常'
  if (settings.isShowError) alert({ title: '错误提示', text: message })
}

const failureMessages = ['连接错误', '请求超时', '授权错误', '数据类型错误']
export const failureMessageOf = (failure: HttpFailure) => failureMessages[failure.code] ?? ''

export function showFailure(url: string, failure: HttpFailure, title: string, unknownOutcomeText?: string) {
  const message = failureMessageOf(failure)
  if (isSaveRequest(url) && mayHaveSucceeded(failure)) return showOutcomeUnknown(message, unknownOutcomeText)
  if (isDevelopMode()) alert({ title, text: `url:${url}\n${message}` })
  else if (message) toast(message)
}

/**
 * Many pages show a successful save only by closing. A user in another window, as after 返回 on a slow connection,
 * doesn't see that and gets this toast, unless the page shows a message itself or goes on with its next save.
 */
export function toastSubmittedIfBehind(text = '已提交'): void {
  const [tap, heading] = [currentContext()?.tap, headingIfBehind()]
  if (!tap || heading === undefined) return
  const { messageCount } = tap
  setTimeout(() => {
    if (tap.messageCount === messageCount && !tap.pendingSaveCount) toast(text, 2000, 'middle', heading)
  })
}
