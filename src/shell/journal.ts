import { binaryText } from './text'

// The browser may drop a database write when the page goes, but never one to localStorage.
// So a leaving page notes here what is not saved yet, and the next one reads it back.

export type Noted = string | Uint8Array | undefined

export function note(path: string, content: Noted) {
  const text =
    content instanceof Uint8Array ? `b${binaryText(content)}` : content === undefined ? '' : `t${content}`
  try {
    localStorage.setItem(path, text)
  } catch {
    // Too big for localStorage: the database has most likely saved it already.
  }
}

export const removeNote = (path: string) => localStorage.removeItem(path)

/** All notes whose path begins with `start`. */
export function notes(start: string): [path: string, content: Noted][] {
  const paths = Object.keys(localStorage).filter(path => path.startsWith(start))
  return paths.map(path => [path, parse(localStorage.getItem(path)!)])
}

function parse(text: string): Noted {
  if (!text) return undefined
  const content = text.slice(1)
  return text[0] === 'b' ? Uint8Array.from(content, character => character.charCodeAt(0)) : content
}
