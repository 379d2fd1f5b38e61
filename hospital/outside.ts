import type { Hospital } from './hospital'

/** A service that is not the hospital's own. `path` is the address after the service's name. */
export type OutsideService = (
  request: Request,
  hospital: Hospital,
  path: string[]
) => Response | Promise<Response>

const files = import.meta.glob<Record<string, OutsideService>>(
  ['./outside/**/*.ts', '!./outside/**/*.test.ts'],
  {
    eager: true,
    import: 'default'
  }
)
/** Services by the first part of their address, such as "WebImageView.aspx". */
const services: Record<string, OutsideService> = Object.assign({}, ...Object.values(files))

export function answerOutside(request: Request, hospital: Hospital, [name = '', ...path]: string[]) {
  if (!Object.hasOwn(services, name)) return new Response(`Unknown outside service ${name}`, { status: 404 })
  return services[name](request, hospital, path)
}
