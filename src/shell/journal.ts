import { binaryText } from './text'

// The browser may drop a database write when the page goes, but never one to localStorage.
// So a leaving page notes here what is not saved yet, and the next one reads it back.

export type Noted = string | Uint8Array | undefined

export function note(place: string, content: Noted) {
  const text =
    content instanceof Uint8Array ? `b${binaryText(content)}` : content === undefined ? '' : `t${content}`
  try {
    localStorage.setItem(place, text)
  } catch {
    // Too big to note: the database has most likely taken it already.
  }
}

export const strike = (place: string) => localStorage.removeItem(place)

/** All notes whose place begins with `start`. */
export function notes(start: string): [place: string, content: Noted][] {
  const places = Object.keys(localStorage).filter(place => place.startsWith(start))
  return places.map(place => [place, parse(localStorage.getItem(place)!)])
}

function parse(text: string): Noted {
  if (!text) return undefined
  const content = text.slice(1)
  return text[0] === 'b' ? Uint8Array.from(content, sign => sign.charCodeAt(0)) : content
}
