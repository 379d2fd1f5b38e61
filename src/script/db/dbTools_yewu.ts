import { confirm } from '@/shell/dialogs'
import { openFile } from '@/shell/media/documents'
import type { SqlResult } from '@/shell/sql'
import type { ServiceValue } from '../serviceValue'
import { M_alert } from '../messages'
import {
  checkTableRecordIsHave,
  createTable,
  executeSql,
  executeSqlSync,
  openDB,
  selectTable
} from './dbTools'

/** A document that somebody has downloaded to this phone; one row for each person and document. */
export interface DownloadedFile {
  userId: string
  userName: string
  fileId: string
  fileName: string
  fileSize: string
  downUrl: string
  localUrl: string
  remarks: string
}

type FileRowValues = [
  userId: ServiceValue,
  userName: ServiceValue,
  fileId: ServiceValue,
  fileName: ServiceValue,
  fileSize: ServiceValue,
  downUrl: ServiceValue,
  localUrl: string,
  remarks: ServiceValue
]
type SqlCallback = (result: SqlResult) => void

const createTableSql = `CREATE TABLE IF NOT EXISTS Table_YeWu_Files (
  userId varchar(255) NOT NULL,
  userName varchar(255),
  fileId varchar(255) NOT NULL,
  fileName varchar(255),
  fileSize varchar(255),
  downUrl varchar(255),
  localUrl varchar(255),
  remarks varchar(255)
)`
const oneFileClause = 'FROM Table_YeWu_Files WHERE userId = ? AND fileId = ?'

/** Opens the database `YeWuDB`. Its table can be used once this has resolved. */
export const createYeWuTable = () => openDB('YeWuDB', () => createTable('YeWuDB', createTableSql, []))

/** Calls back synchronously. */
export const checkYeWuFileIsHave = (userId: ServiceValue, fileId: ServiceValue, callback: SqlCallback) =>
  checkTableRecordIsHave('YeWuDB', `SELECT * ${oneFileClause}`, [userId, fileId], callback)

/** Calls back synchronously. The file itself stays. */
export const deleteYeWuTableRecords = (userId: ServiceValue, fileId: ServiceValue, callback: SqlCallback) =>
  executeSqlSync('YeWuDB', `DELETE ${oneFileClause}`, [userId, fileId], callback)

export const selectYeWuDownloadFiles = (callback: SqlCallback) =>
  selectTable('all', 'YeWuDB', 'Table_YeWu_Files', '', [], callback)

/** Records a finished download. Replaces an earlier row. */
export function insertYeWuTableByCheck(...values: FileRowValues): void {
  const [userId, , fileId] = values
  deleteYeWuTableRecords(userId, fileId, ({ status }) => status && insertYeWuTable(...values))
}

export function insertYeWuTable(...values: FileRowValues) {
  async function offerToOpen() {
    const buttonIndex = await confirm({ title: '提示', text: '下载成功', buttons: ['确定', '打开'] })
    if (buttonIndex === 1) await openDownloadedFile(values[6])
  }
  const insertSql = 'INSERT INTO Table_YeWu_Files VALUES (?, ?, ?, ?, ?, ?, ?, ?)'
  return executeSql('YeWuDB', insertSql, values, offerToOpen, () => M_alert('下载失败'))
}

/** The file may be missing: clearing the cache removes files, but not their rows. */
export async function openDownloadedFile(localUrl: string) {
  const { status, msg } = await openFile(localUrl)
  if (!status) await M_alert(msg)
}
