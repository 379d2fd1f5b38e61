import type { ChatMessage, LostMessage } from './chatTypes'
import { deepCopy } from './deepCopy'

export interface EventSender {
  /** Name of the window the event came from, '' when it came from outside any page or the window is gone. */
  windowName: string
}

/** A name that others give, such as a hospital's module or a field of its rows. The compiler can't check it. */
export type ExternalName = string & { readonly isFromOutside: true }

/** What each event carries, by name; `undefined` if nothing. Each area adds its events in a table of its own. */
export interface EventPayloads {
  /**
   * The user has tapped the right button of a window whose page its opener has named. The event is named after that
   * page, followed by "Event".
   */
  [eventName: ExternalName]: { mess: string }
  /** The app is in front again, or the phone's screen is on. */
  resume: undefined
  pause: undefined
  online: undefined
  offline: undefined
  /** Pushes come again after a break. */
  pushRestored: undefined
  /**
   * A message was written here, has been sent or has failed (see its `sentStatus`), or has come for the open chat. Or it
   * was removed, because its picture or voice is lost.
   */
  addMessage: {
    message: ChatMessage | LostMessage
    isMe: boolean
    position?: 'Left' | 'Right'
    sending?: 'sending'
  }
}
export type EventName = keyof EventPayloads

/** The events that can carry a payload of this type: for code that gets the event's name from its caller. */
export type EventNameWith<Payload> = {
  [Name in EventName]: [Payload] extends [EventPayloads[Name]] ? Name : never
}[EventName]

type EventHandler = (payload: any, sender: EventSender) => void

export interface SentEvent {
  eventName: string
  payload: unknown
  sender: EventSender
}

const eventRecordings = new Set<SentEvent[]>()
const handlersByEvent = new Map<string, Set<EventHandler>>()
const pendingDeliveries: (() => void)[] = []

/** Handles an event until the returned function is called. Pages use `usePage().on`, which ends when they close. */
export function onEvent<Name extends EventName>(
  eventName: Name,
  handler: (payload: EventPayloads[Name], sender: EventSender) => void
): () => void {
  const handlers = handlersByEvent.get(eventName) ?? new Set()
  handlersByEvent.set(eventName, handlers.add(handler))
  return () => {
    handlers.delete(handler)
    if (!handlers.size && handlersByEvent.get(eventName) === handlers) handlersByEvent.delete(eventName)
  }
}

/**
 * Sends an event to all who listen at this moment, the sender included. Their handlers run once the sending code has
 * ended, in order of sending, each with its own copy of the payload.
 */
export function sendEvent(eventName: EventNameWith<undefined>): void
export function sendEvent<Name extends EventName>(
  eventName: Name,
  payload: EventPayloads[Name],
  sender?: EventSender
): void
export function sendEvent(
  eventName: string,
  payload?: unknown,
  sender: EventSender = { windowName: '' }
): void {
  const sentPayload = deepCopy(payload)
  for (const recording of eventRecordings) recording.push({ eventName, payload: sentPayload, sender })
  for (const handler of handlersByEvent.get(eventName) ?? []) {
    pendingDeliveries.push(() => {
      if (handlersByEvent.get(eventName)?.has(handler)) handler(deepCopy(sentPayload), sender)
    })
  }
  if (pendingDeliveries.length) queueMicrotask(deliverNext)
}

/** Records all events until the returned function is called, which returns them. */
export function recordEvents(): () => SentEvent[] {
  const recording: SentEvent[] = []
  eventRecordings.add(recording)
  return () => (eventRecordings.delete(recording) ? recording : [])
}

function deliverNext() {
  const deliverEvent = pendingDeliveries.shift()
  if (!deliverEvent) return
  if (pendingDeliveries.length) queueMicrotask(deliverNext)
  deliverEvent()
}

/** How many handlers are waiting for events, for tests that look for leaks. */
export const countListeners = () => [...handlersByEvent.values()].reduce((sum, set) => sum + set.size, 0)
