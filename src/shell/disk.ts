import {
  suspendTransactions,
  setDatabase,
  readInTransaction,
  resultOf,
  tableNames,
  writeInTransaction,
  type TableName
} from './databaseConnection'
import { writeNote, findNotes, removeNote, type NoteContent } from './journal'
import { newId } from './newId'
import { reportStorageTrouble } from './storageTrouble'

// Stores data on the device, in one browser database for each space: the app, or a test. It is read at the start and
// written with a short delay.

interface EntryChange {
  table: TableName
  key: string
  /** Undefined removes the entry. A function is called only when its content is needed. */
  content?: NoteContent | Blob | CryptoKey | (() => Uint8Array)
  onWritten?: () => void
}

/** All stored texts, by table and key. */
export const storedTexts = {
  storage: new Map<string, string>(),
  preferences: new Map<string, string>(),
  texts: new Map<string, string>()
}

/** Name of the open database; '' while all data is in memory only. */
export let diskName = ''
/** Connects to other tabs that use the same database. */
let otherTabsChannel: BroadcastChannel | undefined
let writeTimer: ReturnType<typeof setTimeout> | undefined
/** Changes that may not be on disk yet, by database, table and key. */
const unwrittenChanges = new Map<string, EntryChange>()

/** Opens a space's database, and resolves to the paths of its binary files. */
export async function openDisk(storageSpace: string): Promise<string[]> {
  diskName = `shell/${storageSpace}`
  restartIdKey = `${diskName} restart`
  setDatabase(diskName)
  otherTabsChannel = new BroadcastChannel(diskName)
  otherTabsChannel.onmessage = restartTab
  try {
    knownRestartId = readLastRestartId()
    const binaryPaths = await readInTransaction(loadTextsAndBinaryPaths)
    for (const [path, content] of findNotes(`${diskName}/`)) {
      const [, table, key] = /^(\w+)\/(.*)$/s.exec(path.slice(diskName.length + 1))!
      if (content instanceof Uint8Array) writeLater({ table: 'databases', key, content })
      else storeText(table as 'storage' | 'preferences', key, content)
    }
    // Saved at once, because later these notes could undo what another tab writes meanwhile.
    await writeChanges()
    return binaryPaths
  } catch (error) {
    // Data that could not be read must not be overwritten, so from now on all stays in memory.
    diskName = ''
    reportStorageTrouble(error)
    return []
  }
}

async function loadTextsAndBinaryPaths(transaction: IDBTransaction) {
  const [binaryPaths] = await Promise.all([
    resultOf(transaction.objectStore('blobs').getAllKeys()),
    ...Object.entries(storedTexts).map(async ([table, entries]) => {
      const store = transaction.objectStore(table)
      const [keys, values] = await Promise.all([resultOf(store.getAllKeys()), resultOf(store.getAll())])
      keys.forEach((key, index) => entries.set(String(key), values[index]))
    })
  ])
  return binaryPaths.map(String)
}

/** Where the latest call of `restartOtherTabs` in any tab has left its id, as a frozen tab gets no message. */
let restartIdKey = ''
const readLastRestartId = () => localStorage.getItem(restartIdKey)
/** Id of the latest restart that this tab knows of. After a later one it must restart too, and writes nothing more. */
let knownRestartId: string | null

/**
 * Restarts the other tabs with the stored data, as after a sign-out. Stored entries that `shouldRemove` chooses are
 * deleted, except for texts that this tab has in memory.
 */
export async function restartOtherTabs(shouldRemove?: (table: TableName, key: string) => boolean) {
  await writeChanges()
  otherTabsChannel?.postMessage('restart')
  if (!diskName) return
  writeNote(restartIdKey, newId())
  // Read back, because a note isn't stored as the bare id, and not at all if localStorage is full.
  knownRestartId = readLastRestartId()
  if (shouldRemove) await removeUnknownEntries(shouldRemove)
}

