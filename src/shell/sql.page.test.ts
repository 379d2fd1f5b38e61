import { expect, test } from 'vitest'
import { openDisk, readEntry } from './disk'
import { openDatabase } from './sql'

const database = await openDatabase('AppDB')
database.run('CREATE TABLE drafts (id TEXT PRIMARY KEY, mess TEXT)')
const rows = () => database.select('SELECT * FROM drafts ORDER BY id').data

test('values go through unchanged and never change the statement', () => {
  const mess = `O'Neil"; DROP TABLE drafts; --`
  expect(database.run('INSERT INTO drafts VALUES (?, ?)', ["1'", mess])).toMatchObject({ status: true })
  expect(rows()).toEqual([{ id: "1'", mess }])
})

test('a failed statement returns its error', () => {
  expect(database.select('SELECT * FROM missing')).toEqual({
    status: false,
    data: [],
    msg: expect.stringContaining('missing')
  })
  expect(database.run('INSERT INTO drafts VALUES (?)', [{}]).status).toBe(false)
})

test('a transaction happens whole or not at all', () => {
  database.run('DELETE FROM drafts')
  const insert = (id: string) => ({ sql: 'INSERT INTO drafts VALUES (?, ?)', values: [id, undefined] })
  expect(database.transaction([insert('1'), insert('1')]).status).toBe(false)
  expect(rows()).toEqual([])
  expect(database.transaction([insert('1'), insert('2')]).status).toBe(true)
  expect(rows()).toEqual([
    { id: '1', mess: null },
    { id: '2', mess: null }
  ])
})

test('what has been deleted is gone from the file', async () => {
  await openDisk('deleted')
  const database = await openDatabase('AppDB')
  const file = async () => new TextDecoder('latin1').decode(await readEntry<Uint8Array>('databases', 'AppDB'))
  const identity = '110101195003072316'
  database.run('CREATE TABLE drafts (mess TEXT)')
  database.run('INSERT INTO drafts VALUES (?)', [identity])
  await expect.poll(file).toContain(identity)
  database.run('DELETE FROM drafts')
  await expect.poll(file).not.toContain(identity)
})
