import { log } from './system'

/** Logs an error by its type and place only, because its message may contain patients' data. */
export function logFault(situation: string, fault: unknown) {
  const { name, stack = '' } = fault as Error
  log(`${name} ${situation}`, /^\s+at .*/m.exec(stack)?.[0].trim())
}
