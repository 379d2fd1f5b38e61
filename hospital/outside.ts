import type { Hospital } from './hospital'

/** A service that is not the hospital's own. `pathSegments` is the address after the service's name. */
export type ExternalService = (
  request: Request,
  hospital: Hospital,
  pathSegments: string[]
) => Response | Promise<Response>

const serviceModules = import.meta.glob<Record<string, ExternalService>>(
  ['./outside/**/*.ts', '!./outside/**/*.test.ts'],
  {
    eager: true,
    import: 'default'
  }
)
/** Services by the first part of their address, such as "WebImageView.aspx". */
const externalServices: Record<string, ExternalService> = Object.assign({}, ...Object.values(serviceModules))

export function answerExternalRequest(
  request: Request,
  hospital: Hospital,
  [serviceName = '', ...pathSegments]: string[]
) {
  if (!Object.hasOwn(externalServices, serviceName))
    return new Response(`Unknown outside service ${serviceName}`, { status: 404 })
  return externalServices[serviceName](request, hospital, pathSegments)
}
