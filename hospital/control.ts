import type { PushKind } from '../src/script/rows/home'
import type { Fault } from './faults'
import { createHospital, type Hospital } from './hospital'
import type { Push } from './pushes'
import { createSamplePush } from './samplePushes'
import type { ChatCalls } from './world/chat/calls'
import { writeAsPatient } from './world/clinic/patientMessages'

/**
 * What a test can do with its hospital. Arguments and results are sent as JSON. Calls to the chat service are actions
 * too, with names like "chat.send".
 */
function createControls(hospital: Hospital) {
  const { faults, clock, connections, pushes } = hospital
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
    /** From now on answers have other types, and blanks behind codes: see `withMixedTypes`. */
    mixTypes: () => void (hospital.mixesTypes = true),
    smsCode: (phoneNumber: string) => hospital.smsCodes.get(phoneNumber) ?? '',
    endTokens: () => hospital.tokens.revokeAll(),
    setTime: (time: string | number) => clock.set(time),
    stepTime: (milliseconds: number) => clock.advance(milliseconds),
    /** Pushes to a person ("0020_1003") or a whole hospital ("0020"). Returns how many phones it reached. */
    push: (recipientId: string, push: Push) => pushes.send(recipientId, push),
    /** Sends a push of that kind about one of the person's patients. */
    sendPush: (recipientId: string, kind: PushKind) =>
      pushes.send(recipientId, createSamplePush(hospital, recipientId, kind)),
    chat: (recipientId: string, message: Record<string, unknown>) =>
      connections.sendChatMessage(recipientId, message),
    /** Sends a text from a colleague in the same department. */
    sendChat: (recipientId: string, text: string) => sendTextFromColleague(hospital, recipientId, text),
    /** Calls the chat service as that person's phone would; `hospital/world/chat/calls.ts` has the names. */
    chatAs: (personId: string, name: keyof ChatCalls, ...args: unknown[]) =>
      connections.answerChatCall(personId, name, args),
    cutChat: (personId: string) => connections.disconnectChat(personId),
    /** Writes as the patient of the doctor's newest open visit. Without a text it sends a picture. */
    writeAsPatient: (recipientId: string, text?: string) => writeAsPatient(hospital, recipientId, text),
    restart: () => void createHospital(hospital.name)
  }
}

function sendTextFromColleague({ world, connections }: Hospital, recipientId: string, text: string) {
  const recipient = world.findPerson(recipientId)!
  const { staff } = world.institution(recipient.hospitalId)
  const colleague = staff.find(
    ({ department, id, userId }) => department === recipient.department && id !== recipientId && userId
  )!
  const extra = JSON.stringify({ userName: recipient.name, sendName: colleague.name })
  const message = { objectName: 'RC:TxtMsg', content: { text, extra } }
  connections.answerChatCall(colleague.id, 'send', [
    { conversationType: 'PRIVATE', targetId: recipientId },
    message
  ])
  return Number(connections.isOnline(recipientId))
}

export type Controls = ReturnType<typeof createControls>

export async function answerControl(request: Request, hospital: Hospital) {
  const { name, args } = await request.json()
  const controlsByName: Record<string, (...args: any[]) => unknown> = createControls(hospital)
  if (!Object.hasOwn(controlsByName, name)) return new Response(`Unknown control ${name}`, { status: 404 })
  return Response.json({ result: await controlsByName[name](...args) })
}
