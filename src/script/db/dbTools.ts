import { alert, toast } from '@/shell/dialogs'
import { openDatabase, type Database, type SqlResult } from '@/shell/sql'
import { log } from '@/shell/system'

/** 0 shows the details of failures to the user, 1 does not. */
const errorMode: number = 0

type SqlCallback = (result: SqlResult, error?: unknown) => void

const openedDatabases = new Map<string, Database>()

/** Values are bound to the statement as texts. null, undefined and a single blank count as empty. */
export const checkSqlStr = (value: unknown): string => {
  const text = String(value ?? '')
  return text === ' ' ? '' : text
}

export function alertError(error: unknown) {
  if (errorMode === 0) alert({ title: '错误提示', text: JSON.stringify(error), buttonText: '确定' })
}

function reportFailure(error: unknown, message: string) {
  alertError(error)
  toast(message, 4000)
}

function executeStatement(
  operation: 'run' | 'select',
  databaseName: string,
  sql: string,
  values: unknown[]
): SqlResult {
  const database = openedDatabases.get(databaseName)
  if (!database) return { status: false, data: [], msg: `${databaseName} is not open` }
  return database[operation](sql, values.map(checkSqlStr))
}
/** Executes at once, but returns a promise, so that callbacks run after the calling code. */
const executeAsync = async (...args: Parameters<typeof executeStatement>) => executeStatement(...args)

export async function openDB(databaseName: string, callback?: (result: { status: true }) => void) {
  try {
    openedDatabases.set(databaseName, await openDatabase(databaseName))
  } catch (error) {
    return reportFailure({ status: false, msg: String(error) }, '本地数据库初始化失败')
  }
  callback?.({ status: true })
}

/** Public API that no page here uses. */
export async function closeDB(databaseName: string) {
  const database = openedDatabases.get(databaseName)
  if (!database) return reportFailure({ status: false, msg: `${databaseName} is not open` }, '数据库关闭失败')
  openedDatabases.delete(databaseName)
  database.close()
}

/** Reads the whole table for the scope "all", else the rows that `sql` selects. */
export async function selectTable(
  selectionScope: string,
  databaseName: string,
  tableName: string,
  sql: string,
  values: unknown[],
  callback?: SqlCallback
) {
  const selectsAll = selectionScope === 'all' || selectionScope === 'All'
  const result = await executeAsync(
    'select',
    databaseName,
    selectsAll ? `SELECT * FROM "${tableName}"` : sql,
    selectsAll ? [] : values
  )
  log(`${result.data.length} rows of ${tableName}`)
  callback?.(result, result.status ? undefined : result)
}

export async function createTable(
  databaseName: string,
  sql: string,
  values: unknown[],
  callback?: SqlCallback
) {
  const result = await executeAsync('run', databaseName, sql, values)
  if (result.status) callback?.(result)
  else reportFailure(result, '数据库建表时出错')
}

/** Public API that no page here uses. */
export async function cleanTable(databaseName: string, tableName: string, callback?: SqlCallback) {
  const result = await executeAsync('run', databaseName, `DELETE FROM "${tableName}"`, [])
  if (result.status) callback?.(result)
  else reportFailure(result, '数据库删除清空某张表时出错')
}

export async function executeSql(
  databaseName: string,
  sql: string,
  values: unknown[],
  success?: SqlCallback,
  error?: SqlCallback
) {
  const result = await executeAsync('run', databaseName, sql, values)
  if (result.status) return success?.(result)
  alertError(result)
  error?.(result, result)
}

/** Runs all statements or, when one fails, none. */
export function executeTransaction(
  databaseName: string,
  statements: { sql: string; values: unknown[] }[]
): void {
  const boundStatements = statements.map(({ sql, values }) => ({ sql, values: values.map(checkSqlStr) }))
  const result = openedDatabases.get(databaseName)?.transaction(boundStatements) ?? {
    status: false,
    msg: `${databaseName} is not open`
  }
  if (!result.status) alertError(result)
}

export function executeSqlSync(
  databaseName: string,
  sql: string,
  values: unknown[],
  callback?: SqlCallback
): void {
  const result = executeStatement('run', databaseName, sql, values)
  callback?.(result)
}

/** Runs a SELECT and calls back synchronously. */
export function checkTableRecordIsHave(
  databaseName: string,
  sql: string,
  values: unknown[],
  callback?: SqlCallback
): void {
  callback?.(executeStatement('select', databaseName, sql, values))
}
