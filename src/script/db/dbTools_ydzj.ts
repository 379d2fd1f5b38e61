import { openDatabase } from '@/shell/sql'
import { getAddedDate } from '../dates'
import { checkTableRecordIsHave, createTable, executeTransaction, openDB } from './dbTools'

const createTableSql = `CREATE TABLE IF NOT EXISTS Table_App_ydzj (
  userId varchar(255) NOT NULL,
  jiezhenID varchar(255) NOT NULL,
  mess text,
  dateTime varchar(255) NOT NULL,
  remarks varchar(255)
)`
const oneDraftClause = 'FROM Table_App_ydzj WHERE userId = ? AND jiezhenID = ?'

/** Creates the table of visit drafts in the database `AppDB`: one row for each doctor and appointment. */
export async function ydzj_createTable(): Promise<void> {
  let tableCreation: Promise<void> | undefined
  await openDB('AppDB', () => (tableCreation = createTable('AppDB', createTableSql, [])))
  await tableCreation
}

/**
 * Opens the database, and removes drafts that are older than 90 days: their visits were finished elsewhere, and each
 * change of a visit writes the whole database.
 */
export async function ydzj_deleteOldDrafts(): Promise<void> {
  const database = await openDatabase('AppDB').catch(() => undefined)
  if (!database) return
  await ydzj_createTable()
  const oldDraftsClause = `FROM Table_App_ydzj WHERE dateTime <> '' AND dateTime < ?`
  const values = [getAddedDate(-90).replaceAll('-', '')]
  checkTableRecordIsHave('AppDB', `SELECT 1 ${oldDraftsClause} LIMIT 1`, values, ({ data }) => {
    if (data.length) executeTransaction('AppDB', [{ sql: `DELETE ${oldDraftsClause}`, values }])
  })
}

/** Replaces a visit's draft. If that fails, the older draft stays. */
export async function ydzj_insertTableByCheck(
  ...row: [userId: string, jiezhenID: string, mess: string, dateTime: string, remarks: string]
): Promise<void> {
  await ydzj_createTable()
  executeTransaction('AppDB', [
    { sql: `DELETE ${oneDraftClause}`, values: row.slice(0, 2) },
    { sql: 'INSERT INTO Table_App_ydzj VALUES (?, ?, ?, ?, ?)', values: row }
  ])
}

export async function ydzj_deleteTableRecords(userId: string, jiezhenID: string): Promise<void> {
  await ydzj_createTable()
  executeTransaction('AppDB', [{ sql: `DELETE ${oneDraftClause}`, values: [userId, jiezhenID] }])
}

/** The text of a visit's draft; undefined without one or if it can't be read. */
export async function ydzj_selectMess(userId: string, jiezhenID: string): Promise<string | undefined> {
  await ydzj_createTable()
  return new Promise(resolve =>
    checkTableRecordIsHave('AppDB', `SELECT mess ${oneDraftClause}`, [userId, jiezhenID], ({ data }) =>
      resolve(data[0]?.mess)
    )
  )
}
