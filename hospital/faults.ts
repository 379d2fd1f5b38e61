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

interface Plan<T> {
  value: T
  times: number
}

/** Faults and delays that tests plan for a hospital's actions. Each applies to the next `times` calls. */
export class Faults {
  private failures = new Map<string, Plan<Fault>>()
  private delays = new Map<string, Plan<number>>()
  private held = new Map<string, { remaining: number; calls: (() => void)[] }>()

  fail(action: string, fault: Fault, times = 1) {
    this.failures.set(action, { value: fault, times })
  }

  /** For trying the app by hand. Tests mostly use `hold` and `release`, which need no timing. */
  delay(action: string, milliseconds: number, times = 1) {
    this.delays.set(action, { value: milliseconds, times })
  }

  hold(action: string, times = Infinity) {
    this.held.set(action, { remaining: times, calls: [] })
  }

  /** Releases the answer to the nth held call, from 0. Waits for that call if it has not come yet. */
  async release(action: string, position: number) {
    const held = this.held.get(action)
    if (!held) throw new Error(`${action} is not held`)
    while (!held.calls[position]) await sleep(5)
    held.calls[position]()
  }

  releaseAll() {
    for (const { calls } of this.held.values()) for (const release of calls) release()
    this.held.clear()
  }

  next(action: string) {
    return take(this.failures, action)
  }

  /** Waits until an action's answer is released and its delay is over. */
  async waitBeforeAnswer(action: string) {
    const held = this.held.get(action)
    if (held && held.remaining-- > 0) await new Promise<void>(resolve => held.calls.push(resolve))
    const milliseconds = take(this.delays, action)
    if (milliseconds) await sleep(milliseconds)
  }
}

const sleep = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

function take<T>(plans: Map<string, Plan<T>>, action: string) {
  const plan = plans.get(action)
  if (!plan) return undefined
  if (--plan.times <= 0) plans.delete(action)
  return plan.value
}
