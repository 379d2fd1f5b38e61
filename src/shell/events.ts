import type { ChatMessage, LostMessage } from './chatTypes'
import { copy } from './copy'

export interface Sender {
  /** Name of the window the event came from, '' when it came from outside any page or the window is gone. */
  window: string
}

/** A name that others give, such as a hospital's module or a field of its rows. The compiler can't check it. */
export type OutsideName = string & { readonly isFromOutside: true }

/** What each event carries, by name; `undefined` if nothing. Each area adds its events in a table of its own. */
export interface Events {
  /**
   * The user has tapped the right button of a window whose page its opener has named. The event is named after that
   * page, followed by "Event".
   */
  [hosted: OutsideName]: { mess: string }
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
export type EventName = keyof Events

/** The events that can carry a payload of this type: for code that gets the event's name from its caller. */
export type EventWith<Payload> = {
  [Event in EventName]: [Payload] extends [Events[Event]] ? Event : never
}[EventName]

type Handler = (payload: any, from: Sender) => void

export interface Sent {
  event: string
  payload: unknown
  from: Sender
}

const recordings = new Set<Sent[]>()
const listeners = new Map<string, Set<Handler>>()
const pending: (() => void)[] = []

/** Handles an event until the returned function is called. Pages use `usePage().on`, which ends when they close. */
export function onEvent<Event extends EventName>(
  event: Event,
  handler: (payload: Events[Event], from: Sender) => void
): () => void {
  const set = listeners.get(event) ?? new Set()
  listeners.set(event, set.add(handler))
  return () => {
    set.delete(handler)
    if (!set.size && listeners.get(event) === set) listeners.delete(event)
  }
}

/**
 * Sends an event to all who listen at this moment, the sender included. Their handlers run once the sending code has
 * ended, in order of sending, each with its own copy of the payload.
 */
export function send(event: EventWith<undefined>): void
export function send<Event extends EventName>(event: Event, payload: Events[Event], from?: Sender): void
export function send(event: string, payload?: unknown, from: Sender = { window: '' }): void {
  const original = copy(payload)
  for (const recording of recordings) recording.push({ event, payload: original, from })
  for (const handler of listeners.get(event) ?? []) {
    pending.push(() => {
      if (listeners.get(event)?.has(handler)) handler(copy(original), from)
    })
  }
  if (pending.length) queueMicrotask(deliver)
}

/** Records all events until the returned function is called, which returns them. */
export function recordEvents(): () => Sent[] {
  const recording: Sent[] = []
  recordings.add(recording)
  return () => (recordings.delete(recording) ? recording : [])
}

function deliver() {
  const next = pending.shift()
  if (!next) return
  if (pending.length) queueMicrotask(deliver)
  next()
}

/** How many handlers are waiting for events, for tests that look for leaks. */
export const listenerCount = () => [...listeners.values()].reduce((sum, set) => sum + set.size, 0)
