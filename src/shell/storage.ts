import { keep, texts } from './disk'

/** Storage that all pages share. Values are copied as JSON, so what JSON leaves out is lost. */
export const storage = {
  get<T = any>(key: string): T | undefined {
    const text = texts.storage.get(key)
    return text === undefined ? undefined : JSON.parse(text)
  },
  set(key: string, value: unknown) {
    keep('storage', key, JSON.stringify(value))
  },
  remove(key: string) {
    keep('storage', key, undefined)
  },
  keys: () => [...texts.storage.keys()]
}
