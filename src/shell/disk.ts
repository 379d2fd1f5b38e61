/** What stays on the device: one database of the browser for each space, read at the start, written behind. */

const tables = ['storage', 'preferences', 'texts', 'blobs', 'databases'] as const
type Table = (typeof tables)[number]

interface Change {
  table: Table
  key: string
  /** Nothing removes the entry. */
  content?: string | Blob | Uint8Array | (() => Uint8Array)
}

/** All texts, by table and key. */
export const texts = {
  storage: new Map<string, string>(),
  preferences: new Map<string, string>(),
  texts: new Map<string, string>()
}

let name = ''
let connection: Promise<IDBDatabase> | undefined
let timer: ReturnType<typeof setTimeout> | undefined
/** Changes that are not known to be on disk, by place. */
const unsaved = new Map<string, Change>()
const place = ({ table, key }: Change) => `${name}/${table}/${key}`

/** False while everything lives in memory only. */
export const hasDisk = () => name !== ''

/** Opens the space and gives the names of its binary files. */
export async function openDisk(space: string): Promise<string[]> {
  if (name) await leave()
  name = `shell/${space}`
  try {
    const view = (await connect()).transaction(tables)
    const read = async (table: keyof typeof texts) => {
      const store = view.objectStore(table)
      const [keys, values] = await Promise.all([result(store.getAllKeys()), result(store.getAll())])
      texts[table].clear()
      keys.forEach((key, i) => texts[table].set(key as string, values[i]))
    }
    const blobs = result(view.objectStore('blobs').getAllKeys())
    await Promise.all([read('storage'), read('preferences'), read('texts')])
    replayJournal()
    return (await blobs) as string[]
  } catch (error) {
    // What could not be read must not be written over.
    name = ''
    report(error)
    return []
  }
}

/** Remembers a text at once and saves it soon. */
export function keep(table: 'storage' | 'preferences', key: string, text: string | undefined) {
  if (text === undefined) texts[table].delete(key)
  else texts[table].set(key, text)
  saveLater({ table, key, content: text })
}

export function saveLater(change: Change) {
  if (!name) return
  unsaved.set(place(change), change)
  timer ??= setTimeout(save, 50)
}

async function save() {
  clearTimeout(timer)
  timer = undefined
  const changes = [...unsaved.values()]
  if (!changes.length || (await write(changes))) return
  // One that does not fit must not hold up the others.
  for (const change of changes) if (unsaved.get(place(change)) === change) await write([change])
}

async function write(changes: Change[]) {
  if (!(await commit(changes))) return false
  for (const change of changes) {
    if (unsaved.get(place(change)) === change) unsaved.delete(place(change))
    localStorage.removeItem(place(change))
  }
  return true
}

/** Writes all changes or none. */
export async function commit(changes: Change[]): Promise<boolean> {
  try {
    const transaction = (await connect()).transaction(tables, 'readwrite')
    for (const { table, key, content } of changes) {
      const store = transaction.objectStore(table)
      if (content === undefined) store.delete(key)
      else store.put(typeof content === 'function' ? content() : content, key)
    }
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve()
      transaction.onabort = () => reject(transaction.error)
    })
    return true
  } catch (error) {
    connection = undefined
    report(error)
    return false
  }
}

export async function read<T>(table: Table, key: string): Promise<T | undefined> {
  const change = unsaved.get(place({ table, key }))
  if (change) return change.content as T
  return result((await connect()).transaction(table).objectStore(table).get(key))
}

function connect(): Promise<IDBDatabase> {
  return (connection ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1)
    request.onupgradeneeded = () => tables.forEach(table => request.result.createObjectStore(table))
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  }))
}

function result<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

// The browser may drop a database write when the page goes, never one to localStorage.

function writeJournal() {
  for (const change of unsaved.values()) {
    const content = typeof change.content === 'function' ? change.content() : change.content
    try {
      if (content === undefined) localStorage.setItem(place(change), '')
      else if (typeof content === 'string') localStorage.setItem(place(change), `t${content}`)
      else if (content instanceof Uint8Array) localStorage.setItem(place(change), `b${toText(content)}`)
    } catch {
      // Too big for the journal: the database has most likely taken it already.
    }
  }
}

function replayJournal() {
  for (const entry of Object.keys(localStorage)) {
    if (!entry.startsWith(`${name}/`)) continue
    const [table, ...rest] = entry.slice(name.length + 1).split('/')
    const key = rest.join('/')
    const content = localStorage.getItem(entry) || undefined
    if (table === 'databases') saveLater({ table, key, content: content && toBytes(content.slice(1)) })
    else keep(table as 'storage', key, content?.slice(1))
  }
}

function toText(bytes: Uint8Array) {
  let text = ''
  for (let i = 0; i < bytes.length; i += 8192) text += String.fromCharCode(...bytes.subarray(i, i + 8192))
  return text
}

const toBytes = (text: string) => Uint8Array.from(text, sign => sign.charCodeAt(0))

async function leave() {
  writeJournal()
  unsaved.clear()
  clearTimeout(timer)
  timer = undefined
  ;(await connection?.catch(() => undefined))?.close()
  connection = undefined
}

if (typeof window !== 'undefined') {
  window.addEventListener('pagehide', writeJournal)
  document.addEventListener('visibilitychange', () => document.hidden && save())
}

let trouble = ''
let tell: ((text: string) => void) | undefined

/** Hears once, in words for the user, that data cannot be saved. */
export function onStorageTrouble(fn: (text: string) => void) {
  tell = fn
  if (trouble) fn(trouble)
}

function report(error: unknown) {
  if (trouble) return
  const full = error instanceof DOMException && error.name === 'QuotaExceededError'
  trouble = full
    ? '手机存储空间已满，新内容暂时无法保存。已保存的内容不受影响，请清理空间后重新打开应用。'
    : '浏览器不允许保存数据，本次的内容在关闭应用后不会保留。'
  tell?.(trouble)
}
