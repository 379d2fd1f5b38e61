import { log } from './system'

/** Notes a fault by its kind and place: its message may quote patients. */
export function logFault(where: string, fault: unknown) {
  const { name, stack = '' } = fault as Error
  log(`${name} ${where}`, /^\s+at .*/m.exec(stack)?.[0].trim())
}
