import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { dialogs, toasts } from '@/shell/dialogs'
import { loadShell } from '@/shell/persist'
import { getAddedDate } from '../dates'
import {
  checkTableRecordIsHave,
  cleanTable,
  closeDB,
  createTable,
  executeSql,
  executeSqlSync,
  openDB,
  selectTable
} from './dbTools'
import { ydzj_deleteOldDrafts, ydzj_insertTableByCheck, ydzj_selectMess } from './dbTools_ydzj'

/** Resolves to what the function calls back with. */
const callbackResult = (run: (callback: (...answer: any[]) => void) => unknown) => new Promise<any>(run)

const insertSql = 'INSERT INTO visits VALUES (?, ?)'

beforeAll(() => loadShell({ space: 'dbTools' }))
beforeEach(async () => {
  await callbackResult(done => openDB('TestDB', done))
  executeSqlSync('TestDB', 'DROP TABLE IF EXISTS visits', [])
  await callbackResult(done => createTable('TestDB', 'CREATE TABLE visits (id TEXT, note TEXT)', [], done))
  dialogs.length = toasts.length = 0
})

test('values are kept as texts and never change a statement', async () => {
  const notes = [`O'Brien"; DROP TABLE visits; --`, ' ', '  ', null, 5]
  for (const [id, note] of notes.entries()) {
    await callbackResult(done => executeSql('TestDB', insertSql, [id, note], done))
  }
  const { status, data } = await callbackResult(done => selectTable('All', 'TestDB', 'visits', '', [], done))
  expect(status).toBe(true)
  expect(data.map((row: any) => [row.id, row.note])).toEqual([
    ['0', notes[0]],
    ['1', ''],
    ['2', '  '],
    ['3', ''],
    ['4', '5']
  ])
  await callbackResult(done => cleanTable('TestDB', 'visits', done))
  const callback = vi.fn()
  checkTableRecordIsHave('TestDB', 'SELECT * FROM visits WHERE id = ?', [1], callback)
  expect(callback.mock.calls[0][0]).toMatchObject({ status: true, data: [] })
})

test('a failed read shows nothing, a failed write shows an alert, and both call back', async () => {
  const query = 'SELECT * FROM nowhere'
  expect(await callbackResult(done => selectTable('', 'TestDB', 'nowhere', query, [], done))).toMatchObject({
    status: false
  })
  const callback = vi.fn()
  executeSqlSync('TestDB', query, [], callback)
  expect(callback.mock.calls[0][0].status).toBe(false)
  expect(dialogs).toEqual([])

  await callbackResult(done => executeSql('TestDB', 'INSERT INTO nowhere VALUES (1)', [], undefined, done))
  expect(dialogs.map(dialog => dialog.title)).toEqual(['错误提示'])
})

test('a closed database keeps its tables and answers again once opened', async () => {
  executeSqlSync('TestDB', insertSql, ['1', '复诊'])
  await closeDB('TestDB')
  const readNotes = () =>
    callbackResult(done => checkTableRecordIsHave('TestDB', 'SELECT note FROM visits', [], done))
  expect((await readNotes()).status).toBe(false)
  await callbackResult(done => openDB('TestDB', done))
  expect((await readNotes()).data).toEqual([{ note: '复诊' }])
})

test('drafts of visits go after 90 days', async () => {
  const timeText = (days: number) => `${getAddedDate(days).replaceAll('-', '')}080000`
  const timeById = { old: timeText(-91), recent: timeText(-89), undated: '' }
  for (const [id, time] of Object.entries(timeById)) await ydzj_insertTableByCheck('1001', id, '{}', time, '')
  await ydzj_deleteOldDrafts()
  const drafts = await Promise.all(Object.keys(timeById).map(id => ydzj_selectMess('1001', id)))
  expect(drafts).toEqual([undefined, '{}', '{}'])
})
