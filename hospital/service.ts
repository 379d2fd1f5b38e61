import type { Account } from './accounts'
import type { SignIn } from './envelope'
import type { Hospital } from './hospital'
import type { World } from './world'

/** What an action gets beside its parameters. */
export interface Context {
  hospital: Hospital
  world: World
  now: Date
  /** The signed-in person; absent for the actions that come before the sign-in. */
  user: Account | undefined
  signIn: SignIn
  /** Uploaded files by field name. */
  files: Record<string, File>
  /** What an upload's address holds after the sign-in values. */
  extras: string[]
  /** The full address of a path that `hospital.keep` answered, or of a sample file ("files/..."). */
  address(path: string): string
}

/** From parameters and state to the answer's content. */
export type Action = (params: any, context: Context) => unknown
export type Service = Record<string, Action>

/** One file a service: `services/API_BingRenYW.ts` answers "API_BingRenYW.svc/...". */
export function defineService<S extends Service>(service: S) {
  return service
}

/** An answer that the action refuses: the app shows the message. */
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

const files = import.meta.glob<Service>(['./services/*.ts', '!./services/*.test.ts'], {
  eager: true,
  import: 'default'
})

/** The action of an address like "API_BingRenYW.svc/GetZhuYuanBRList". */
export function findAction(service: string, action: string): Action | undefined {
  const actions = files[`./services/${service.replace(/\.svc$/, '')}.ts`]
  return actions && Object.hasOwn(actions, action) ? actions[action] : undefined
}
