/** The body of every request to the hospital service, members in this order. */
export interface RequestEnvelope {
  HospitalID: string
  Token: string
  /** The user's mobile number. */
  OpenID: string
  LoginType: number | string
  /** The action's parameters, for some hospitals with encrypted values. */
  ReqsContent: unknown
  /** JSON text of the plain parameters. */
  SignData: string
  /** Local time and `SignData`, encrypted. */
  Sign: string
}

export interface ResponseEnvelope<T = unknown> {
  /** 0 or more: success, with a meaning of its own for some actions. Below 0: refused. */
  ResultCode: number
  ResultMsg?: string
  RespContent?: T | null
}

/** The older response format of the second service. */
export interface LegacyFormReply<T = unknown> {
  Code: '0' | '-1' | 0 | -1
  /** The content, or the message when the request was refused. */
  Data: T
}

/** "/Date(1714957500000+0800)/": milliseconds, maybe with a zone. */
export type ServerDateText = string
