import { alertClosedUnsaved } from '@/shell/pendingInputs'
import { alert } from '@/shell/dialogs'
import { request, requestWithRetry } from '@/shell/http'
import { parseJson } from '@/shell/json'
import { isDevelopMode } from './actions'
import { echo, MASK } from './echo'
import { readJson } from './json'
import { is } from './loose'
import {
  attempt,
  codeOf,
  messageOf,
  reasonIn,
  alertUnreadable,
  showOutcomeUnknown,
  toastSubmitted,
  type Failure
} from './outcome'
import { answerEcho, beginSave, openSignInIfRejected, type Caller } from './request'
import type { LegacyFormReply, ResponseEnvelope } from './rows/envelope'
import { session } from './session'
import { settings } from './settings'

/** Local paths of files, by form field. */
export type FileMap = Record<string, string>

export interface UploadHandlers<T = any> {
  success?: (content: T, ResultCode: number) => void
  error?: (answer: ResponseEnvelope | string, failure?: Failure) => void
}

export interface UploadKind {
  /** Leaves the signed-in user out of the address. */
  isAnonymous?: boolean
  /** As in `RequestOptions`. */
  isFormStep?: boolean
}

/** Uploads files to an action; the sign-in values and the extras are segments of the address. */
export async function sendFiles(
  caller: Caller,
  url: string,
  extras: unknown,
  files: FileMap,
  handlers: UploadHandlers,
  { isAnonymous, isFormStep }: UploadKind = {}
) {
  const address = (token: unknown) =>
    [session('CS_HospitalID'), ...(isAnonymous ? [] : [token, session('CS_LoginType'), session('OpenID')])]
      .concat(Array.isArray(extras) ? extras : [])
      .reduce<string>((path, segment) => `${path}/${encodeURIComponent(String(segment))}`, url)
  const maskedAddress = address(MASK)

  echo(url, () => `url:${maskedAddress}`)
  const token = session('Token')
  const endSave = beginSave(caller)
  // An anonymous upload only stores a file, so sending it twice does no harm.
  const ask = isAnonymous ? requestWithRetry : request
  const answer = await ask({ method: 'POST', url: address(token), files, timeout: 100 })
  echo(url, () => answerEcho(maskedAddress, answer))
  caller.hideProgress()
  if (!(await endSave())) return
  const { success, error } = handlers
  if (!answer.ok) {
    if (!openSignInIfRejected(caller, answer, token, !isFormStep)) alertFailure(maskedAddress, answer)
    return error?.(answer.body, answer)
  }

  const reply = readJson<ResponseEnvelope>(answer.text)
  const code = codeOf(reply ?? {})
  if (!reply || Number.isNaN(code)) {
    showOutcomeUnknown()
    return error?.(answer.text)
  }
  if (code < 0) {
    if (settings.isShowError) alert({ title: '错误提示', text: reasonIn(reply) })
    return error?.(reply)
  }
  if (caller.closed && isFormStep) alertClosedUnsaved()
  else toastSubmitted('已上传')
  if (attempt(url, () => success?.(reply.RespContent ?? null, code))) return
  alertUnreadable(maskedAddress, answer.text)
  error?.(answer.text)
}

function alertFailure(url: string, failure: Failure) {
  const text = messageOf(failure)
  alert({ title: '错误提示', text: isDevelopMode() ? `url:${url}\n${text}` : text })
}

/** Sends a picture of an identity card to the recognition service, which answers in GB2312. */
export async function sendCard(
  caller: Caller,
  url: string,
  files: FileMap,
  { success, error }: UploadHandlers
) {
  const answer = await request({ method: 'POST', url, files, timeout: 30, encoding: 'gb2312' })
  caller.hideProgress()
  if (caller.closed) return
  if (!answer.ok) {
    alertFailure(url, answer)
    return error?.(answer.body, answer)
  }
  if (!attempt(url, () => success?.(parseJson(answer.text), 0))) error?.(answer.text)
}

export interface FormOptions {
  method?: 'get' | 'post'
  url?: string
  values?: Record<string, string>
}

/** Sends form fields to the second service. Shows no failures except the service's own message. */
export async function sendForm(
  caller: Caller,
  { method, url = '', values = {} }: FormOptions,
  handle?: (reply: LegacyFormReply) => void,
  showProgress = false
) {
  if (showProgress) caller.showProgress()
  const target = method === 'get' ? { url: `${url}?${new URLSearchParams(values)}` } : { url, form: values }
  const answer = await request({ ...target, timeout: 30 })
  if (showProgress) caller.hideProgress()
  if (caller.closed || !answer.ok || !answer.text) return
  attempt(url, () => {
    const reply: LegacyFormReply = parseJson(answer.text)
    if (is(reply.Code, 0)) handle?.(reply)
    if (is(reply.Code, -1)) alert({ title: '错误提示', text: String(reply.Data) })
  })
}
