import { encryptParams } from './encryptedFields'
import type { RequestEnvelope } from './rows/envelope'
import { session } from './session'
import { M_getSign } from './signature'

/** The signed body of a request. Parameters may be any JSON value; without any, {} is sent. */
export function createEnvelope(params: unknown, HospitalID = session('CS_HospitalID')): RequestEnvelope {
  const ReqsContent = params ?? {}
  const SignData = JSON.stringify(ReqsContent)
  return {
    HospitalID,
    Token: session('Token'),
    OpenID: session('OpenID'),
    LoginType: session('CS_LoginType'),
    ReqsContent,
    SignData,
    Sign: M_getSign(SignData)
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * The signed body as JSON text. Parameters with a `HospitalID` are sent to that hospital. With the flag `isJM`,
 * which isn't sent, they are encrypted if the user's hospital wants it; `SignData` stays plain.
 */
export function createRequestBody(postedParams: unknown): string | Promise<string> {
  if (!isRecord(postedParams)) return JSON.stringify(createEnvelope(postedParams))
  const { isJM, ...params } = postedParams
  const envelope = createEnvelope(params, params.HospitalID ? String(params.HospitalID) : undefined)
  const encryption = isJM ? encryptParams(params) : undefined
  return encryption
    ? encryption.then(ReqsContent => JSON.stringify({ ...envelope, ReqsContent }))
    : JSON.stringify(envelope)
}
