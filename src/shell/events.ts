import { copy } from './copy'

export interface Sender {
  /** Name of the window the event came from, '' when it came from outside any page or the window is gone. */
  window: string
}

/** Type of each event's payload, by name. Every feature adds its own; an event not added may carry anything. */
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

/** Handles an event until the returned function is called. Pages use `usePage().on`, which ends when they close. */
export function onEvent<T = any>(event: string, handler: (payload: T, from: Sender) => void): () => void {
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
export function send<Event extends string>(
  event: Event,
  payload?: Payload<Event>,
  from: Sender = { window: '' }
): void {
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
