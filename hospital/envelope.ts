import type { RequestEnvelope } from '../src/script/rows/envelope'
import { encryptParams, readSignedText } from './ciphers'
import type { Hospital } from './hospital'
import { HttpFailure } from './service'

/** The sign-in values that every request carries. */
export interface Credentials {
  HospitalID: string
  Token: string
  LoginType: string
  OpenID: string
}

/** Uploads whose address names the hospital but not the user. */
export const anonymousUploadNames = ['UploadFuJian', 'UploadBingRenBZFJ']

/** Actions that need no sign-in. */
const publicActionNames = [
  ...anonymousUploadNames,
  'SaveMoKuaiSY',
  'GetYanZhengMa',
  'YongHuDL',
  'YongHuZC',
  'GetZhuCeYYList'
]

/** How far, in ms, a signature's time may be off, because a phone signs with its local time. */
const clockTolerance = 15 * 60 * 60 * 1000

/** Checks a request's signature. Returns its sign-in values and the action's parameters. */
export function verifyEnvelope(body: Partial<RequestEnvelope>, hospital: Hospital) {
  const { HospitalID = '', Token = '', LoginType = '', OpenID = '' } = body
  const { ReqsContent, SignData = '', Sign = '' } = body
  const credentials: Credentials = { HospitalID, Token, LoginType: String(LoginType), OpenID }

  const signedText = readSignedText(Sign)
  if (!signedText || signedText.slice(14) !== SignData)
    return rejectRequest('Sign does not belong to SignData')
  const signedAt = parseTime(signedText.slice(0, 14))
  // The real time counts too, because a test may have set only the hospital's clock.
  const isCurrent = [hospital.clock.now().getTime(), Date.now()].some(
    now => Math.abs(now - signedAt) < clockTolerance
  )
  if (!isCurrent) return rejectRequest('Sign is not of now')

  const params = JSON.parse(SignData)
  const encryptedParams = encryptParams(
    params,
    findTokenOwner(credentials, hospital)?.hospitalId ?? HospitalID
  )
  const contentText = JSON.stringify(ReqsContent)
  if (contentText !== SignData && contentText !== JSON.stringify(encryptedParams))
    rejectRequest('ReqsContent is not what was signed')
  return { credentials, params }
}

function rejectRequest(reason: string): never {
  throw new HttpFailure(400, reason)
}

function parseTime(digits: string) {
  const [, year, month, ...dayAndTime] =
    /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/.exec(digits)?.map(Number) ?? []
  const [day, hour, minute, second] = dayAndTime
  return new Date(year, month - 1, day, hour, minute, second).getTime()
}

function findTokenOwner({ Token }: Credentials, { tokens, world }: Hospital) {
  const ownerId = tokens.ownerIdOf(Token)
  return ownerId ? world.findPerson(ownerId) : undefined
}

/** The signed-in user. A request may go to another hospital only if its parameters name that hospital too. */
export function findUser(
  credentials: Credentials,
  params: { HospitalID?: string },
  hospital: Hospital,
  actionName: string
) {
  const user = findTokenOwner(credentials, hospital)
  const isValidUser =
    user?.phone === credentials.OpenID &&
    [user.hospitalId, params?.HospitalID].includes(credentials.HospitalID)
  if (isValidUser) return user
  if (publicActionNames.includes(actionName)) return undefined
  throw new HttpFailure(401, 'Valify Token Error')
}
