import { alert, dialogs, toast, toasts } from '@/shell/dialogs'
import { onEvent, send } from '@/shell/events'
import { logFault } from '@/shell/faults'
import type { HttpAnswer } from '@/shell/http'
import { aboutWhat, currentTurn } from '@/shell/turn'
import { nameIfOpen, type Window } from '@/shell/windows'
import { isDevelopMode, isSave } from './actions'
import type { ResponseEnvelope } from './rows/envelope'
import { settings } from './settings'

// What an answer says, and what the user is told of it.

export type Failure = Extract<HttpAnswer, { ok: false }>

/** Nothing has gone out. */
export const unsent: Failure = { ok: false, code: 0, status: 0, body: '' }

/** Why the service refuses, in its own words if it has any. */
export const reasonIn = ({ ResultMsg }: ResponseEnvelope) => ResultMsg || '操作未成功，服务器没有说明原因。'

/** NaN when there is none. */
export const codeOf = ({ ResultCode }: Partial<ResponseEnvelope>) => parseFloat(String(ResultCode))

/** The request had gone out, and nobody has refused it. A gateway that waits in vain answers with a 504. */
const mayHaveCounted = (failure: Failure) =>
  failure !== unsent && failure.code !== 2 && (failure.status < 400 || failure.status >= 500)

const unreadable = '服务器的回复无法读取'

/** What pages have said of what they ask: a chat that goes on asking says it once, until it can be read again. */
const told = new Set<string>()
// It may have been said while the phone was put away, to nobody.
onEvent('resume', () => told.clear())
const ofPage = (url: string) => `${currentTurn()?.tap.at} ${url}`
export const noteReadable = (url: string) => void told.delete(ofPage(url))

/**
 * After something was read: a gateway may have answered with a page of its own. Whoever asked may say more, and
 * "审批成功" stays where the list behind it can't be read. Over another patient's record it would seem to be about that.
 */
export function tellUnreadable(url: string) {
  const { tap, isTapped } = currentTurn() ?? {}
  const messages = tap?.messages
  const isToldMore = messages && (!isTapped || toasts.length || dialogs.length)
  const asked = ofPage(url)
  if (isToldMore || aboutWhat() !== undefined || (!isTapped && told.has(asked))) return
  setTimeout(() => {
    if (tap?.messages !== messages) return
    toast(unreadable)
    told.add(asked)
  })
}

/** After what a save begins with: nothing has gone out. */
export const tellUnread = () => void alert({ title: '错误提示', text: `${unreadable}，没有保存` })

/** After a save nobody can know whether it counted. */
export function tellUnknown(
  reason = unreadable,
  text = `${reason}，不能确定是否成功。请先核对，再决定是否重试。`
) {
  void alert({ title: '错误提示', text })
  const window = nameIfOpen(currentTurn()?.page?.host)
  // Whoever hears it acts for itself: first comes all that follows here.
  setTimeout(() => send('unclearSave', undefined, { window }))
}

/** Whoever is refused may have decided on what a colleague has decided since: lists and windows then ask again. */
export function tellRefused(host: Window | undefined) {
  const window = nameIfOpen(host)
  setTimeout(() => send('refusedSave', undefined, { window }))
}

/** Runs what may fail on an answer. The fault ends here. */
export function attempt(url: string, run: () => void): boolean {
  try {
    run()
    return true
  } catch (fault) {
    logFault(`on an answer of ${url.split('?')[0]}`, fault)
    return false
  }
}

export function showUnreadable(url: string, text: string) {
  const message = isDevelopMode() ? `url:${url}\n数据异常:${text}` : '数据异常'
  if (settings.isShowError) alert({ title: '错误提示', text: message })
}

const messages = ['连接错误', '请求超时', '授权错误', '数据类型错误']
export const messageOf = (failure: Failure) => messages[failure.code] ?? ''

export function tellFailure(url: string, failure: Failure, title: string, unclear?: string) {
  const message = messageOf(failure)
  if (isSave(url) && mayHaveCounted(failure)) return tellUnknown(message, unclear)
  if (isDevelopMode()) alert({ title, text: `url:${url}\n${message}` })
  else if (message) toast(message)
}

/**
 * Many a page only closes when its save has counted. Whoever is elsewhere by then, as after 返回 on a slow line, doesn't
 * see that: "已提交" tells it, unless the page says something itself or goes on with its next step.
 */
export function tellUnseen(text = '已提交'): void {
  const [tap, about] = [currentTurn()?.tap, aboutWhat()]
  if (!tap || about === undefined) return
  const { messages } = tap
  setTimeout(() => tap.messages > messages || tap.saves || toast(text, 2000, 'middle', about))
}