async function removeUnknownEntries(shouldRemove: (table: TableName, key: string) => boolean) {
  // These notes are from tabs that were closed or frozen.
  for (const [path] of findNotes(`${diskName}/`))
    if (!path.startsWith(`${diskName}/databases/`)) removeNote(path)
  const knownTexts: Partial<Record<TableName, Map<string, string>>> = storedTexts
  await tryTransaction(transaction => {
    for (const table of tableNames) {
      const store = transaction.objectStore(table)
      const keysRequest = store.getAllKeys()
      keysRequest.onsuccess = () => {
        for (const key of keysRequest.result.map(String))
          if (!knownTexts[table]?.has(key) && shouldRemove(table, key)) store.delete(key)
      }
    }
  })
}

/** Restarts this tab if another one has asked for it, and returns whether it has. */
function restartIfDue() {
  const isDue = readLastRestartId() !== knownRestartId
  if (isDue) restartTab()
  return isDue
}

function restartTab() {
  unwrittenChanges.clear()
  diskName = ''
  reloadApp()
}

/** Reloads the app. Outside pages are removed first, because they could ask the user whether to leave. */
export function reloadApp() {
  for (const outsidePage of document.querySelectorAll('iframe')) outsidePage.remove()
  location.reload()
}

/** Remembers a text at once and saves it soon. */
export function storeText(table: 'storage' | 'preferences', key: string, text: string | undefined) {
  if (text === undefined) storedTexts[table].delete(key)
  else storedTexts[table].set(key, text)
  writeLater({ table, key, content: text })
}

export function writeLater(change: EntryChange) {
  if (!diskName) return
  unwrittenChanges.set(`${diskName}/${change.table}/${change.key}`, change)
  writeTimer ??= setTimeout(writeChanges, 50)
}

async function writeChanges() {
  clearTimeout(writeTimer)
  writeTimer = undefined
  const changes = [...unwrittenChanges]
  if (!changes.length || (await commitUnwrittenChanges(changes))) return
  // Now one by one, because a change that does not fit must not hold up the others.
  for (const [path, change] of changes)
    if (unwrittenChanges.get(path) === change) await commitUnwrittenChanges([[path, change]])
}

async function commitUnwrittenChanges(changes: [string, EntryChange][]) {
  if (!(await commitChanges(changes.map(([, change]) => change)))) return false
  for (const [path, change] of changes) {
    removeNote(path)
    if (unwrittenChanges.get(path) === change) unwrittenChanges.delete(path)
    change.onWritten?.()
  }
  return true
}

/** Writes all changes or none. */
export const commitChanges = (changes: EntryChange[]) =>
  tryTransaction(transaction =>
    changes.forEach(change => applyChange(transaction.objectStore(change.table), change))
  )

async function tryTransaction(work: (transaction: IDBTransaction) => void): Promise<boolean> {
  try {
    // Without `diskName`, the tab already restarts, or the stored data could not be read.
    if (!diskName || restartIfDue()) return false
    await writeInTransaction(work)
    return true
  } catch (error) {
    reportStorageTrouble(error)
    return false
  }
}

const contentOf = ({ content }: EntryChange) => (typeof content === 'function' ? content() : content)

function applyChange(store: IDBObjectStore, change: EntryChange) {
  const content = contentOf(change)
  if (content === undefined) store.delete(change.key)
  else store.put(content, change.key)
}

export async function readEntry<T>(table: TableName, key: string): Promise<T | undefined> {
  if (!diskName) return undefined
  const change = unwrittenChanges.get(`${diskName}/${table}/${key}`)
  if (change) return contentOf(change) as T
  return readInTransaction(transaction => resultOf(transaction.objectStore(table).get(key)))
}

/** All entries whose keys begin with `folder/`, in one request: thousands of requests would hold up all others. */
export const readFolderEntries = <T>(table: TableName, folder: string): Promise<T[]> =>
  readInTransaction(transaction =>
    resultOf(transaction.objectStore(table).getAll(IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`)))
  )

function noteUnwrittenChanges() {
  for (const [path, change] of unwrittenChanges) {
    const content = contentOf(change)
    // Neither files nor keys can be noted. `CryptoKey` isn't tested for, as it doesn't exist without https.
    if (typeof content !== 'object' || content instanceof Uint8Array) writeNote(path, content)
  }
}

if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', ({ persisted }) => {
    noteUnwrittenChanges()
    if (persisted) suspendTransactions(() => !restartIfDue())
  })
  document.addEventListener('visibilitychange', () => document.hidden && writeChanges())
}
