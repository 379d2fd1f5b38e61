import type { SignIn } from './envelope'
import type { Hospital } from './hospital'
import type { Institution } from './world/institution'
import type { Staff } from './world/staff'

/** What an action gets beside its parameters. */
export interface Context {
  hospital: Hospital
  /** The user's own hospital, or the one that the parameters name as `HospitalID`. */
  institution: Institution
  now: Date
  /** The signed-in person; absent only for the actions that come before the sign-in. */
  user: Staff
  signIn: SignIn
  /** Uploaded files by field name. */
  files: Record<string, File>
  /** What an upload's address holds after the sign-in values. */
  extras: string[]
  /** The full address of a path that `hospital.keep` has returned, or of a sample file ("files/..."). */
  address(path: string): string
}

/** Returns the content of the answer. */
export type Action = (params: any, context: Context) => unknown
/** Actions by the service that has them, such as "API_BingRenYW.svc". */
type Services = Record<string, Record<string, Action>>

/** The actions of one feature, whatever services they belong to. Each file in `services` has some. */
export function defineActions<S extends Services>(services: S) {
  return services
}

/** Thrown when an action refuses a request. The app shows the message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = -1
  ) {
    super(message)
  }
}

export function refuse(message: string, code?: number): never {
  throw new Refusal(message, code)
}

/** A content with a result code that has a meaning of its own, such as 1 for "exists already". */
export class Coded {
  constructor(
    readonly code: number,
    readonly content: unknown
  ) {}
}

/** An HTTP error with its text, such as the one for a rejected token. */
export class HttpFailure extends Error {
  constructor(
    readonly status: number,
    body: string
  ) {
    super(body)
  }
}

const features = import.meta.glob<Services>(['./services/**/*.ts', '!./services/**/*.test.ts'], {
  eager: true,
  import: 'default'
})

const actions = new Map<string, Action>()
for (const [file, services] of Object.entries(features)) {
  for (const [service, serviceActions] of Object.entries(services)) {
    for (const [name, action] of Object.entries(serviceActions)) {
      const path = `${service}/${name}`
      if (actions.has(path)) throw new Error(`${file}: another feature answers ${path}`)
      actions.set(path, action)
    }
  }
}

/** The action of an address like "API_BingRenYW.svc/GetZhuYuanBRList". */
export const findAction = (service = '', name = '') => actions.get(`${service}/${name}`)
