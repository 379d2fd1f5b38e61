import { keep, texts } from './disk'
import { newId } from './newId'

/** Texts by key, apart from the storage of the pages. */
export const preferences = {
  get: (key: string) => texts.preferences.get(key),
  set(key: string, text: string) {
    keep('preferences', key, text)
    return true
  },
  remove(key: string) {
    keep('preferences', key, undefined)
  }
}

/** A random id for this phone, created when it is first needed. */
export function ownId(key: string): string {
  const id = preferences.get(key) ?? newId()
  preferences.set(key, id)
  return id
}
