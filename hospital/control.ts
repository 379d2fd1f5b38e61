import type { PushKind } from '../src/script/rows/home'
import type { Fault } from './faults'
import { startFresh, type Hospital } from './hospital'
import type { Push } from './pushes'
import { samplePush } from './samplePushes'
import type { ChatCalls } from './world/chat/calls'
import { writeAsPatient } from './world/clinic/patientMessages'

/**
 * What a test can do with its hospital. Arguments and answers travel as JSON. What the app asks the chat service is an
 * action too, as "chat.send".
 */
function controls(hospital: Hospital) {
  const { faults, clock, live, pushes } = hospital
  return {
    /** Spoils the next answers of an action. */
    fail: (action: string, fault: Fault, times?: number) => faults.fail(action, fault, times),
    /** Gives another content than the hospital would. */
    answer: (action: string, content: unknown, times?: number) => faults.fail(action, { content }, times),
    delay: (action: string, milliseconds: number, times?: number) =>
      faults.delay(action, milliseconds, times),
    /** Keeps the next answers of an action back, or all; `release` lets them go, by the position of their call. */
    hold: (action: string, times?: number) => faults.hold(action, times),
    release: (action: string, position: number) => faults.release(action, position),
    releaseAll: () => faults.releaseAll(),
    /** The parameters of every call of an action so far. */
    calls: (action: string) => hospital.calls.filter(call => call.action === action).map(call => call.params),
    /** From now on numbers come for numeric texts and the reverse, and null for empty texts. */
    roughen: () => void (hospital.isRough = true),
    smsCode: (number: string) => hospital.codes.get(number) ?? '',
    endTokens: () => hospital.tokens.endAll(),
    setTime: (time: string | number) => clock.set(time),
    stepTime: (milliseconds: number) => clock.step(milliseconds),
    /** To a person ("0020_1003") or a whole hospital ("0020"); answers how many phones it reached. */
    push: (to: string, push: Push) => pushes.send(to, push),
    /** A push of that kind about one of the person's patients. */
    sendPush: (to: string, kind: PushKind) => pushes.send(to, samplePush(hospital, to, kind)),
    chat: (to: string, message: Record<string, unknown>) => live.chat(to, message),
    /** A text from a colleague in the same department. */
    sendChat: (to: string, text: string) => textFromColleague(hospital, to, text),
    /** Asks the chat service as that person's phone would; `hospital/world/chat/calls.ts` has the names. */
    chatAs: (user: string, name: keyof ChatCalls, ...args: unknown[]) => live.call(user, name, args),
    cutChat: (user: string) => live.cut(user),
    /** As the patient of the doctor's newest running consultation; without a text, a picture. */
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
