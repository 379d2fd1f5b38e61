import type { PushKind } from '../src/script/rows/home'
import type { Fault } from './faults'
import { startFresh, type Hospital } from './hospital'
import type { Push } from './pushes'
import { samplePush } from './samplePushes'
import type { ChatCalls } from './world/chat/calls'
import { writeAsPatient } from './world/clinic/patientMessages'

/**
 * What a test can do with its hospital. Arguments and results are sent as JSON. Calls to the chat service are actions
 * too, with names like "chat.send".
 */
function controls(hospital: Hospital) {
  const { faults, clock, live, pushes } = hospital
  return {
    fail: (action: string, fault: Fault, times?: number) => faults.fail(action, fault, times),
    /** Makes the next calls of an action answer with this content. */
    answer: (action: string, content: unknown, times?: number) => faults.fail(action, { content }, times),
    delay: (action: string, milliseconds: number, times?: number) =>
      faults.delay(action, milliseconds, times),
    /** Holds back the next `times` answers, or all. `release` sends one of them, by the position of its call. */
    hold: (action: string, times?: number) => faults.hold(action, times),
    release: (action: string, position: number) => faults.release(action, position),
    releaseAll: () => faults.releaseAll(),
    /** The parameters of every call of an action so far. */
    calls: (action: string) => hospital.calls.filter(call => call.action === action).map(call => call.params),
    /** From now on answers hold numbers for numeric texts and the reverse, and null for empty texts. */
    mixTypes: () => void (hospital.mixesTypes = true),
    smsCode: (number: string) => hospital.codes.get(number) ?? '',
    endTokens: () => hospital.tokens.endAll(),
    setTime: (time: string | number) => clock.set(time),
    stepTime: (milliseconds: number) => clock.step(milliseconds),
    /** Pushes to a person ("0020_1003") or a whole hospital ("0020"). Returns how many phones it reached. */
    push: (to: string, push: Push) => pushes.send(to, push),
    /** Sends a push of that kind about one of the person's patients. */
    sendPush: (to: string, kind: PushKind) => pushes.send(to, samplePush(hospital, to, kind)),
    chat: (to: string, message: Record<string, unknown>) => live.chat(to, message),
    /** Sends a text from a colleague in the same department. */
    sendChat: (to: string, text: string) => textFromColleague(hospital, to, text),
    /** Calls the chat service as that person's phone would; `hospital/world/chat/calls.ts` has the names. */
    chatAs: (user: string, name: keyof ChatCalls, ...args: unknown[]) => live.call(user, name, args),
    cutChat: (user: string) => live.cut(user),
    /** Writes as the patient of the doctor's newest open consultation. Without a text it sends a picture. */
    writeAsPatient: (to: string, text?: string) => writeAsPatient(hospital, to, text),
    restart: () => void startFresh(hospital.name)
  }
}

function textFromColleague({ world, live }: Hospital, to: string, text: string) {
  const user = world.person(to)!
  const { staff } = world.institution(user.hospital)
  const colleague = staff.find(
    ({ department, id, userId }) => department === user.department && id !== to && userId
  )!
  const extra = JSON.stringify({ userName: user.name, sendName: colleague.name })
  const message = { objectName: 'RC:TxtMsg', content: { text, extra } }
  live.call(colleague.id, 'send', [{ conversationType: 'PRIVATE', targetId: to }, message])
  return Number(live.isOnline(to))
}

export type Controls = ReturnType<typeof controls>

export async function control(request: Request, hospital: Hospital) {
  const { name, args } = await request.json()
  const all: Record<string, (...args: any[]) => unknown> = controls(hospital)
  if (!Object.hasOwn(all, name)) return new Response(`Unknown control ${name}`, { status: 404 })
  return Response.json({ result: await all[name](...args) })
}
