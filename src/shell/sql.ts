import type { Database as Engine, SqlValue } from 'sql.js'
import wasm from 'sql.js/dist/sql-wasm-browser.wasm?url'
import { disk, read, saveLater } from './disk'

export interface SqlResult {
  status: boolean
  data: Record<string, any>[]
  msg: string
}

interface Statement {
  sql: string
  /** For the statement's placeholders, in order. */
  values?: unknown[]
}

export type Database = ReturnType<typeof wrap>

const open = new Map<string, Promise<Database>>()

/** Connects to other tabs. Each loads a database again when another one has saved it. */
const otherTabs = new BroadcastChannel('databases')
otherTabs.onmessage = async ({ data: path }) => (await open.get(path))?.refresh()
// In WebKit a page that was left and is shown again has missed the messages of other tabs.
globalThis.addEventListener?.('pageshow', ({ persisted }) => {
  if (persisted) for (const database of open.values()) void database.then(({ refresh }) => refresh())
})

/** Opens or creates a database. All callers with the same name share it. */
export function openDatabase(name: string): Promise<Database> {
  const path = `${disk}/${name}`
  const found = open.get(path) ?? load(name)
  open.set(path, found)
  found.catch(() => open.delete(path))
  return found
}

async function fetchBinary() {
  const answer = await fetch(wasm)
  // A gateway may answer with a page of its own.
  const isPage = answer.headers.get('content-type')?.startsWith('text/html')
  if (!answer.ok || isPage) throw new Error(`${answer.status} for ${wasm}`)
  return answer.arrayBuffer()
}
const fetchFiles = () => Promise.all([import('sql.js'), fetchBinary()])
/** Tries for half a minute, because a visit that opens without its draft would overwrite the draft. */
async function fetchEngine() {
  for (let tries = 1; tries < 10; tries++)
    try {
      return await fetchFiles()
    } catch {
      await new Promise(resolve => setTimeout(resolve, 3000))
    }
  return fetchFiles()
}
let engineFiles: ReturnType<typeof fetchEngine> | undefined

/** Fetches the SQL engine early, as that takes seconds on a slow connection. `load` starts the engine. */
export function prepareDatabases() {
  engineFiles ??= fetchEngine()
  engineFiles.catch(() => (engineFiles = undefined))
  return engineFiles
}

async function load(name: string) {
  const [{ default: start }, wasmBinary] = await prepareDatabases()
  const { Database } = await start({ wasmBinary }).catch(error => {
    engineFiles = undefined
    throw error
  })
  // Without the pragma, SQLite leaves the bytes of deleted rows in the file.
  const restore = async () =>
    new Database(await read<Uint8Array>('databases', name)).run('PRAGMA secure_delete = ON')
  return wrap(name, await restore(), restore)
}

function wrap(name: string, engine: Engine, restore: () => Promise<Engine>) {
  const path = `${disk}/${name}`
  const saved = () => otherTabs.postMessage(path)
  const save = () => saveLater({ table: 'databases', key: name, content: () => engine.export(), saved })
  /** For each running `refresh`, the statements run since it began. */
  const refreshes = new Set<Statement[]>()
  function keep(...statements: Statement[]) {
    for (const written of refreshes) written.push(...statements)
    save()
  }

  function execute({ sql, values = [] }: Statement) {
    const statement = engine.prepare(sql)
    try {
      statement.bind(values.map(value => value ?? null) as SqlValue[])
      const rows = []
      while (statement.step()) rows.push(statement.getAsObject())
      return rows
    } finally {
      statement.free()
    }
  }

  function attempt(work: () => Record<string, any>[]): SqlResult {
    try {
      return { status: true, data: work(), msg: '' }
    } catch (error) {
      return { status: false, data: [], msg: error instanceof Error ? error.message : String(error) }
    }
  }

  return {
    select: (sql: string, values?: unknown[]) => attempt(() => execute({ sql, values })),

    run(sql: string, values?: unknown[]) {
      const result = attempt(() => execute({ sql, values }))
      if (result.status) keep({ sql, values })
      return result
    },

    /** Runs all statements or, when one fails, none. */
    transaction(statements: Statement[]) {
      const result = attempt(() => {
        engine.run('BEGIN')
        const rows = statements.flatMap(execute)
        engine.run('COMMIT')
        return rows
      })
      if (result.status) keep(...statements)
      else attempt(() => execute({ sql: 'ROLLBACK' }))
      return result
    },

    async refresh() {
      // Without storage on the device, other tabs can't have saved anything.
      if (!disk) return
      const written: Statement[] = []
      refreshes.add(written)
      try {
        const fresh = await restore()
        engine.close()
        engine = fresh
        for (const statement of written) attempt(() => execute(statement))
        if (written.length) save()
      } finally {
        refreshes.delete(written)
      }
    },

    close() {
      open.delete(path)
      saveLater({ table: 'databases', key: name, content: engine.export() })
      engine.close()
    }
  }
}
