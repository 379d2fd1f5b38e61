// The browser's database. Browsers drop the connection when they like, and freeze a page that is left.

/** public/local-files.js reads those of files as well. */
export const tables = ['storage', 'preferences', 'texts', 'blobs', 'databases'] as const
export type Table = (typeof tables)[number]

let name = ''
let connection: Promise<IDBDatabase> | undefined
/** Transactions under way. */
const running = new Set<IDBTransaction>()
/** Pending while the page is left. */
let isShown: Promise<void> | undefined

/** What follows reads and changes this database. */
export const openConnection = (database: string): void => void (name = database)

function connect(): Promise<IDBDatabase> {
  return (connection ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1)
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

async function begin(mode: IDBTransactionMode) {
  const connection = await connect()
  await isShown
  const transaction = connection.transaction(tables, mode)
  running.add(transaction)
  for (const end of ['complete', 'abort'])
    transaction.addEventListener(end, () => running.delete(transaction))
  return transaction
}

/** The second try opens a new connection. */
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

/** Reads in one transaction. */
export const look = <T>(work: (transaction: IDBTransaction) => Promise<T>): Promise<T> =>
  retry(async () => work(await begin('readonly')))

/** Makes all changes or none. */
export const transact = (work: (transaction: IDBTransaction) => void): Promise<void> =>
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
 * A browser may freeze a page that is left, and show it again when the user steps back. WebKit freezes its transactions
 * as well, and all other pages would wait for them: they are given up, and begin again when it is shown, if it `mayGoOn`.
 */
export function freeze(mayGoOn: () => boolean): void {
  isShown = new Promise(resolve => {
    addEventListener('pageshow', () => mayGoOn() && resolve(), { once: true })
  })
  for (const transaction of running)
    try {
      transaction.abort()
    } catch {
      // It is being committed, and needs the page no more.
    }
}
