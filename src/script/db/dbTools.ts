import { alert, toast } from '@/shell/dialogs'
import { openDatabase, type Database, type SqlResult } from '@/shell/sql'
import { log } from '@/shell/system'

/** 0 shows the details of failures to the user, 1 does not. */
const startType: number = 0

type Callback = (result: SqlResult, error?: unknown) => void

const databases = new Map<string, Database>()

/** Values are bound to the statement as texts. null, undefined and a single blank count as empty. */
export const checkSqlStr = (value: unknown): string => {
  const text = String(value ?? '')
  return text === ' ' ? '' : text
}

export function alertError(error: unknown) {
  if (startType === 0) alert({ title: '错误提示', text: JSON.stringify(error), button: '确定' })
}

function fail(error: unknown, message: string) {
  alertError(error)
  toast(message, 4000)
}

function execute(kind: 'run' | 'select', name: string, sql: string, values: unknown[]): SqlResult {
  const database = databases.get(name)
  if (!database) return { status: false, data: [], msg: `${name} is not open` }
  return database[kind](sql, values.map(checkSqlStr))
}
/** Executes at once, but returns a promise, so that callbacks run after the calling code. */
const executeAsync = async (...parameters: Parameters<typeof execute>) => execute(...parameters)

export async function openDB(name: string, callback?: (result: { status: true }) => void) {
  try {
    databases.set(name, await openDatabase(name))
  } catch (error) {
    return fail({ status: false, msg: String(error) }, '本地数据库初始化失败')
  }
  callback?.({ status: true })
}

/** Public API that no page here uses. */
export async function closeDB(name: string) {
  const database = databases.get(name)
  if (!database) return fail({ status: false, msg: `${name} is not open` }, '数据库关闭失败')
  databases.delete(name)
  database.close()
}

/** Reads the whole table for the kind "all", else the rows that `sql` selects. */
export async function selectTable(
  kind: string,
  name: string,
  table: string,
  sql: string,
  values: unknown[],
  callback?: Callback
) {
  const isAll = kind === 'all' || kind === 'All'
  const result = await executeAsync(
    'select',
    name,
    isAll ? `SELECT * FROM "${table}"` : sql,
    isAll ? [] : values
  )
  log(`${result.data.length} rows of ${table}`)
  callback?.(result, result.status ? undefined : result)
}

export async function createTable(name: string, sql: string, values: unknown[], callback?: Callback) {
  const result = await executeAsync('run', name, sql, values)
  if (result.status) callback?.(result)
  else fail(result, '数据库建表时出错')
}

/** Public API that no page here uses. */
export async function cleanTable(name: string, table: string, callback?: Callback) {
  const result = await executeAsync('run', name, `DELETE FROM "${table}"`, [])
  if (result.status) callback?.(result)
  else fail(result, '数据库删除清空某张表时出错')
}

export async function executeSql(
  name: string,
  sql: string,
  values: unknown[],
  success?: Callback,
  error?: Callback
) {
  const result = await executeAsync('run', name, sql, values)
  if (result.status) return success?.(result)
  alertError(result)
  error?.(result, result)
}

/** Runs all statements or, when one fails, none. */
export function executeTogether(name: string, statements: { sql: string; values: unknown[] }[]): void {
  const bound = statements.map(({ sql, values }) => ({ sql, values: values.map(checkSqlStr) }))
  const result = databases.get(name)?.transaction(bound) ?? { status: false, msg: `${name} is not open` }
  if (!result.status) alertError(result)
}

export function executeSqlSync(name: string, sql: string, values: unknown[], callback?: Callback): void {
  const result = execute('run', name, sql, values)
  callback?.(result)
}

/** Runs a SELECT and calls back synchronously. */
export function checkTableRecordIsHave(
  name: string,
  sql: string,
  values: unknown[],
  callback?: Callback
): void {
  callback?.(execute('select', name, sql, values))
}
