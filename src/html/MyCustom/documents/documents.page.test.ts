import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import {
  createYeWuTable,
  insertYeWuTableByCheck,
  selectYeWuDownloadFiles,
  type DownloadedFile
} from '@/script/db/dbTools_yewu'
import { dialogs } from '@/shell/dialogs'
import { clearCache } from '@/shell/download'
import { windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, isOnTop, shows, tap } from '../../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

/** Rows and the header have buttons of the same names. */
const choose = (name: string) => screen.getByRole('dialog').getByRole('button', { name }).click()

test('one row is kept for each person and document, with its texts as they are', async () => {
  await createYeWuTable()
  const title = `"值班" O'Neil`
  for (const [userId, path] of [
    ['8001', 'old'],
    ['8002', 'other'],
    ['8001', 'new']
  ]) {
    insertYeWuTableByCheck(userId, '王芳', 7, title, null, '', path, undefined)
    await expect.poll(() => dialogs[0]?.text).toBe('下载成功')
    dialogs[0].answer(0, '')
  }
  let rows: DownloadedFile[] = []
  await selectYeWuDownloadFiles(({ data }) => (rows = data as DownloadedFile[]))
  expect(rows).toMatchObject([
    { userId: '8002', localUrl: 'other' },
    { userId: '8001', localUrl: 'new', fileId: '7', fileName: title, fileSize: '', remarks: '' }
  ])
})

test('a document of a deep folder is downloaded once, for library and index, until the cache is cleared', async () => {
  open('html/MyCustom/yewu_FileListContainer')
  await tap('规章制度', '医疗管理', '核心制度', /^会诊制度/)
  await choose('打开')
  await answerMessage('文件未下载，是否下载？', '下载')
  await answerMessage('下载成功')
  await screen.getByRole('button', { name: '下载' }).first().click()
  await isOnTop('yewu_FileDownLoadListContainer')
  await expect.element(button(/^会诊制度/)).toBeVisible()
  await expect.element(screen.getByText('值班')).not.toBeInTheDocument()
  expect(windows.slice(1, 4).map(({ name }) => name.replace('yewu_FileListContainer', ''))).toEqual([
    '',
    '1',
    '11'
  ])

  open('html/MyCustom/DataIndex_win', { title: '文档索引' })
  await tap('规章制度', '医疗管理', '核心制度', '会诊制度')
  await choose('下载')
  const fetchSpy = vi.spyOn(window, 'fetch')
  await answerMessage('文件已存在，是否重新下载？', '重新下载')
  await answerMessage('下载成功')
  expect(fetchSpy.mock.calls.some(([address]) => String(address).endsWith('.pdf'))).toBe(true)
  await clearCache()
  await tap('会诊制度')
  await choose('打开')
  await answerMessage('文件未下载，是否下载？', '下载')
  await answerMessage('下载成功', '打开')
  await isOnTop('Document_win')
})

test('a new version of a document is not taken for the copy of the former one', async () => {
  const { ask } = await hospital.signIn(accounts.wardDoctor)
  const [document, newVersion] = await ask('API_GongYongYW.svc/GetWenDang', { MuLuID: '111' })
  for (const { WenDangLJ } of [document, newVersion]) {
    await hospital.answer('GetWenDang', [{ ...document, WenDangLJ }])
    open('html/MyCustom/yewu_FileChildListContainer', { mess: { ID: '111', MuLuMC: '核心制度' } })
    await tap(new RegExp(`^${document.WenDangBT}`))
    await choose('打开')
    await answerMessage('文件未下载，是否下载？', '下载')
    await answerMessage('下载成功')
  }
})

test('where downloads are forbidden a document is only previewed', async () => {
  await signIn('13800003020')
  open('html/MyCustom/yewu_FileListContainer')
  await tap('办事指南', /^差旅费报销须知/)
  expect(dialogs[0].buttons).toEqual(['预览'])
  expect(document.querySelector('.swipe-row')).toBeNull()
  await tap('预览')
  await shows('文件预览')
})
