// The connection to the browser's database. Browsers may drop it at any time, and freeze a page that is left.

/** public/local-files.js reads `texts` and `blobs` as well. */
export const tables = ['storage', 'preferences', 'texts', 'blobs', 'databases'] as const
export type Table = (typeof tables)[number]

let name = ''
let connection: Promise<IDBDatabase> | undefined
const running = new Set<IDBTransaction>()
/** Pending while the user is on another site. */
let isShown: Promise<void> | undefined

/** Sets the database that all later calls read and change. */
export const openConnection = (database: string): void => void (name = database)

function connect(): Promise<IDBDatabase> {
  return (connection ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1)
    request.onupgradeneeded = () => tables.forEach(table => request.result.createObjectStore(table))
    request.onsuccess = () => {
      // The browser may drop the connection, and a newer app in another tab may need it closed.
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

async function begin(mode: IDBTransactionMode) {
  const connection = await connect()
  await isShown
  const transaction = connection.transaction(tables, mode)
  running.add(transaction)
  for (const end of ['complete', 'abort'])
    transaction.addEventListener(end, () => running.delete(transaction))
  return transaction
}

/** Repeats failed work once, over a new connection. */
function retry<T>(work: () => Promise<T>): Promise<T> {
  return work().catch(() => {
    disconnect()
    return work()
  })
}

export function result<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

export const readTransaction = <T>(work: (transaction: IDBTransaction) => Promise<T>): Promise<T> =>
  retry(async () => work(await begin('readonly')))

/** Makes all changes or none. */
export const writeTransaction = (work: (transaction: IDBTransaction) => void): Promise<void> =>
  retry(async () => {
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
  })

/**
 * A browser may freeze a page that is left, and show it again when the user steps back. WebKit freezes its
 * transactions too, and other tabs wait for them. So they are aborted, and repeated if the page `mayGoOn` when it is
 * shown again.
 */
export function freeze(mayGoOn: () => boolean): void {
  isShown = new Promise(resolve => {
    addEventListener('pageshow', () => mayGoOn() && resolve(), { once: true })
  })
  for (const transaction of running)
    try {
      transaction.abort()
    } catch {
      // The transaction is being committed, and needs the page no more.
    }
}
