import type { ChatMessage } from './chatTypes'
import { keep, texts } from './disk'
import type { OutsideName } from './events'
import type { Notice } from './notices'

/** The type of each stored value, by key. Each area adds its keys in a table of its own. */
export interface Stored {
  [field: OutsideName]: unknown
  /** Messages that the chat service doesn't have yet. */
  chatOutbox: ChatMessage[]
  /** Urgent notifications that nobody has tapped. */
  urgentNotices: Notice[]
}
export type StorageKey = keyof Stored
/** A key with its value: `Object.entries` alone takes the keys of an object for any texts. */
export type StoredEntry = { [Key in StorageKey]: [Key, Stored[Key]] }[StorageKey]

/** The keys of values of this type: for code that gets the key from its caller. */
export type KeyOf<Value> = {
  [Key in StorageKey]: [Stored[Key]] extends [Value] ? Key : never
}[StorageKey]

/** Storage that all pages share. Values are copied as JSON, so what JSON leaves out is lost. */
export const storage = {
  get<Key extends StorageKey>(key: Key): Stored[Key] | undefined {
    const text = texts.storage.get(key)
    return text === undefined ? undefined : JSON.parse(text)
  },
  set<Key extends StorageKey>(key: Key, value: Stored[Key]) {
    keep('storage', key, JSON.stringify(value))
  },
  remove(key: StorageKey) {
    keep('storage', key, undefined)
  },
  keys: () => [...texts.storage.keys()] as StorageKey[]
}
