import type { Database as SqlJsDatabase, SqlValue } from 'sql.js'
import wasmUrl from 'sql.js/dist/sql-wasm-browser.wasm?url'
import { diskName, readEntry, writeLater } from './disk'

export interface SqlResult {
  status: boolean
  data: Record<string, any>[]
  msg: string
}

interface SqlStatement {
  sql: string
  /** For the statement's placeholders, in order. */
  values?: unknown[]
}

export type Database = ReturnType<typeof createDatabase>

const databasesByPath = new Map<string, Promise<Database>>()

/** Connects to other tabs. Each loads a database again when another one has saved it. */
const otherTabsChannel = new BroadcastChannel('databases')
otherTabsChannel.onmessage = async ({ data: path }) => (await databasesByPath.get(path))?.refresh()
// In WebKit a page that was left and is shown again has missed the messages of other tabs.
globalThis.addEventListener?.('pageshow', ({ persisted }) => {
  if (persisted)
    for (const database of databasesByPath.values()) void database.then(({ refresh }) => refresh())
})

/** Opens or creates a database. All callers with the same name share it. */
export function openDatabase(name: string): Promise<Database> {
  const path = `${diskName}/${name}`
  const database = databasesByPath.get(path) ?? loadDatabase(name)
  databasesByPath.set(path, database)
  database.catch(() => databasesByPath.delete(path))
  return database
}

async function fetchWasm() {
  const answer = await fetch(wasmUrl)
  // A gateway may answer with a page of its own.
  const isHtml = answer.headers.get('content-type')?.startsWith('text/html')
  if (!answer.ok || isHtml) throw new Error(`${answer.status} for ${wasmUrl}`)
  return answer.arrayBuffer()
}
const fetchEngineFiles = () => Promise.all([import('sql.js'), fetchWasm()])
/** Tries for half a minute, because a visit that opens without its draft would overwrite the draft. */
async function fetchEngineWithRetry() {
  for (let tries = 1; tries < 10; tries++)
    try {
      return await fetchEngineFiles()
    } catch {
      await new Promise(resolve => setTimeout(resolve, 3000))
    }
  return fetchEngineFiles()
}
let engineFiles: ReturnType<typeof fetchEngineWithRetry> | undefined

/** Fetches the SQL engine early, as that takes seconds on a slow connection. `loadDatabase` starts the engine. */
export function prefetchSqlEngine() {
  engineFiles ??= fetchEngineWithRetry()
  engineFiles.catch(() => (engineFiles = undefined))
  return engineFiles
}

async function loadDatabase(name: string) {
  const [{ default: initSqlJs }, wasmBinary] = await prefetchSqlEngine()
  const { Database } = await initSqlJs({ wasmBinary }).catch(error => {
    engineFiles = undefined
    throw error
  })
  // Without the pragma, SQLite leaves the bytes of deleted rows in the file.
  const readStoredDatabase = async () =>
    new Database(await readEntry<Uint8Array>('databases', name)).run('PRAGMA secure_delete = ON')
  return createDatabase(name, await readStoredDatabase(), readStoredDatabase)
}

function createDatabase(
  name: string,
  memoryDatabase: SqlJsDatabase,
  readStoredDatabase: () => Promise<SqlJsDatabase>
) {
  const path = `${diskName}/${name}`
  const tellOtherTabs = () => otherTabsChannel.postMessage(path)
  const storeDatabase = () =>
    writeLater({
      table: 'databases',
      key: name,
      content: () => memoryDatabase.export(),
      onWritten: tellOtherTabs
    })
  /** For each running `refresh`, the statements run since it began. */
  const statementsSinceRefresh = new Set<SqlStatement[]>()
  function storeChangesBy(...statements: SqlStatement[]) {
    for (const newStatements of statementsSinceRefresh) newStatements.push(...statements)
    storeDatabase()
  }

  function executeStatement({ sql, values = [] }: SqlStatement) {
    const statement = memoryDatabase.prepare(sql)
    try {
      statement.bind(values.map(value => value ?? null) as SqlValue[])
      const rows = []
      while (statement.step()) rows.push(statement.getAsObject())
      return rows
    } finally {
      statement.free()
    }
  }

  function toSqlResult(work: () => Record<string, any>[]): SqlResult {
    try {
      return { status: true, data: work(), msg: '' }
    } catch (error) {
      return { status: false, data: [], msg: error instanceof Error ? error.message : String(error) }
    }
  }

  return {
    select: (sql: string, values?: unknown[]) => toSqlResult(() => executeStatement({ sql, values })),

    run(sql: string, values?: unknown[]) {
      const result = toSqlResult(() => executeStatement({ sql, values }))
      if (result.status) storeChangesBy({ sql, values })
      return result
    },

    /** Runs all statements or, when one fails, none. */
    transaction(statements: SqlStatement[]) {
      const result = toSqlResult(() => {
        memoryDatabase.run('BEGIN')
        const rows = statements.flatMap(executeStatement)
        memoryDatabase.run('COMMIT')
        return rows
      })
      if (result.status) storeChangesBy(...statements)
      else toSqlResult(() => executeStatement({ sql: 'ROLLBACK' }))
      return result
    },

    async refresh() {
      // Without storage on the device, other tabs can't have saved anything.
      if (!diskName) return
      const newStatements: SqlStatement[] = []
      statementsSinceRefresh.add(newStatements)
      try {
        const freshDatabase = await readStoredDatabase()
        memoryDatabase.close()
        memoryDatabase = freshDatabase
        for (const statement of newStatements) toSqlResult(() => executeStatement(statement))
        if (newStatements.length) storeDatabase()
      } finally {
        statementsSinceRefresh.delete(newStatements)
      }
    },

    close() {
      databasesByPath.delete(path)
      writeLater({ table: 'databases', key: name, content: memoryDatabase.export() })
      memoryDatabase.close()
    }
  }
}
