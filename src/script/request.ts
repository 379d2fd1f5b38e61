import { tellLeft } from '@/shell/arrivals'
import { alert } from '@/shell/dialogs'
import { request, type HttpAnswer } from '@/shell/http'
import { parseJson } from '@/shell/json'
import type { Page } from '@/shell/page'
import { system } from '@/shell/system'
import { keepTurn, takeRead, takeTurn, turnOf } from '@/shell/turn'
import { isOpen } from '@/shell/windows'
import { isRead, isSave } from './actions'
import { echo, masked } from './echo'
import { seal, sealedText } from './envelope'
import { readJson } from './json'
import {
  attempt,
  codeOf,
  reasonIn,
  showUnreadable,
  tellFailure,
  tellRefused,
  tellUnknown,
  tellUnseen,
  unsent,
  type Failure
} from './outcome'
import type { ResponseEnvelope } from './rows/envelope'
import { session, whoIsIn } from './session'
import { openSignIn } from './signInWindows'

/** Who asks: a page, or the app itself. */
export type Caller = Pick<Page, 'closed' | 'showProgress' | 'hideProgress'> &
  Partial<Pick<Page, 'host' | 'heading' | 'holdForSave'>>

/**
 * What a request does with the window's waiting sign. 'modal': shows it and keeps taps away until the answer comes;
 * 'free': lets them through, since the next one may overtake what is read; 'none': leaves it alone; 'ends', which is the
 * default: only takes it away with the answer.
 */
export type Progress = 'modal' | 'free' | 'none' | 'ends'

/** The same as others ask for it: nothing, the text "false", "free", or anything else, also the boolean false. */
export type PromisedProgress = boolean | 'true' | 'false' | 'free'
export function progressOf(isProgress?: PromisedProgress): Progress {
  if (isProgress === undefined) return 'ends'
  if (isProgress === 'false') return 'none'
  return isProgress === 'free' ? 'free' : 'modal'
}

export interface RequestOptions {
  progress?: Progress
  /** Told in place of the general words when nobody can know whether a save has counted. */
  unclear?: string
  /** The app asks by itself: a failure would be taken for one of what the user does. */
  byItself?: boolean
  /** A step within a form: once that is closed nobody wants what it has made, and whoever left hears so. */
  isStep?: boolean
  /** Long, and awaited by nobody yet: on a thin line all else goes first. */
  priority?: 'low'
}

export interface Handlers<T = any> extends RequestOptions {
  success?: (content: T, ResultCode: number) => void
  error?: (answer?: ResponseEnvelope) => void
  /** Follows every outcome, also the silent ones. */
  finished?: () => void
}

/**
 * Posts to an action of the service and hands on the answer. A save is followed to its end wherever the user is by
 * then; what was read for a closed page is dropped, and what a tap has asked for waits until its window is in front.
 */
export async function sendRequest(caller: Caller, url: string, paramObj: unknown, handlers: Handlers) {
  const token = session('Token')
  const isDealtWith = (failure: Failure) =>
    leadsToSignIn(caller, failure, token, lasts(url, handlers)) ||
    // What was read in the name of an earlier sign-in is of no use to the new one.
    (rejectsToken(failure) && isRead(url))
  await ask(caller, url, sealedText(paramObj), 100, handlers, '错误提示2', isDealtWith)
}

/** For certificates: 30 seconds, always the user's own hospital, and a rejected token is an error like others. */
export const sendForCertificate = (caller: Caller, url: string, paramObj: unknown, handlers: Handlers) =>
  ask(caller, url, JSON.stringify(seal(paramObj)), 30, handlers, '错误提示')

