import { alertClosedUnsaved } from '@/shell/pendingInputs'
import { alert } from '@/shell/dialogs'
import { request, type HttpAnswer } from '@/shell/http'
import { parseJson } from '@/shell/json'
import type { Page } from '@/shell/page'
import { system } from '@/shell/system'
import { keepTurn, resumeTurnInFront, resumeTurn, turnOf } from '@/shell/turn'
import { isOpen } from '@/shell/windows'
import { isRead, isSave } from './actions'
import { echo, masked } from './echo'
import { seal, sealedText } from './envelope'
import { readJson } from './json'
import {
  attempt,
  codeOf,
  reasonIn,
  alertUnreadable,
  showFailure,
  emitRefusedSave,
  showOutcomeUnknown,
  toastSubmitted,
  unsent,
  type Failure
} from './outcome'
import type { ResponseEnvelope } from './rows/envelope'
import { session, signedInUser } from './session'
import { openSignIn } from './signInWindows'

/** What sends a request: a page, or the app itself. */
export type Caller = Pick<Page, 'closed' | 'showProgress' | 'hideProgress'> &
  Partial<Pick<Page, 'host' | 'heading' | 'holdForSave'>>

/**
 * What a request does with the window's loading indicator. 'modal': shows it and blocks taps until the answer comes;
 * 'free': shows it but lets taps through, so that the user can choose something else meanwhile; 'none': leaves it
 * alone; 'ends', the default: only hides it with the answer.
 */
export type ProgressMode = 'modal' | 'free' | 'none' | 'ends'

/** `ProgressMode` as `ajaxPost` takes it. All but undefined, "false" and "free" mean 'modal', even boolean false. */
export type AjaxPostProgress = boolean | 'true' | 'false' | 'free'
export function progressOf(isProgress?: AjaxPostProgress): ProgressMode {
  if (isProgress === undefined) return 'ends'
  if (isProgress === 'false') return 'none'
  return isProgress === 'free' ? 'free' : 'modal'
}

export interface RequestOptions {
  progress?: ProgressMode
  /** Message to show instead of the usual one when it is unknown whether a save succeeded. */
  unknownOutcomeText?: string
  /** Shows no failures. For background requests: a message would seem to be about something else. */
  isSilent?: boolean
  /** A step in a form. If the form closes first, the answer is dropped and the user told that nothing was saved. */
  isFormStep?: boolean
  /** For a large response that nothing waits for: on a slow connection all other requests go first. */
  priority?: 'low'
}

export interface Handlers<T = any> extends RequestOptions {
  success?: (content: T, ResultCode: number) => void
  error?: (answer?: ResponseEnvelope) => void
  /** Called last, even if neither `success` nor `error` was, but not if the answer is dropped. */
  finished?: () => void
}

/**
 * Posts to an action of the service and calls the handlers with the answer. A save's handlers run even when its page
 * has closed, but a read's answer is dropped then. If a tap led to the read, its answer waits until the page's window
 * is in front.
 */
export async function sendRequest(caller: Caller, url: string, paramObj: unknown, handlers: Handlers) {
  const token = session('Token')
  const handleRejectedToken = (failure: Failure) =>
    openSignInIfRejected(caller, failure, token, outlivesPage(url, handlers)) ||
    // The user has signed in or out since the request: a read with the old token needs no message.
    (rejectsToken(failure) && isRead(url))
  await sendSealed(caller, url, sealedText(paramObj), 100, handlers, '错误提示2', handleRejectedToken)
}

/**
 * For certificates: with a timeout of 30 seconds, and always for the user's own hospital. Shows a rejected token as an
 * error.
 */
export const sendForCertificate = (caller: Caller, url: string, paramObj: unknown, handlers: Handlers) =>
  sendSealed(caller, url, JSON.stringify(seal(paramObj)), 30, handlers, '错误提示')

