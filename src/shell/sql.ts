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
  /** For the placeholders, in order. */
  values?: unknown[]
}

export type Database = ReturnType<typeof wrap>

const open = new Map<string, Promise<Database>>()

/** The app may run in several pages at once: each takes over what another one has saved. */
const others = new BroadcastChannel('databases')
others.onmessage = async ({ data: place }) => (await open.get(place))?.refresh()
// WebKit tells a page nothing of what they save while it is left.
globalThis.addEventListener?.('pageshow', ({ persisted }) => {
  if (persisted) for (const database of open.values()) void database.then(({ refresh }) => refresh())
})

/** Opens a database and creates it when it is missing; all who open a name share it. */
export function openDatabase(name: string): Promise<Database> {
  const place = `${disk}/${name}`
  const found = open.get(place) ?? load(name)
  open.set(place, found)
  found.catch(() => open.delete(place))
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
/** For half a minute, since a visit that opens without its draft takes the place of that. */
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

/** Fetches the engine, which takes a thin line seconds, and leaves its start to the first database. */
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
  const place = `${disk}/${name}`
  const saved = () => others.postMessage(place)
  const save = () => saveLater({ table: 'databases', key: name, content: () => engine.export(), saved })
  /** For each reading that is under way, what is written meanwhile. */
  const readings = new Set<Statement[]>()
  function keep(...statements: Statement[]) {
    for (const written of readings) written.push(...statements)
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
      // Where the browser keeps nothing, there is nothing to take over.
      if (!disk) return
      const written: Statement[] = []
      readings.add(written)
      try {
        const fresh = await restore()
        engine.close()
        engine = fresh
        for (const statement of written) attempt(() => execute(statement))
        if (written.length) save()
      } finally {
        readings.delete(written)
      }
    },

    close() {
      open.delete(place)
      saveLater({ table: 'databases', key: name, content: engine.export() })
      engine.close()
    }
  }
}
