import { encryptedParams } from './encryptedFields'
import type { RequestEnvelope } from './rows/envelope'
import { session } from './session'
import { M_getSign } from './signature'

/** The signed body of a request. Parameters may be any JSON value; without any, {} is sent. */
export function seal(params: unknown, HospitalID = session('CS_HospitalID')): RequestEnvelope {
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
export function sealedText(paramObj: unknown): string | Promise<string> {
  if (!isRecord(paramObj)) return JSON.stringify(seal(paramObj))
  const { isJM, ...params } = paramObj
  const envelope = seal(params, params.HospitalID ? String(params.HospitalID) : undefined)
  const encrypted = isJM ? encryptedParams(params) : undefined
  return encrypted
    ? encrypted.then(ReqsContent => JSON.stringify({ ...envelope, ReqsContent }))
    : JSON.stringify(envelope)
}
