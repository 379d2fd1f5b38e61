/** A member of staff who can sign in. */
export interface Account {
  /** Mobile number, typed at the sign-in. */
  OpenID: string
  HospitalID: string
  name: string
  /** What the account is good for, as printed at the start. */
  role: string
}

export const accounts: Account[] = [
  { OpenID: '13800000001', HospitalID: '0009', name: '林知远', role: '病区医生' }
]
