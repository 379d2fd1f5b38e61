import type { ResponseEnvelope } from '../src/script/rows/envelope'
import type { SmsCodeAnswer, SessionProfile } from '../src/script/rows/session'
import { signText } from './ciphers'
import type { Controls } from './control'
import { timeText } from './dates'

type AsyncMethods<T> = {
  [K in keyof T]: T[K] extends (...args: infer A) => infer R ? (...args: A) => Promise<Awaited<R>> : never
}

export interface TestHospital extends AsyncMethods<Controls> {
  /** Where the hospital answers, with "/" at the end. */
  address: string
  /** The browser's fetch; in Node.js the hospital answers in the same process. */
  fetch: typeof fetch
  /** Signs in with an SMS code, as the person who has this number (see accounts.ts). */
  signIn(phone: string): Promise<SignedInUser>
}

export interface SignedInUser {
  /** The response to the request for the SMS code. */
  codeAnswer: SmsCodeAnswer
  profile: SessionProfile
  /** The content of an action's answer: `ask('API_BingRenYW.svc/GetYongHuKS', {})`. Rejects with a refusal's text. */
  ask<T = any>(action: string, params?: unknown): Promise<T>
}

/** Creates a hospital for one test file alone: `const hospital = await openHospital()`. */
export async function openHospital(): Promise<TestHospital> {
  const isInBrowser = typeof window !== 'undefined'
  const origin = isInBrowser ? location.origin : 'http://127.0.0.1'
  const address = `${origin}/hospital/test-${crypto.randomUUID()}/`
  const fetchAnswer = isInBrowser ? fetch.bind(window) : await createInProcessFetch()

  async function callControl(name: string, args: unknown[]) {
    const answer = await fetchAnswer(`${address}control`, {
      method: 'POST',
      body: JSON.stringify({ name, args })
    })
    if (!answer.ok) throw new Error(await answer.text())
    return (await answer.json()).result
  }

  async function ask(
    action: string,
    params: unknown,
    credentials: Partial<SessionProfile> & { OpenID: string }
  ) {
    const body = JSON.stringify(createEnvelope(params, credentials))
    const answer = await fetchAnswer(`${address}service/${action}`, { method: 'POST', body })
    if (!answer.ok) throw new Error(await answer.text())
    const { ResultCode, ResultMsg, RespContent }: ResponseEnvelope<any> = await answer.json()
    if (ResultCode < 0) throw new Error(ResultMsg)
    return RespContent
  }

  async function signIn(OpenID: string): Promise<SignedInUser> {
    const codeAnswer = await ask('API_YongHuGL.svc/GetYanZhengMa', {}, { OpenID })
    const { HospitalID } = codeAnswer
    const code = await callControl('smsCode', [OpenID])
    const [ShouJiHao, YanZhengMa] = HospitalID === '7003' ? [OpenID, code] : [btoa(OpenID), btoa(code)]
    const profile = await ask('API_YongHuGL.svc/YongHuDL', { ShouJiHao, YanZhengMa }, { OpenID, HospitalID })
    return { codeAnswer, profile, ask: (action, params = {}) => ask(action, params, { ...profile, OpenID }) }
  }
  const localMembers = { address, fetch: fetchAnswer, signIn }
  return new Proxy(localMembers, {
    get: (target, name: string) =>
      name in target || name === 'then'
        ? target[name as keyof typeof localMembers]
        : (...args: unknown[]) => callControl(name, args)
  }) as TestHospital
}

async function createInProcessFetch(): Promise<typeof fetch> {
  const { answerRequest } = await import('./answerRequest')
  return async (input, init) => {
    const response = await answerRequest(new Request(input, init))
    if (response.type === 'error') throw new TypeError('fetch failed')
    return response
  }
}

/** A request as the app sends it. The signature covers the time and the parameters. */
export function createEnvelope(
  params: unknown,
  credentials: { HospitalID?: string; Token?: string; OpenID?: string } = {},
  time = new Date()
) {
  const { HospitalID = '', Token = '', OpenID = '' } = credentials
  const SignData = JSON.stringify(params)
  const Sign = signText(timeText(time).replace(/\D/g, '') + SignData)
  return { HospitalID, Token, OpenID, LoginType: 1, ReqsContent: params, SignData, Sign }
}
