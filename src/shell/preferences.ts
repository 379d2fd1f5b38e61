import { keep, texts } from './disk'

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
