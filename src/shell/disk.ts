import { freeze, look, openConnection, result, tables, transact, type Table } from './connection'
import { note, notes, strike, type Noted } from './journal'
import { newId } from './newId'
import { reportTrouble } from './storageTrouble'

// What stays on the device: one database of the browser for each space, read at the start, written behind.

interface Change {
  table: Table
  key: string
  /** Nothing removes the entry. */
  content?: Noted | Blob | CryptoKey | (() => Uint8Array)
  /** Runs when it is on disk. */
  saved?: () => void
}

/** Everything that is text, by table and key. */
export const texts = {
  storage: new Map<string, string>(),
  preferences: new Map<string, string>(),
  texts: new Map<string, string>()
}

/** Name of the open database; '' while everything lives in memory only. */
export let disk = ''
/** Other tabs of the browser that show the same space. */
let tabs: BroadcastChannel | undefined
let timer: ReturnType<typeof setTimeout> | undefined
/** Changes not known to be on disk, by place. */
const unsaved = new Map<string, Change>()

/** Opens the space and gives the names of its binary files. */
export async function openDisk(space: string): Promise<string[]> {
  disk = `shell/${space}`
  openConnection(disk)
  tabs = new BroadcastChannel(disk)
  tabs.onmessage = startAgain
  try {
    restart = lastRestart()
    const blobs = await look(load)
    for (const [place, content] of notes(`${disk}/`)) {
      const [, table, key] = /^(\w+)\/(.*)$/s.exec(place.slice(disk.length + 1))!
      if (content instanceof Uint8Array) saveLater({ table: 'databases', key, content })
      else keep(table as 'storage' | 'preferences', key, content)
    }
    // Saved at once: later it could undo what another page writes meanwhile.
    await save()
    return blobs
  } catch (error) {
    // What could not be read must not be written over.
    disk = ''
    reportTrouble(error)
    return []
  }
}

async function load(view: IDBTransaction) {
  const [blobs] = await Promise.all([
    result(view.objectStore('blobs').getAllKeys()),
    ...Object.entries(texts).map(async ([table, entries]) => {
      const store = view.objectStore(table)
      const [keys, values] = await Promise.all([result(store.getAllKeys()), result(store.getAll())])
      keys.forEach((key, at) => entries.set(String(key), values[at]))
    })
  ])
  return blobs.map(String)
}

/** Another one after each call of `restartOtherTabs`. */
const lastRestart = () => localStorage.getItem(`${disk} restart`)
/** The one that this page knows of; after a later one it writes nothing any more. */
let restart: string | null

/**
 * They start again with what is stored now: after a sign-out, say. What only they know is removed where it `isMeant`.
 */
export async function restartOtherTabs(isMeant?: (table: Table, key: string) => boolean) {
  await save()
  tabs?.postMessage('restart')
  if (!disk) return
  note(`${disk} restart`, newId())
  restart = lastRestart()
  if (isMeant) await removeUnknown(isMeant)
}

async function removeUnknown(isMeant: (table: Table, key: string) => boolean) {
  // Noted by tabs that were closed or frozen.
  for (const [place] of notes(`${disk}/`)) if (!place.startsWith(`${disk}/databases/`)) strike(place)
  const known: Partial<Record<Table, Map<string, string>>> = texts
  await attempt(transaction => {
    for (const table of tables) {
      const store = transaction.objectStore(table)
      const stored = store.getAllKeys()
      stored.onsuccess = () => {
        for (const key of stored.result.map(String))
          if (!known[table]?.has(key) && isMeant(table, key)) store.delete(key)
      }
    }
  })
}

/** Whether what this page has in memory still counts; otherwise it starts again. */
function isCurrent() {
  if (lastRestart() === restart) return true
  startAgain()
  return false
}

function startAgain() {
  unsaved.clear()
  disk = ''
  reload()
}

/** A page from outside can't hold it up by asking whether to leave. */
export function reload() {
  for (const outside of document.querySelectorAll('iframe')) outside.remove()
  location.reload()
}

/** Remembers a text at once and saves it soon. */
export function keep(table: 'storage' | 'preferences', key: string, text: string | undefined) {
  if (text === undefined) texts[table].delete(key)
  else texts[table].set(key, text)
  saveLater({ table, key, content: text })
}

/** A function is asked for its content only when it is written. */
export function saveLater(change: Change) {
  if (!disk) return
  unsaved.set(`${disk}/${change.table}/${change.key}`, change)
  timer ??= setTimeout(save, 50)
}

async function save() {
  clearTimeout(timer)
  timer = undefined
  const changes = [...unsaved]
  if (!changes.length || (await write(changes))) return
  // One that does not fit must not hold up the others.
  for (const [place, change] of changes) if (unsaved.get(place) === change) await write([[place, change]])
}

async function write(changes: [string, Change][]) {
  if (!(await commit(changes.map(([, change]) => change)))) return false
  for (const [place, change] of changes) {
    strike(place)
    if (unsaved.get(place) === change) unsaved.delete(place)
    change.saved?.()
  }
  return true
}

/** Writes all changes or none. */
export const commit = (changes: Change[]) =>
  attempt(transaction => changes.forEach(change => put(transaction.objectStore(change.table), change)))

async function attempt(work: (transaction: IDBTransaction) => void): Promise<boolean> {
  try {
    if (!isCurrent()) return false
    await transact(work)
    return true
  } catch (error) {
    reportTrouble(error)
    return false
  }
}

const contentOf = ({ content }: Change) => (typeof content === 'function' ? content() : content)

function put(store: IDBObjectStore, change: Change) {
  const content = contentOf(change)
  if (content === undefined) store.delete(change.key)
  else store.put(content, change.key)
}

export async function read<T>(table: Table, key: string): Promise<T | undefined> {
  if (!disk) return undefined
  const change = unsaved.get(`${disk}/${table}/${key}`)
  if (change) return contentOf(change) as T
  return look(view => result(view.objectStore(table).get(key)))
}

function noteUnsaved() {
  for (const [place, change] of unsaved) {
    const content = contentOf(change)
    // Neither files nor keys; without https the browser doesn't even know what a key is.
    if (typeof content !== 'object' || content instanceof Uint8Array) note(place, content)
  }
}

if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', ({ persisted }) => {
    noteUnsaved()
    if (persisted) freeze(isCurrent)
  })
  document.addEventListener('visibilitychange', () => document.hidden && save())
}
