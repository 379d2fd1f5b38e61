import {
  freeze,
  openConnection,
  readTransaction,
  result,
  tables,
  writeTransaction,
  type Table
} from './connection'
import { note, notes, removeNote, type Noted } from './journal'
import { newId } from './newId'
import { reportTrouble } from './storageTrouble'

// Stores data on the device, in one browser database for each space: the app, or a test. It is read at the start and
// written with a short delay.

interface Change {
  table: Table
  key: string
  /** Undefined removes the entry. A function is called only when its content is needed. */
  content?: Noted | Blob | CryptoKey | (() => Uint8Array)
  /** Runs when the change is on disk. */
  saved?: () => void
}

/** All stored texts, by table and key. */
export const texts = {
  storage: new Map<string, string>(),
  preferences: new Map<string, string>(),
  texts: new Map<string, string>()
}

/** Name of the open database; '' while all data is in memory only. */
export let disk = ''
/** Connects to other tabs that use the same database. */
let tabs: BroadcastChannel | undefined
let timer: ReturnType<typeof setTimeout> | undefined
/** Changes that may not be on disk yet, by database, table and key. */
const unsaved = new Map<string, Change>()

/** Opens a space's database, and resolves to the names of its binary files. */
export async function openDisk(space: string): Promise<string[]> {
  disk = `shell/${space}`
  openConnection(disk)
  tabs = new BroadcastChannel(disk)
  tabs.onmessage = startAgain
  try {
    knownRestart = lastRestart()
    const blobs = await readTransaction(load)
    for (const [path, content] of notes(`${disk}/`)) {
      const [, table, key] = /^(\w+)\/(.*)$/s.exec(path.slice(disk.length + 1))!
      if (content instanceof Uint8Array) saveLater({ table: 'databases', key, content })
      else keep(table as 'storage' | 'preferences', key, content)
    }
    // Saved at once, because later these notes could undo what another tab writes meanwhile.
    await save()
    return blobs
  } catch (error) {
    // Data that could not be read must not be overwritten, so from now on all stays in memory.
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

/** Id of the latest call of `restartOtherTabs` in any tab. */
const lastRestart = () => localStorage.getItem(`${disk} restart`)
/** The `lastRestart` that this tab knows of. After a later one it must restart too, and writes nothing any more. */
let knownRestart: string | null

/**
 * Restarts the other tabs with the stored data, as after a sign-out. Stored entries that `isRemoved` chooses are
 * deleted, except for texts that this tab has in memory.
 */
export async function restartOtherTabs(isRemoved?: (table: Table, key: string) => boolean) {
  await save()
  tabs?.postMessage('restart')
  if (!disk) return
  note(`${disk} restart`, newId())
  knownRestart = lastRestart()
  if (isRemoved) await removeUnknown(isRemoved)
}

async function removeUnknown(isRemoved: (table: Table, key: string) => boolean) {
  // These notes are from tabs that were closed or frozen.
  for (const [path] of notes(`${disk}/`)) if (!path.startsWith(`${disk}/databases/`)) removeNote(path)
  const known: Partial<Record<Table, Map<string, string>>> = texts
  await attempt(transaction => {
    for (const table of tables) {
      const store = transaction.objectStore(table)
      const stored = store.getAllKeys()
      stored.onsuccess = () => {
        for (const key of stored.result.map(String))
          if (!known[table]?.has(key) && isRemoved(table, key)) store.delete(key)
      }
    }
  })
}

/** False when another tab has asked this one to restart, which happens now. */
function isCurrent() {
  if (lastRestart() === knownRestart) return true
  startAgain()
  return false
}

function startAgain() {
  unsaved.clear()
  disk = ''
  reload()
}

/** Reloads the app. Outside pages are removed first, because they could ask the user whether to leave. */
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
  // Now one by one, because a change that does not fit must not hold up the others.
  for (const [path, change] of changes) if (unsaved.get(path) === change) await write([[path, change]])
}

async function write(changes: [string, Change][]) {
  if (!(await commit(changes.map(([, change]) => change)))) return false
  for (const [path, change] of changes) {
    removeNote(path)
    if (unsaved.get(path) === change) unsaved.delete(path)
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
    await writeTransaction(work)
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
  return readTransaction(view => result(view.objectStore(table).get(key)))
}

function noteUnsaved() {
  for (const [path, change] of unsaved) {
    const content = contentOf(change)
    // Neither files nor keys can be noted. `CryptoKey` isn't tested for, as it doesn't exist without https.
    if (typeof content !== 'object' || content instanceof Uint8Array) note(path, content)
  }
}

if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', ({ persisted }) => {
    noteUnsaved()
    if (persisted) freeze(isCurrent)
  })
  document.addEventListener('visibilitychange', () => document.hidden && save())
}
