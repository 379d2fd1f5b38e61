import type { RequestEnvelope } from '../src/script/rows/envelope'
import { encryptParams, openSign } from './ciphers'
import type { Hospital } from './hospital'
import { HttpFailure } from './service'

/** The sign-in values that every request carries. */
export interface SignIn {
  HospitalID: string
  Token: string
  LoginType: string
  OpenID: string
}

/** Uploads whose address names the hospital but not the user. */
export const anonymousUploads = ['UploadFuJian', 'UploadBingRenBZFJ']

/** Actions that need no sign-in. */
const openActions = [
  ...anonymousUploads,
  'SaveMoKuaiSY',
  'GetYanZhengMa',
  'YongHuDL',
  'YongHuZC',
  'GetZhuCeYYList'
]

/** How far, in ms, a signature's time may be off, because a phone signs with its local time. */
const tolerance = 15 * 60 * 60 * 1000

/** Checks a request's signature. Returns its sign-in values and the action's parameters. */
export function openEnvelope(body: Partial<RequestEnvelope>, hospital: Hospital) {
  const { HospitalID = '', Token = '', LoginType = '', OpenID = '' } = body
  const { ReqsContent, SignData = '', Sign = '' } = body
  const signIn: SignIn = { HospitalID, Token, LoginType: String(LoginType), OpenID }

  const signed = openSign(Sign)
  if (!signed || signed.slice(14) !== SignData) return reject('Sign does not belong to SignData')
  const time = timeOf(signed.slice(0, 14))
  // The real time counts too, because a test may have set only the hospital's clock.
  const isCurrent = [hospital.clock.now().getTime(), Date.now()].some(now => Math.abs(now - time) < tolerance)
  if (!isCurrent) return reject('Sign is not of now')

  const params = JSON.parse(SignData)
  const encrypted = encryptParams(params, ownerOf(signIn, hospital)?.hospital ?? HospitalID)
  const content = JSON.stringify(ReqsContent)
  if (content !== SignData && content !== JSON.stringify(encrypted))
    reject('ReqsContent is not what was signed')
  return { signIn, params }
}

function reject(reason: string): never {
  throw new HttpFailure(400, reason)
}

function timeOf(digits: string) {
  const [, year, month, ...rest] = /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/.exec(digits)?.map(Number) ?? []
  const [day, hour, minute, second] = rest
  return new Date(year, month - 1, day, hour, minute, second).getTime()
}

function ownerOf({ Token }: SignIn, { tokens, world }: Hospital) {
  const id = tokens.ownerOf(Token)
  return id ? world.person(id) : undefined
}

/** The signed-in user. A request may go to another hospital only if its parameters name that hospital too. */
export function findUser(
  signIn: SignIn,
  params: { HospitalID?: string },
  hospital: Hospital,
  action: string
) {
  const user = ownerOf(signIn, hospital)
  const isOwn =
    user?.phone === signIn.OpenID && [user.hospital, params?.HospitalID].includes(signIn.HospitalID)
  if (isOwn) return user
  if (openActions.includes(action)) return undefined
  throw new HttpFailure(401, 'Valify Token Error')
}
