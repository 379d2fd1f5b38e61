import { checkTableRecordIsHave, createTable, executeTogether, openDB } from './dbTools'

const statement = `CREATE TABLE IF NOT EXISTS Table_App_ydzj (
  userId varchar(255) NOT NULL,
  jiezhenID varchar(255) NOT NULL,
  mess text,
  dateTime varchar(255) NOT NULL,
  remarks varchar(255)
)`
const ofPair = 'FROM Table_App_ydzj WHERE userId = ? AND jiezhenID = ?'

/** The drafts of clinic visits, one for each doctor and appointment, in the database `AppDB`. */
export async function ydzj_createTable(): Promise<void> {
  let created: Promise<void> | undefined
  await openDB('AppDB', () => (created = createTable('AppDB', statement, [])))
  await created
}

/** Replaces the draft; after a failure the older one is still there. */
export async function ydzj_insertTableByCheck(
  ...row: [userId: string, jiezhenID: string, mess: string, dateTime: string, remarks: string]
): Promise<void> {
  await ydzj_createTable()
  executeTogether('AppDB', [
    { sql: `DELETE ${ofPair}`, values: row.slice(0, 2) },
    { sql: 'INSERT INTO Table_App_ydzj VALUES (?, ?, ?, ?, ?)', values: row }
  ])
}

export async function ydzj_deleteTableRecords(userId: string, jiezhenID: string): Promise<void> {
  await ydzj_createTable()
  executeTogether('AppDB', [{ sql: `DELETE ${ofPair}`, values: [userId, jiezhenID] }])
}

/** The text of the draft; nothing when there is none or it can't be read. */
export async function ydzj_selectMess(userId: string, jiezhenID: string): Promise<string | undefined> {
  await ydzj_createTable()
  return new Promise(resolve =>
    checkTableRecordIsHave('AppDB', `SELECT mess ${ofPair}`, [userId, jiezhenID], ({ data }) =>
      resolve(data[0]?.mess)
    )
  )
}
