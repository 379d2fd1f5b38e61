import { storeText, storedTexts } from './disk'
import { newId } from './newId'

/** Texts by key, apart from the storage of the pages. */
export const preferences = {
  get: (key: string) => storedTexts.preferences.get(key),
  set(key: string, text: string) {
    storeText('preferences', key, text)
    return true
  },
  remove(key: string) {
    storeText('preferences', key, undefined)
  }
}

/** A random id for this phone, created when it is first needed. */
export function phoneIdFor(key: string): string {
  const id = preferences.get(key) ?? newId()
  preferences.set(key, id)
  return id
}
