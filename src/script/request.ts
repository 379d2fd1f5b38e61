import { alertPageNotSaved } from '@/shell/pendingInputs'
import { alert } from '@/shell/dialogs'
import { request, type HttpAnswer } from '@/shell/http'
import { parseJson } from '@/shell/json'
import type { Page } from '@/shell/page'
import { system } from '@/shell/system'
import { captureContext, resumeInFront, resumeContext, contextOf } from '@/shell/tapContext'
import { isWindowOpen } from '@/shell/windows'
import { isReadRequest, isSaveRequest } from './actions'
import { alertForDeveloper, maskSecrets } from './alertForDeveloper'
import { createEnvelope, createRequestBody } from './envelope'
import { readJson } from './json'
import {
  runSafely,
  resultCodeOf,
  refusalReasonOf,
  alertUnreadableAnswerIfEnabled,
  showFailure,
  emitRefusedSave,
  showOutcomeUnknown,
  toastSubmittedIfBehind,
  unsentFailure,
  type HttpFailure
} from './outcome'
import type { ResponseEnvelope } from './rows/envelope'
import { session, signedInUserId } from './session'
import { openSignIn } from './signInWindows'

/** What sends a request: a page, or the app itself. */
export type CallingPage = Pick<Page, 'closed' | 'showProgress' | 'hideProgress'> &
  Partial<Pick<Page, 'hostWindow' | 'heading' | 'holdForSave'>>

/**
 * What a request does with the window's loading indicator. 'modal': shows it and blocks taps until the answer comes;
 * 'free': shows it but lets taps through, so that the user can choose something else meanwhile; 'none': leaves it
 * alone; 'ends', the default: only hides it with the answer.
 */
export type ProgressMode = 'modal' | 'free' | 'none' | 'ends'

/** `ProgressMode` as `ajaxPost` takes it. All but undefined, "false" and "free" mean 'modal', even boolean false. */
export type AjaxPostProgress = boolean | 'true' | 'false' | 'free'
export function progressModeOf(progress?: AjaxPostProgress): ProgressMode {
  if (progress === undefined) return 'ends'
  if (progress === 'false') return 'none'
  return progress === 'free' ? 'free' : 'modal'
}

export interface RequestOptions {
  progress?: ProgressMode
  /** Message to show instead of the usual one when it is unknown whether a save succeeded. */
  unknownOutcomeText?: string
  /** Shows no failures. For background requests: a message would seem to be about something else. */
  hidesErrors?: boolean
  /** A step in a form. If the form closes first, the answer is dropped and the user told that nothing was saved. */
  isFormStep?: boolean
  /** For a large response that nothing waits for: on a slow connection all other requests go first. */
  priority?: 'low'
}

export interface RequestHandlers<T = any> extends RequestOptions {
  success?: (content: T, ResultCode: number) => void
  error?: (answer?: ResponseEnvelope) => void
  /** Called last, even if neither `success` nor `error` was, but not if the answer is dropped. */
  finished?: () => void
}

interface SignedRequest {
  url: string
  signedBody: string | Promise<string>
  timeoutSeconds: number
  /** The title of messages about a failure, in developer mode. */
  alertTitle: string
  /** The sign-in opens if this token is rejected. Absent: a rejected one is a failure like any other. */
  token?: string
}

/**
 * Posts to an action of the service and calls the handlers with the answer. A save's handlers run even when its page
 * has closed, but a read's answer is dropped then. If a tap led to the read, its answer waits until the page's window
 * is in front.
 */
export async function sendRequest(
  callingPage: CallingPage,
  url: string,
  params: unknown,
  options: RequestHandlers
) {
  const [token, signedBody] = [session('Token'), createRequestBody(params)]
  const signedRequest = { url, signedBody, timeoutSeconds: 100, alertTitle: '错误提示2', token }
  await sendSignedRequest(callingPage, signedRequest, options)
}

/**
 * For certificates: with a timeout of 30 seconds, and always for the user's own hospital. Shows a rejected token as an
 * error.
 */
export function sendCertificateRequest(
  callingPage: CallingPage,
  url: string,
  params: unknown,
  options: RequestHandlers
) {
  const signedBody = JSON.stringify(createEnvelope(params))
  const signedRequest = { url, signedBody, timeoutSeconds: 30, alertTitle: '错误提示' }
  return sendSignedRequest(callingPage, signedRequest, options)
}

async function sendSignedRequest(
  callingPage: CallingPage,
  signedRequest: SignedRequest,
  options: RequestHandlers
) {
  const { url, alertTitle } = signedRequest
  const context = contextOf(callingPage)
  const endSave = isSaveRequest(url) ? beginSave(callingPage) : undefined
  const answer = await requestAnswer(callingPage, signedRequest, options)
  if (!endSave) await (answer.ok && isReadRequest(url) ? resumeInFront : resumeContext)(context)
  else if (!(await endSave())) return
  if (callingPage.closed && !outlivesPage(url, options)) {
    if (options.isFormStep) alertPageNotSaved()
    // The sign-in may have expired.
    if (!answer.ok) handleRejectedToken(callingPage, signedRequest, answer, options)
    return
  }
  if (answer.ok) deliverAnswer(callingPage, url, answer.text, options)
  else {
    runSafely(url, () => options.error?.())
    const isExplained = handleRejectedToken(callingPage, signedRequest, answer, options)
    if (!isExplained && !options.hidesErrors) showFailure(url, answer, alertTitle, options.unknownOutcomeText)
  }
  options.finished?.()
}

