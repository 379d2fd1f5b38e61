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

/** The troubles that tests order for a hospital's actions. Each holds for the next `times` calls. */
export class Faults {
  private failures = new Map<string, Plan<Fault>>()
  private delays = new Map<string, Plan<number>>()
  private held = new Map<string, { left: number; calls: (() => void)[] }>()

  fail(action: string, fault: Fault, times = 1) {
    this.failures.set(action, { value: fault, times })
  }

  /** For trying by hand: a test holds an answer and releases it when it is wanted. */
  delay(action: string, milliseconds: number, times = 1) {
    this.delays.set(action, { value: milliseconds, times })
  }

  /** Keeps the next answers of an action back until they are released, in whatever order. */
  hold(action: string, times = Infinity) {
    this.held.set(action, { left: times, calls: [] })
  }

  /** Lets go the answer to the nth held call (from 0), waiting for that call when it has not come yet. */
  async release(action: string, position: number) {
    const held = this.held.get(action)
    if (!held) throw new Error(`${action} is not held`)
    while (!held.calls[position]) await sleep(5)
    held.calls[position]()
  }

  releaseAll() {
    for (const { calls } of this.held.values()) for (const letGo of calls) letGo()
    this.held.clear()
  }

  next(action: string) {
    return take(this.failures, action)
  }

  /** Waits as long as the answer to this call is to be late. */
  async pass(action: string) {
    const held = this.held.get(action)
    if (held && held.left-- > 0) await new Promise<void>(resolve => held.calls.push(resolve))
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
