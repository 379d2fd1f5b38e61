import { expect, test, vi } from 'vitest'
import type { ExternalName } from './events'
import { openApp } from './testing'

/** Leaves or shows a page that the browser keeps as it is (`persisted`). */
const leaveOrShow = (appWindow: Window, type: 'pagehide' | 'pageshow') =>
  appWindow.dispatchEvent(new PageTransitionEvent(type, { persisted: true }))

test('a reload right after a write keeps every kind of value', async () => {
  const { storage, preferences, reload } = await openApp('kinds')
  const row = { XingMing: '病人', ZhenDuan: '肺部感染'.repeat(10), BaoGao: [null, { ShuZhi: 1.5 }] }
  const list = Array.from({ length: 5000 }, (_, BingRenID) => ({ BingRenID, ...row }))
  const values = { dangQianKsMC: '心内科', dangQianKsMc: '', number: 0, no: false, none: null, list }
  storage.set('careLevel', '一级护理')
  for (const [key, value] of Object.entries(values)) storage.set(key as ExternalName, value)
  storage.remove('careLevel')
  preferences.set('PatternLock', '1235')

  const nextApp = await reload()
  expect(nextApp.storage.keys().sort()).toEqual(Object.keys(values).sort())
  for (const [key, value] of Object.entries(values))
    expect(nextApp.storage.get(key as ExternalName)).toEqual(value)
  expect(nextApp.storage.get('careLevel')).toBeUndefined()
  expect(nextApp.preferences.get('PatternLock')).toBe('1235')
})

test('a tab frozen while it writes delays no other tab, and goes on when it is shown again', async () => {
  // As without https, where the browser has no `CryptoKey`.
  const { storage, files, window } = await openApp('left', { CryptoKey: undefined })
  const { put } = window.IDBObjectStore.prototype
  const write = vi.spyOn(window.IDBObjectStore.prototype, 'put')
  write.mockImplementationOnce(function (this: IDBObjectStore, ...change) {
    // Keeps the transaction open for ever.
    const keepReading = () => void (this.get('').onsuccess = keepReading)
    keepReading()
    return put.apply(this, change)
  })
  const whenWritten = files.write('image/a.png', new Blob(['picture']))
  await expect.poll(() => write.mock.calls.length).toBe(1)
  storage.set('TiXingNR', '头痛三天')
  leaveOrShow(window, 'pagehide')

  const nextApp = await openApp('left')
  expect([nextApp.storage.get('TiXingNR'), nextApp.files.list('image')]).toEqual(['头痛三天', []])
  leaveOrShow(window, 'pageshow')
  expect(await whenWritten).toBe(true)
  expect((await nextApp.reload()).files.list('image')).toEqual(['image/a.png'])
})

test('when two tabs write the same entry, the last write wins', async () => {
  const [oneTab, otherTab] = [await openApp('two'), await openApp('two')]
  oneTab.storage.set('病人姓名', 'one')
  await oneTab.reload()
  otherTab.storage.set('病人姓名', 'other')
  expect((await otherTab.reload()).storage.get('病人姓名')).toBe('other')
  expect((await oneTab.reload()).storage.get('病人姓名')).toBe('other')
})

test('a row written before a reload is there after it', async () => {
  const { openDatabase, reload } = await openApp('rows')
  const database = await openDatabase('AppDB')
  database.run('CREATE TABLE IF NOT EXISTS drafts (mess TEXT)')
  database.run('INSERT INTO drafts VALUES (?)', ['头痛三天'])
  const nextDatabase = await (await reload()).openDatabase('AppDB')
  expect(nextDatabase.select('SELECT * FROM drafts').data).toEqual([{ mess: '头痛三天' }])
})

test('when two tabs write to one database, each keeps the rows of the other', async () => {
  const [oneTab, otherTab] = [await openApp('shared rows'), await openApp('shared rows')]
  const [firstDatabase, secondDatabase] = [
    await oneTab.openDatabase('AppDB'),
    await otherTab.openDatabase('AppDB')
  ]
  firstDatabase.run('CREATE TABLE drafts (mess TEXT)')
  firstDatabase.run('INSERT INTO drafts VALUES (?)', ['头痛三天'])
  const rows = () => secondDatabase.select('SELECT * FROM drafts').data
  await expect.poll(rows).toEqual([{ mess: '头痛三天' }])
  secondDatabase.run('INSERT INTO drafts VALUES (?)', ['发热一天'])
  const nextDatabase = await (await otherTab.reload()).openDatabase('AppDB')
  expect(nextDatabase.select('SELECT * FROM drafts').data).toEqual([
    { mess: '头痛三天' },
    { mess: '发热一天' }
  ])
})

test('a page that was left reads what other tabs have saved when it is shown again', async () => {
  const oneTab = await openApp('left rows')
  // Like WebKit, sends no messages to a page that was left.
  const SilentChannel = class {
    postMessage() {}
  }
  const otherTab = await openApp('left rows', { BroadcastChannel: SilentChannel })
  const [firstDatabase, secondDatabase] = [
    await oneTab.openDatabase('AppDB'),
    await otherTab.openDatabase('AppDB')
  ]
  firstDatabase.run('CREATE TABLE drafts (mess TEXT)')
  firstDatabase.run('INSERT INTO drafts VALUES (?)', ['头痛三天'])
  await oneTab.reload()
  leaveOrShow(otherTab.window, 'pageshow')
  // Written before the other tab's rows have been read.
  await new Promise(resolve => setTimeout(resolve))
  secondDatabase.run('CREATE TABLE IF NOT EXISTS drafts (mess TEXT)')
  secondDatabase.run('INSERT INTO drafts VALUES (?)', ['发热一天'])
  const allRows = [{ mess: '头痛三天' }, { mess: '发热一天' }]
  await expect.poll(() => secondDatabase.select('SELECT * FROM drafts').data).toEqual(allRows)
})

