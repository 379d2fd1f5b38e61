import { toBinaryText } from './text'

// The browser may drop a database write when the page goes, but never one to localStorage.
// So a leaving page notes here what is not saved yet, and the next one reads it back.

export type NoteContent = string | Uint8Array | undefined

export function writeNote(path: string, content: NoteContent) {
  const text =
    content instanceof Uint8Array ? `b${toBinaryText(content)}` : content === undefined ? '' : `t${content}`
  try {
    localStorage.setItem(path, text)
  } catch {
    // Too big for localStorage: the database has most likely saved it already.
  }
}

export const removeNote = (path: string) => localStorage.removeItem(path)

/** All notes whose path begins with `pathStart`. */
export function findNotes(pathStart: string): [path: string, content: NoteContent][] {
  const paths = Object.keys(localStorage).filter(path => path.startsWith(pathStart))
  return paths.map(path => [path, parseNote(localStorage.getItem(path)!)])
}

function parseNote(text: string): NoteContent {
  if (!text) return undefined
  const content = text.slice(1)
  return text[0] === 'b' ? Uint8Array.from(content, character => character.charCodeAt(0)) : content
}
