import type { Fault } from './faults'
import { startFresh, type Hospital } from './hospital'
import type { Push } from './pushes'

/** What a test can do with its hospital. Arguments and answers travel as JSON. */
export function controls(hospital: Hospital) {
  const { faults, clock, live, pushes } = hospital
  return {
    /** Spoils the next answers of an action. */
    fail: (action: string, fault: Fault, times?: number) => faults.fail(action, fault, times),
    delay: (action: string, milliseconds: number, times?: number) =>
      faults.delay(action, milliseconds, times),
    /** Keeps the answers of an action back; `release` lets them go, by the position of their call. */
    hold: (action: string) => faults.hold(action),
    release: (action: string, position: number) => faults.release(action, position),
    /** The parameters of every call of an action so far. */
    calls: (action: string) => hospital.calls.filter(call => call.action === action).map(call => call.params),
    smsCode: (number: string) => hospital.codes.get(number) ?? '',
    endTokens: () => hospital.tokens.endAll(),
    setTime: (time: string | number) => clock.set(time),
    stepTime: (milliseconds: number) => clock.step(milliseconds),
    /** To a person ("0020_1003") or a whole hospital ("0020"); answers how many phones it reached. */
    push: (to: string, push: Push) => pushes.send(to, push),
    chat: (to: string, message: Record<string, unknown>) => live.chat(to, message),
    restart: () => void startFresh(hospital.name)
  }
}

export type Controls = ReturnType<typeof controls>

export async function control(request: Request, hospital: Hospital) {
  const { name, args } = await request.json()
  const all: Record<string, (...args: any[]) => unknown> = controls(hospital)
  if (!Object.hasOwn(all, name)) return new Response(`Unknown control ${name}`, { status: 404 })
  return Response.json({ result: await all[name](...args) })
}
