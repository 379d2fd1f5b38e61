/**
 * What goes wrong with an action: a business error, an HTTP error with its body, a cut connection, broken JSON, or
 * another content than the hospital would give.
 */
export type Fault =
  | { refuse: string; code?: number }
  | { status: number; body?: string }
  | { cut: true }
  | { broken: true }
  | { content: unknown }

interface PlannedValue<T> {
  value: T
  remainingCalls: number
}

/** Faults and delays that tests plan for a hospital's actions. Each applies to the next `remainingCalls` calls. */
export class Faults {
  private failures = new Map<string, PlannedValue<Fault>>()
  private delays = new Map<string, PlannedValue<number>>()
  private holds = new Map<string, { remainingCalls: number; releaseFunctions: (() => void)[] }>()

  fail(action: string, fault: Fault, times = 1) {
    this.failures.set(action, { value: fault, remainingCalls: times })
  }

  /** For trying the app by hand. Tests mostly use `hold` and `release`, which need no timing. */
  delay(action: string, milliseconds: number, times = 1) {
    this.delays.set(action, { value: milliseconds, remainingCalls: times })
  }

  hold(action: string, times = Infinity) {
    this.holds.set(action, { remainingCalls: times, releaseFunctions: [] })
  }

  /** Releases the answer to the nth held call, from 0. Waits for that call if it has not come yet. */
  async release(action: string, position: number) {
    const hold = this.holds.get(action)
    if (!hold) throw new Error(`${action} is not held`)
    while (!hold.releaseFunctions[position]) await sleep(5)
    hold.releaseFunctions[position]()
  }

  releaseAll() {
    for (const { releaseFunctions } of this.holds.values()) for (const release of releaseFunctions) release()
    this.holds.clear()
  }

  takeNextFault(action: string) {
    return takePlannedValue(this.failures, action)
  }

  /** Waits until an action's answer is released and its delay is over. */
  async waitBeforeAnswer(action: string) {
    const hold = this.holds.get(action)
    if (hold && hold.remainingCalls-- > 0)
      await new Promise<void>(resolve => hold.releaseFunctions.push(resolve))
    const milliseconds = takePlannedValue(this.delays, action)
    if (milliseconds) await sleep(milliseconds)
  }
}

const sleep = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

function takePlannedValue<T>(plans: Map<string, PlannedValue<T>>, action: string) {
  const plan = plans.get(action)
  if (!plan) return undefined
  if (--plan.remainingCalls <= 0) plans.delete(action)
  return plan.value
}
