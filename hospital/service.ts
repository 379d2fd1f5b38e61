import type { Credentials } from './envelope'
import type { Hospital } from './hospital'
import type { Institution } from './world/institution'
import type { Staff } from './world/staff'

/** What an action gets beside its parameters. */
export interface Context {
  hospital: Hospital
  /** The user's own hospital, or the one that the parameters name as `HospitalID`. */
  institution: Institution
  now: Date
  /** The signed-in person; absent only for the actions that need no sign-in. */
  user: Staff
  credentials: Credentials
  /** Uploaded files by field name. */
  files: Record<string, File>
  /** What an upload's address holds after the sign-in values. */
  extraSegments: string[]
  /** The full address of a path that `hospital.storeFile` has returned, or of a sample file ("files/..."). */
  addressOf(path: string): string
}

/** Returns the content of the answer. */
export type Action = (params: any, context: Context) => unknown
/** Actions by the service that has them, such as "API_BingRenYW.svc". */
type ServiceActions = Record<string, Record<string, Action>>

/** The actions of one feature, whatever services they belong to. Each file in `services` has some. */
export function defineActions<S extends ServiceActions>(services: S) {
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
export class ContentWithCode {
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

const featureModules = import.meta.glob<ServiceActions>(['./services/**/*.ts', '!./services/**/*.test.ts'], {
  eager: true,
  import: 'default'
})

const actionByPath = new Map<string, Action>()
for (const [file, services] of Object.entries(featureModules)) {
  for (const [serviceName, serviceActions] of Object.entries(services)) {
    for (const [actionName, action] of Object.entries(serviceActions)) {
      const actionPath = `${serviceName}/${actionName}`
      if (actionByPath.has(actionPath)) throw new Error(`${file}: another feature answers ${actionPath}`)
      actionByPath.set(actionPath, action)
    }
  }
}

/** The action of an address like "API_BingRenYW.svc/GetZhuYuanBRList". */
export const findAction = (serviceName = '', actionName = '') =>
  actionByPath.get(`${serviceName}/${actionName}`)
