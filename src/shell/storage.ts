import type { ChatMessage } from './chatTypes'
import { storeText, storedTexts } from './disk'
import type { ExternalName } from './events'
import type { Notice } from './notices'

/** The type of each stored value, by key. Each area adds its keys in a table of its own. */
export interface StoredValues {
  [field: ExternalName]: unknown
  /** Messages that are not delivered yet. */
  chatOutbox: ChatMessage[]
  /** Urgent notifications that nobody has tapped. */
  urgentNotices: Notice[]
}
export type StorageKey = keyof StoredValues
/** A key with its value: `Object.entries` alone takes the keys of an object for any texts. */
export type StoredEntry = { [Key in StorageKey]: [Key, StoredValues[Key]] }[StorageKey]

/** The keys of values of this type: for code that gets the key from its caller. */
export type StorageKeyOf<Value> = {
  [Key in StorageKey]: [StoredValues[Key]] extends [Value] ? Key : never
}[StorageKey]

/** Storage that all pages share. Values are copied as JSON, so what JSON leaves out is lost. */
export const storage = {
  get<Key extends StorageKey>(key: Key): StoredValues[Key] | undefined {
    const text = storedTexts.storage.get(key)
    return text === undefined ? undefined : JSON.parse(text)
  },
  set<Key extends StorageKey>(key: Key, value: StoredValues[Key]) {
    storeText('storage', key, JSON.stringify(value))
  },
  remove(key: StorageKey) {
    storeText('storage', key, undefined)
  },
  keys: () => [...storedTexts.storage.keys()] as StorageKey[]
}
