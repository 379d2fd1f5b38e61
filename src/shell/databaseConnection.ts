// The connection to the browser's database. Browsers may drop it at any time, and freeze a page that is left.

/** public/local-files.js reads `texts` and `blobs` as well. */
export const tableNames = ['storage', 'preferences', 'texts', 'blobs', 'databases'] as const
export type TableName = (typeof tableNames)[number]

let databaseName = ''
let connectionPromise: Promise<IDBDatabase> | undefined
const runningTransactions = new Set<IDBTransaction>()
/** Pending while the user is on another site. */
let pageShownAgain: Promise<void> | undefined

/** Sets the database that all later calls read and change. */
export const setDatabase = (name: string): void => void (databaseName = name)

function connect(): Promise<IDBDatabase> {
  return (connectionPromise ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(databaseName, 1)
    request.onupgradeneeded = () => tableNames.forEach(table => request.result.createObjectStore(table))
    request.onsuccess = () => {
      // The browser may drop the connection, and a newer app in another tab may need it closed.
      request.result.onclose = request.result.onversionchange = disconnect
      resolve(request.result)
    }
    request.onerror = () => reject(request.error)
  }))
}

function disconnect() {
  connectionPromise?.then(
    database => database.close(),
    () => {}
  )
  connectionPromise = undefined
}

async function beginTransaction(mode: IDBTransactionMode) {
  const database = await connect()
  await pageShownAgain
  const transaction = database.transaction(tableNames, mode)
  runningTransactions.add(transaction)
  for (const endEventName of ['complete', 'abort'])
    transaction.addEventListener(endEventName, () => runningTransactions.delete(transaction))
  return transaction
}

/** Repeats failed work once, over a new connection. */
function withRetry<T>(work: () => Promise<T>): Promise<T> {
  return work().catch(() => {
    disconnect()
    return work()
  })
}

export function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

export const readInTransaction = <T>(work: (transaction: IDBTransaction) => Promise<T>): Promise<T> =>
  withRetry(async () => work(await beginTransaction('readonly')))

/** Makes all changes or none. */
export const writeInTransaction = (work: (transaction: IDBTransaction) => void): Promise<void> =>
  withRetry(async () => {
    const transaction = await beginTransaction('readwrite')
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
 * transactions too, and other tabs wait for them. So they are aborted, and repeated if the page `mayContinue` when it
 * is shown again.
 */
export function suspendTransactions(mayContinue: () => boolean): void {
  pageShownAgain = new Promise(resolve => {
    addEventListener('pageshow', () => mayContinue() && resolve(), { once: true })
  })
  for (const transaction of runningTransactions)
    try {
      transaction.abort()
    } catch {
      // The transaction is being committed, and needs the page no more.
    }
}