test('a full device is reported once, and the app goes on without losing stored data', async () => {
  const { storage, files, onStorageTrouble, reload, window } = await openApp('full')
  const report = vi.fn()
  onStorageTrouble(report)
  storage.set('病人姓名', '张三')
  await files.write('Contacts.txt', '[1]')
  const store = vi.spyOn(window.IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new window.DOMException('', 'QuotaExceededError')
  })
  expect(await files.write('Contacts.txt', '[1,2]')).toBe(false)
  expect(await files.write('Contacts.txt', new Blob(['[1,2]']))).toBe(false)
  expect(files.readText('Contacts.txt')).toBe('[1]')
  storage.set('患者姓名', '李四')
  await expect.poll(() => store.mock.calls.length).toBeGreaterThan(2)
  expect(storage.get('患者姓名')).toBe('李四')
  expect(report.mock.calls).toEqual([[expect.stringContaining('空间已满')]])

  const nextApp = await reload()
  expect(nextApp.files.readText('Contacts.txt')).toBe('[1]')
  expect([nextApp.storage.get('病人姓名'), nextApp.storage.get('患者姓名')]).toEqual(['张三', '李四'])
})

test('a database connection that the browser dropped is opened again without a message', async () => {
  const { files, onStorageTrouble, window } = await openApp('dropped')
  const report = vi.fn()
  onStorageTrouble(report)
  vi.spyOn(window.IDBDatabase.prototype, 'transaction').mockImplementationOnce(() => {
    throw new window.DOMException('', 'InvalidStateError')
  })
  expect(await files.write('Contacts.txt', '[]')).toBe(true)
  expect(report).not.toHaveBeenCalled()
})

test('in a browser that allows no storage, the app runs from memory', async () => {
  const { storage, files, openDatabase, onStorageTrouble, window } = await openApp('blocked', {
    indexedDB: {
      open: () => {
        throw new Error('denied')
      }
    }
  })
  const report = vi.fn()
  onStorageTrouble(report)
  storage.set('病人姓名', '周建国')
  await files.write('image/a.png', new Blob(['picture']))
  expect(storage.get('病人姓名')).toBe('周建国')
  expect(await (await files.read('image/a.png'))?.text()).toBe('picture')
  const database = await openDatabase('AppDB')
  database.run('CREATE TABLE drafts (mess TEXT)')
  leaveOrShow(window, 'pageshow')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(database.select('SELECT * FROM drafts').status).toBe(true)
  expect(report).toHaveBeenCalledOnce()
})

test.each(['open', 'frozen'])('a tab that is %s restarts after a sign-out in another tab', async state => {
  const isFrozen = state === 'frozen'
  const oneTab = await openApp(state)
  oneTab.storage.set('Token', 'secret')
  await oneTab.restartOtherTabs()
  // A frozen page receives no messages.
  const otherTab = await openApp(state, isFrozen ? { BroadcastChannel: class {} } : {})
  expect(otherTab.storage.get('Token')).toBe('secret')

  const restartedTab = otherTab.waitForNextStart()
  if (isFrozen) leaveOrShow(otherTab.window, 'pagehide')
  oneTab.storage.set('Token', '')
  await oneTab.restartOtherTabs()
  if (isFrozen) leaveOrShow(otherTab.window, 'pageshow')
  expect((await restartedTab).storage.get('Token')).toBe('')
})

test('a tab without a database keeps its data when it is shown again, but restarts after a sign-out', async () => {
  await (await openApp('denied')).restartOtherTabs()
  const { window, waitForNextStart } = await openApp('denied', {
    BroadcastChannel: class {},
    indexedDB: {
      open: () => {
        throw new Error('denied')
      }
    }
  })
  const onRestart = vi.fn()
  void waitForNextStart().then(onRestart)
  leaveOrShow(window, 'pagehide')
  leaveOrShow(window, 'pageshow')
  const otherTab = await openApp('denied')
  expect(onRestart).not.toHaveBeenCalled()

  leaveOrShow(window, 'pagehide')
  await otherTab.restartOtherTabs()
  leaveOrShow(window, 'pageshow')
  await expect.poll(() => onRestart.mock.calls.length).toBe(1)
})

test('of what other tabs have stored, noted or not saved yet, only the chosen entries are removed', async () => {
  const [oneTab, otherTab, closedTab] = [
    await openApp('former'),
    await openApp('former'),
    await openApp('former')
  ]
  oneTab.storage.set('CS_HospitalID', '0020')
  oneTab.storage.set('drafts', { '0020_1003': '家属说青霉素过敏' })
  await oneTab.files.write('image/a.png', new Blob(['picture']))
  const storedKeys = async () => (await openApp('former')).storage.keys()
  await expect.poll(storedKeys).toContain('drafts')
  closedTab.storage.set('病人姓名', '周建国')
  closedTab.window.frameElement!.remove()
  otherTab.storage.set('EnterType', 1)
  oneTab.storage.set('careLevel', '一级护理')

  const restartedTab = oneTab.waitForNextStart()
  await otherTab.restartOtherTabs((_, key) => !key.startsWith('CS_'))
  for (const { storage, files } of [await restartedTab, await otherTab.reload()])
    expect([storage.keys().sort(), files.list('image')]).toEqual([['CS_HospitalID', 'EnterType'], []])
})
