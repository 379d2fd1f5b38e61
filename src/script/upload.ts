import { alertPageNotSaved } from '@/shell/pendingInputs'
import { alert } from '@/shell/dialogs'
import { request, requestWithRetry } from '@/shell/http'
import { parseJson } from '@/shell/json'
import { isDevelopMode } from './actions'
import { alertForDeveloper, MASK } from './alertForDeveloper'
import { readJson } from './json'
import { equals } from './serviceValue'
import {
  runSafely,
  resultCodeOf,
  failureMessageOf,
  refusalReasonOf,
  alertUnreadableAnswerIfEnabled,
  showOutcomeUnknown,
  toastSubmittedIfBehind,
  type HttpFailure
} from './outcome'
import { answerDebugText, beginSave, openSignInIfRejected, type CallingPage } from './request'
import type { LegacyFormReply, ResponseEnvelope } from './rows/envelope'
import { session } from './session'
import { settings } from './settings'

/** Local paths of files, by form field. */
export type FilePaths = Record<string, string>

export interface UploadHandlers<T = any> {
  success?: (content: T, ResultCode: number) => void
  error?: (answer: ResponseEnvelope | string, failure?: HttpFailure) => void
}

export interface SendFilesOptions {
  /** Leaves the signed-in user out of the address. */
  isAnonymous?: boolean
  /** As in `RequestOptions`. */
  isFormStep?: boolean
}

/** Uploads files to an action; the sign-in values and the extras are segments of the address. */
export async function sendFiles(
  callingPage: CallingPage,
  url: string,
  extraSegments: unknown,
  files: FilePaths,
  handlers: UploadHandlers,
  { isAnonymous, isFormStep }: SendFilesOptions = {}
) {
  const buildAddress = (token: unknown) =>
    [session('CS_HospitalID'), ...(isAnonymous ? [] : [token, session('CS_LoginType'), session('OpenID')])]
      .concat(Array.isArray(extraSegments) ? extraSegments : [])
      .reduce<string>((path, segment) => `${path}/${encodeURIComponent(String(segment))}`, url)
  const maskedAddress = buildAddress(MASK)

  alertForDeveloper(url, () => `url:${maskedAddress}`)
  const token = session('Token')
  const endSave = beginSave(callingPage)
  // An anonymous upload only stores a file, so sending it twice does no harm.
  const requestFunction = isAnonymous ? requestWithRetry : request
  const answer = await requestFunction({ method: 'POST', url: buildAddress(token), files, timeout: 100 })
  alertForDeveloper(url, () => answerDebugText(maskedAddress, answer))
  callingPage.hideProgress()
  if (!(await endSave())) return
  const { success, error } = handlers
  if (!answer.ok) {
    if (!openSignInIfRejected(callingPage, answer, token, !isFormStep)) alertFailure(maskedAddress, answer)
    return error?.(answer.body, answer)
  }

  const reply = readJson<ResponseEnvelope>(answer.text)
  const code = resultCodeOf(reply ?? {})
  if (!reply || Number.isNaN(code)) {
    showOutcomeUnknown()
    return error?.(answer.text)
  }
  if (code < 0) {
    if (settings.isShowError) alert({ title: '错误提示', text: refusalReasonOf(reply) })
    return error?.(reply)
  }
  if (callingPage.closed && isFormStep) alertPageNotSaved()
  else toastSubmittedIfBehind('已上传')
  if (runSafely(url, () => success?.(reply.RespContent ?? null, code))) return
  alertUnreadableAnswerIfEnabled(maskedAddress, answer.text)
  error?.(answer.text)
}

function alertFailure(url: string, failure: HttpFailure) {
  const text = failureMessageOf(failure)
  alert({ title: '错误提示', text: isDevelopMode() ? `url:${url}\n${text}` : text })
}

/** Sends a picture of an identity card to the recognition service, which answers in GB2312. */
export async function recogniseCard(
  callingPage: CallingPage,
  url: string,
  files: FilePaths,
  { success, error }: UploadHandlers
) {
  const answer = await request({ method: 'POST', url, files, timeout: 30, encoding: 'gb2312' })
  callingPage.hideProgress()
  if (callingPage.closed) return
  if (!answer.ok) {
    alertFailure(url, answer)
    return error?.(answer.body, answer)
  }
  if (!runSafely(url, () => success?.(parseJson(answer.text), 0))) error?.(answer.text)
}

export interface FormOptions {
  method?: 'get' | 'post'
  url?: string
  values?: Record<string, string>
}

/** Sends form fields to the second service. Shows no failures except the service's own message. */
export async function sendForm(
  callingPage: CallingPage,
  { method, url = '', values = {} }: FormOptions,
  onAnswer?: (reply: LegacyFormReply) => void,
  showProgress = false
) {
  if (showProgress) callingPage.showProgress()
  const requestTarget =
    method === 'get' ? { url: `${url}?${new URLSearchParams(values)}` } : { url, form: values }
  const answer = await request({ ...requestTarget, timeout: 30 })
  if (showProgress) callingPage.hideProgress()
  if (callingPage.closed || !answer.ok || !answer.text) return
  runSafely(url, () => {
    const reply: LegacyFormReply = parseJson(answer.text)
    if (equals(reply.Code, 0)) onAnswer?.(reply)
    if (equals(reply.Code, -1)) alert({ title: '错误提示', text: String(reply.Data) })
  })
}
