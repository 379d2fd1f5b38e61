import { accounts } from './accounts'
import type { Hospital } from './hospital'

/** The sign-in values that every request carries. */
export interface SignIn {
  HospitalID: string
  Token: string
  LoginType: string
  OpenID: string
}

/** Opens the signed body of a request: who asks, and the action's parameters. */
export function openEnvelope(body: Record<string, any>, _hospital: Hospital) {
  const { HospitalID = '', Token = '', LoginType = '', OpenID = '', ReqsContent = {} } = body
  const signIn: SignIn = { HospitalID, Token, LoginType: String(LoginType), OpenID }
  return { signIn, params: ReqsContent as Record<string, any> }
}

/** Whose request it is. */
export function findUser(signIn: SignIn, _hospital: Hospital, _action: string) {
  return accounts.find(account => account.OpenID === signIn.OpenID)
}
