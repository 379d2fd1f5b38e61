import { copy } from './copy'

export interface Sender {
  /** Name of the window the event came from, '' when it came from outside any page or the window is gone. */
  window: string
}

/** What events carry, by their names. A feature enters its own; those that nobody has entered may carry anything. */
export interface Events {}
export type Payload<Event extends string> = Event extends keyof Events ? Events[Event] : any

type Handler = (payload: any, from: Sender) => void

export interface Sent {
  event: string
  payload: unknown
  from: Sender
}

const recordings = new Set<Sent[]>()
const listeners = new Map<string, Set<Handler>>()
const pending: (() => void)[] = []

/** Hears a named event until the returned function is called. Pages use `usePage().on`, which ends with them. */
export function onEvent<T = any>(event: string, handler: (payload: T, from: Sender) => void): () => void {
  const set = listeners.get(event) ?? new Set()
  listeners.set(event, set.add(handler))
  return () => {
    set.delete(handler)
    if (!set.size && listeners.get(event) === set) listeners.delete(event)
  }
}

/**
 * Tells everyone who listens at this moment, the sender included. They hear it once the sending code has ended,
 * in order of sending, each with a copy of its own.
 */
export function send<Event extends string>(
  event: Event,
  payload?: Payload<Event>,
  from: Sender = { window: '' }
): void {
  const heard = copy(payload)
  for (const recording of recordings) recording.push({ event, payload: heard, from })
  for (const handler of listeners.get(event) ?? []) {
    pending.push(() => {
      if (listeners.get(event)?.has(handler)) handler(copy(heard), from)
    })
  }
  if (pending.length) queueMicrotask(deliver)
}

/** Notes all that is sent, until the returned function is called and hands it over. */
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
