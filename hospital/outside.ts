import type { Hospital } from './hospital'

/** Plays a service that is not the hospital's own: gets the path behind its name. */
export type Outside = (request: Request, hospital: Hospital, path: string[]) => Response | Promise<Response>

const files = import.meta.glob<Record<string, Outside>>(['./outside/**/*.ts', '!./outside/**/*.test.ts'], {
  eager: true,
  import: 'default'
})
/** By the first part of the address, such as "WebImageView.aspx". */
const services: Record<string, Outside> = Object.assign({}, ...Object.values(files))

export function answerOutside(request: Request, hospital: Hospital, [name = '', ...path]: string[]) {
  if (!Object.hasOwn(services, name)) return new Response(`Unknown outside service ${name}`, { status: 404 })
  return services[name](request, hospital, path)
}
