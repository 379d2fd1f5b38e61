import type { Clock } from '../clock'

/** Everything a hospital knows. What one action changes, the others see. */
export interface World {
  /** When this world began: its dates are relative to it. */
  began: Date
}

export function createWorld(clock: Clock): World {
  return { began: clock.now() }
}
