import { note, notes, strike, type Noted } from './journal'
import { reportTrouble } from './storageTrouble'

// What stays on the device: one database of the browser for each space, read at the start, written behind.
// public/local-files.js reads the tables of files as well.
const tables = ['storage', 'preferences', 'texts', 'blobs', 'databases'] as const
type Table = (typeof tables)[number]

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
let connection: Promise<IDBDatabase> | undefined
/** Other tabs of the browser that show the same space. */
let tabs: BroadcastChannel | undefined
let timer: ReturnType<typeof setTimeout> | undefined
/** Changes not known to be on disk, by place. */
const unsaved = new Map<string, Change>()

/** Opens the space and gives the names of its binary files. */
export async function openDisk(space: string): Promise<string[]> {
  if (disk) await leave()
  disk = `shell/${space}`
  tabs?.close()
  tabs = new BroadcastChannel(disk)
  tabs.onmessage = startAgain
  try {
    restart = lastRestart()
    const blobs = await retry(load)
    for (const [place, content] of notes(`${disk}/`)) {
      const [, table, key] = /^(\w+)\/(.*)$/s.exec(place.slice(disk.length + 1))!
      if (content instanceof Uint8Array) saveLater({ table: 'databases', key, content })
      else keep(table as 'storage' | 'preferences', key, content)
    }
    // Saved at once: later it could undo what another page writes meanwhile.
    await save()
    return blobs.map(String)
  } catch (error) {
    // What could not be read must not be written over.
    disk = ''
    reportTrouble(error)
    return []
  }
}

async function load() {
  const view = await begin('readonly')
  const loadTexts = async (table: keyof typeof texts) => {
    const store = view.objectStore(table)
    const [keys, values] = await Promise.all([result(store.getAllKeys()), result(store.getAll())])
    texts[table].clear()
    keys.forEach((key, i) => texts[table].set(String(key), values[i]))
  }
  const [blobs] = await Promise.all([
    result(view.objectStore('blobs').getAllKeys()),
    loadTexts('storage'),
    loadTexts('preferences'),
    loadTexts('texts')
  ])
  return blobs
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
  note(`${disk} restart`, crypto.randomUUID())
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

/** Whatever this page still has in memory counts no more. */
function startAgain() {
  unsaved.clear()
  disk = ''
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
    if (lastRestart() !== restart) {
      startAgain()
      return false
    }
    await retry(() => transact(work))
    return true
  } catch (error) {
    reportTrouble(error)
    return false
  }
}

/** The browser may have dropped the connection: the second try opens a new one. */
function retry<T>(work: () => Promise<T>): Promise<T> {
  return work().catch(() => {
    disconnect()
    return work()
  })
}

/** Transactions under way. */
const running = new Set<IDBTransaction>()
/** Pending while the page is left. */
let isShown: Promise<void> | undefined

async function begin(mode: IDBTransactionMode) {
  const connection = await connect()
  await isShown
  const transaction = connection.transaction(tables, mode)
  running.add(transaction)
  for (const end of ['complete', 'abort'])
    transaction.addEventListener(end, () => running.delete(transaction))
  return transaction
}

async function transact(work: (transaction: IDBTransaction) => void) {
  const transaction = await begin('readwrite')
  await new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onabort = () => reject(transaction.error)
    try {
      work(transaction)
    } catch (error) {
      reject(error)
      transaction.abort()
    }
  })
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
  return retry(async () => result((await begin('readonly')).objectStore(table).get(key)))
}

function connect(): Promise<IDBDatabase> {
  return (connection ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(disk, 1)
    request.onupgradeneeded = () => tables.forEach(table => request.result.createObjectStore(table))
    request.onsuccess = () => {
      // The browser may drop the connection, and a newer app in another tab may have to.
      request.result.onclose = request.result.onversionchange = disconnect
      resolve(request.result)
    }
    request.onerror = () => reject(request.error)
  }))
}

function disconnect() {
  connection?.then(
    database => database.close(),
    () => {}
  )
  connection = undefined
}

function result<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

function noteUnsaved() {
  for (const [place, change] of unsaved) {
    const content = contentOf(change)
    if (!(content instanceof Blob || content instanceof CryptoKey)) note(place, content)
  }
}

/**
 * A browser may freeze a page that is left, and show it again when the user steps back. WebKit freezes its transactions
 * as well, and all other pages would wait for them: they are given up, and begin again when it is shown.
 */
function freeze() {
  isShown = new Promise(resolve => {
    const thaw = () => {
      if (lastRestart() === restart) resolve()
      else startAgain()
    }
    window.addEventListener('pageshow', thaw, { once: true })
  })
  for (const transaction of running)
    try {
      transaction.abort()
    } catch {
      // It is being committed, and needs the page no more.
    }
}

async function leave() {
  noteUnsaved()
  unsaved.clear()
  disconnect()
}

if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', ({ persisted }) => {
    noteUnsaved()
    if (persisted) freeze()
  })
  document.addEventListener('visibilitychange', () => document.hidden && save())
}