async function sendSealed(
  caller: Caller,
  url: string,
  sealed: string | Promise<string>,
  timeout: number,
  handlers: Handlers,
  title: string,
  handleRejectedToken = (_: Failure) => false
) {
  const turn = turnOf(caller)
  const endSave = isSave(url) ? beginSave(caller) : undefined
  const answer = await exchange(caller, url, sealed, timeout, handlers)
  if (!endSave) await (answer.ok && isRead(url) ? resumeTurnInFront : resumeTurn)(turn)
  else if (!(await endSave())) return
  if (caller.closed && !outlivesPage(url, handlers)) {
    if (handlers.isFormStep) alertClosedUnsaved()
    // A failure may mean that the sign-in has expired.
    return void (answer.ok || handleRejectedToken(answer))
  }
  if (answer.ok) deliver(caller, url, answer.text, handlers)
  else {
    attempt(url, () => handlers.error?.())
    if (!handleRejectedToken(answer) && !handlers.isSilent)
      showFailure(url, answer, title, handlers.unknownOutcomeText)
  }
  handlers.finished?.()
}

/**
 * Marks a save as running, so that the app asks before the user leaves its window. Call the returned function when
 * the answer comes. If it resolves to false, drop the answer: the page has closed, and its user is signed out.
 */
export function beginSave(caller: Caller): () => Promise<boolean> {
  const tap = turnOf(caller)?.tap
  const resumePageTurn = keepTurn(caller)
  const user = signedInUser()
  const release = caller.holdForSave?.()
  if (tap) tap.saves++
  return async () => {
    release?.()
    if (tap) tap.saves--
    await resumePageTurn()
    return !caller.closed || user === signedInUser()
  }
}

const rejectsToken = ({ body }: Failure) => body.includes('Valify Token Error')

/**
 * Opens the sign-in if the token was rejected. Returns false if it wasn't, or if somebody has signed in or out since.
 * When a save's page has closed, what was typed is gone, and an alert says that it wasn't saved.
 */
export function openSignInIfRejected(
  caller: Caller,
  failure: Failure,
  token: string,
  isWholeSave: boolean
): boolean {
  if (!rejectsToken(failure) || token !== session('Token')) return false
  // The guide leads to the sign-in anyway. If a sign-in covered the guide, the next start would show both again.
  if (!isOpen('Guide')) openSignIn()
  if (caller.closed && isWholeSave) alertClosedUnsaved()
  return true
}

/** A save must be followed to its end even when its page has closed. A read can be dropped then. */
const outlivesPage = (url: string, { isFormStep }: Handlers) => isSave(url) && !isFormStep

const headers = { 'Content-Type': 'application/json;', Accept: 'N/A' }

async function exchange(
  caller: Caller,
  url: string,
  sealed: string | Promise<string>,
  timeout: number,
  { progress = 'ends', priority }: RequestOptions
): Promise<HttpAnswer> {
  const isShown = progress === 'modal' || progress === 'free'
  const isFree = progress === 'free'
  const indicator = isShown ? caller.showProgress({ modal: !isFree, mayLeave: isRead(url) }) : undefined
  const answer = await Promise.resolve(sealed).then(
    async body => {
      echo(url, () => `params:${masked(body)}`)
      const isOffline = !system.online
      const answer = await request({ method: 'POST', url, headers, body, timeout, priority })
      return isOffline && !answer.ok && !answer.code && !answer.status ? unsent : answer
    },
    // The field cipher is loaded on demand, which fails without a connection.
    () => unsent
  )
  echo(url, () => answerEcho(url, answer))
  // A save may show its own indicator by now, which has to stay.
  if (progress !== 'none') caller.hideProgress(isFree ? indicator : undefined)
  return answer
}

export function answerEcho(url: string, answer: HttpAnswer): string {
  const [text, failure] = answer.ok ? [answer.text, ''] : ['', JSON.stringify(answer)]
  return `返回参数：url:${url}--ret:${masked(text)}---err:${masked(failure)}`
}

function deliver(caller: Caller, url: string, text: string, handlers: Handlers) {
  if (isSave(url)) {
    const code = codeOf(readJson(text) ?? {})
    if (Number.isNaN(code)) return showOutcomeUnknown(undefined, handlers.unknownOutcomeText)
    if (code < 0) emitRefusedSave(caller.host)
    else if (!handlers.isFormStep) toastSubmitted()
  }
  if (text && !attempt(url, () => callHandlers(text, handlers))) alertUnreadable(url, text)
}

function callHandlers(text: string, { success, error, isSilent }: Handlers) {
  const answer: ResponseEnvelope = parseJson(text)
  const code = codeOf(answer)
  if (code >= 0) {
    success?.(answer.RespContent ?? [], code)
  } else if (code < 0) {
    if (!isSilent) alert({ title: '错误提示', text: reasonIn(answer) })
    error?.(answer)
  }
}