/**
 * Marks a save as running, so that the app asks before the user leaves its window. Call the returned function when
 * the answer comes. If it resolves to false, drop the answer: the page has closed, and its user is signed out.
 */
export function beginSave(callingPage: CallingPage): () => Promise<boolean> {
  const tap = contextOf(callingPage)?.tap
  const resumePageContext = captureContext(callingPage)
  const userId = signedInUserId()
  const releasePage = callingPage.holdForSave?.()
  if (tap) tap.pendingSaveCount++
  return async () => {
    releasePage?.()
    if (tap) tap.pendingSaveCount--
    await resumePageContext()
    return !callingPage.closed || userId === signedInUserId()
  }
}

const rejectsToken = ({ body }: HttpFailure) => body.includes('Valify Token Error')

/**
 * Opens the sign-in if the token was rejected. Returns false if it wasn't, or if somebody has signed in or out since.
 * When a save's page has closed, what was typed is gone, and an alert says that it wasn't saved.
 */
export function openSignInIfRejected(
  callingPage: CallingPage,
  failure: HttpFailure,
  token: string,
  isCompleteSave: boolean
): boolean {
  if (!rejectsToken(failure) || token !== session('Token')) return false
  // The guide leads to the sign-in anyway. If a sign-in covered the guide, the next start would show both again.
  if (!isWindowOpen('Guide')) openSignIn()
  if (callingPage.closed && isCompleteSave) alertPageNotSaved()
  return true
}

/** Opens the sign-in if it has expired. Returns true if the failure needs no message of its own. */
function handleRejectedToken(
  callingPage: CallingPage,
  { url, token }: SignedRequest,
  failure: HttpFailure,
  options: RequestHandlers
): boolean {
  if (token === undefined || !rejectsToken(failure)) return false
  const isSignInOpen = openSignInIfRejected(callingPage, failure, token, outlivesPage(url, options))
  // Otherwise the user has signed in or out since the request: a read with the old token needs no message.
  return isSignInOpen || isReadRequest(url)
}

/** A save must be followed to its end even when its page has closed. A read can be dropped then. */
const outlivesPage = (url: string, { isFormStep }: RequestHandlers) => isSaveRequest(url) && !isFormStep

const headers = { 'Content-Type': 'application/json;', Accept: 'N/A' }

async function requestAnswer(
  callingPage: CallingPage,
  { url, signedBody, timeoutSeconds }: SignedRequest,
  { progress = 'ends', priority }: RequestOptions
): Promise<HttpAnswer> {
  const showsIndicator = progress === 'modal' || progress === 'free'
  const allowsTaps = progress === 'free'
  const indicator = showsIndicator
    ? callingPage.showProgress({ modal: !allowsTaps, canGoBack: isReadRequest(url) })
    : undefined
  const answer = await Promise.resolve(signedBody).then(
    async body => {
      alertForDeveloper(url, () => `params:${maskSecrets(body)}`)
      const wasOffline = !system.online
      const response = await request({
        method: 'POST',
        url,
        headers,
        body,
        timeout: timeoutSeconds,
        priority
      })
      return wasOffline && !response.ok && !response.code && !response.status ? unsentFailure : response
    },
    // The field cipher is loaded on demand, which fails without a connection.
    () => unsentFailure
  )
  alertForDeveloper(url, () => answerDebugText(url, answer))
  // A save may show its own indicator by now, which has to stay.
  if (progress !== 'none') callingPage.hideProgress(allowsTaps ? indicator : undefined)
  return answer
}

export function answerDebugText(url: string, answer: HttpAnswer): string {
  const [text, failure] = answer.ok ? [answer.text, ''] : ['', JSON.stringify(answer)]
  return `返回参数：url:${url}--ret:${maskSecrets(text)}---err:${maskSecrets(failure)}`
}

function deliverAnswer(callingPage: CallingPage, url: string, text: string, options: RequestHandlers) {
  if (isSaveRequest(url)) {
    const code = resultCodeOf(readJson(text) ?? {})
    if (Number.isNaN(code)) return showOutcomeUnknown(undefined, options.unknownOutcomeText)
    if (code < 0) emitRefusedSave(callingPage.hostWindow)
    else if (!options.isFormStep) toastSubmittedIfBehind()
  }
  if (text && !runSafely(url, () => callHandlers(text, options))) alertUnreadableAnswerIfEnabled(url, text)
}

function callHandlers(text: string, { success, error, hidesErrors }: RequestHandlers) {
  const answer: ResponseEnvelope = parseJson(text)
  const code = resultCodeOf(answer)
  // Without a code (NaN), neither handler is called: the answer counts as unreadable.
  if (code >= 0) {
    success?.(answer.RespContent ?? [], code)
  } else if (code < 0) {
    if (!hidesErrors) alert({ title: '错误提示', text: refusalReasonOf(answer) })
    error?.(answer)
  }
}