async function ask(
  caller: Caller,
  url: string,
  sealed: string | Promise<string>,
  timeout: number,
  handlers: Handlers,
  title: string,
  isDealtWith = (_: Failure) => false
) {
  const turn = turnOf(caller)
  const endSave = isSave(url) ? followSave(caller) : undefined
  const answer = await exchange(caller, url, sealed, timeout, handlers)
  if (!endSave) await (answer.ok && isRead(url) ? takeRead : takeTurn)(turn)
  else if (!(await endSave())) return
  if (caller.closed && !lasts(url, handlers)) {
    if (handlers.isStep) tellLeft()
    // The sign-in may have run out.
    return void (answer.ok || isDealtWith(answer))
  }
  if (answer.ok) deliver(caller, url, answer.text, handlers)
  else {
    attempt(url, () => handlers.error?.())
    if (!isDealtWith(answer) && !handlers.byItself) tellFailure(url, answer, title, handlers.unclear)
  }
  handlers.finished?.()
}

/**
 * Until the returned function is called, with the answer, the caller's window isn't left unasked. False when the
 * answer concerns nobody any more: its page is gone, and somebody else has signed in.
 */
export function followSave(caller: Caller): () => Promise<boolean> {
  const tap = turnOf(caller)?.tap
  const goOn = keepTurn(caller)
  const user = whoIsIn()
  const release = caller.holdForSave?.()
  if (tap) tap.saves++
  return async () => {
    release?.()
    if (tap) tap.saves--
    await goOn()
    return !caller.closed || user === whoIsIn()
  }
}

const rejectsToken = ({ body }: Failure) => body.includes('Valify Token Error')

/**
 * Opens the sign-in when the request's token was rejected, unless somebody has signed in or out since. Whoever has left
 * a save doesn't find there again what was typed, and hears so.
 */
export function leadsToSignIn(caller: Caller, failure: Failure, token: string, isLasting: boolean): boolean {
  if (!rejectsToken(failure) || token !== session('Token')) return false
  // The guide leads there itself. Covered, it would come again at the next start, and with it another sign-in.
  if (!isOpen('Guide')) openSignIn()
  if (caller.closed && isLasting) tellLeft()
  return true
}

/** It counts whatever becomes of its page. What a closed page wanted to read is missed by nobody. */
const lasts = (url: string, { isStep }: Handlers) => isSave(url) && !isStep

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
  const sign = isShown ? caller.showProgress({ modal: !isFree, mayLeave: isRead(url) }) : undefined
  const answer = await Promise.resolve(sealed).then(
    async body => {
      echo(url, () => `params:${masked(body)}`)
      const isOffline = !system.online
      const answer = await request({ method: 'POST', url, headers, body, timeout, priority })
      return isOffline && !answer.ok && !answer.code && !answer.status ? unsent : answer
    },
    // The field cipher is fetched when it is needed, which takes a connection too.
    () => unsent
  )
  echo(url, () => answerEcho(url, answer))
  // By now a save may run that keeps taps away.
  if (progress !== 'none') caller.hideProgress(isFree ? sign : undefined)
  return answer
}

export function answerEcho(url: string, answer: HttpAnswer): string {
  const [text, failure] = answer.ok ? [answer.text, ''] : ['', JSON.stringify(answer)]
  return `返回参数：url:${url}--ret:${masked(text)}---err:${masked(failure)}`
}

function deliver(caller: Caller, url: string, text: string, handlers: Handlers) {
  if (isSave(url)) {
    const code = codeOf(readJson(text) ?? {})
    if (Number.isNaN(code)) return tellUnknown(undefined, handlers.unclear)
    if (code < 0) tellRefused(caller.host)
    else if (!handlers.isStep) tellUnseen()
  }
  if (text && !attempt(url, () => read(text, handlers))) showUnreadable(url, text)
}

function read(text: string, { success, error, byItself }: Handlers) {
  const answer: ResponseEnvelope = parseJson(text)
  const code = codeOf(answer)
  if (code >= 0) {
    success?.(answer.RespContent ?? [], code)
  } else if (code < 0) {
    if (!byItself) alert({ title: '错误提示', text: reasonIn(answer) })
    error?.(answer)
  }
}
