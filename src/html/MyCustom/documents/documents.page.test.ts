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
import { topWindow, windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'

const { signIn, open } = await startApp()
// These are long walks.
vi.setConfig({ testTimeout: 90_000 })
await signIn(accounts.wardDoctor)

const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()
const sees = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
async function tap(...names: (string | RegExp)[]) {
  for (const name of names) await button(name).click()
}

test('one row is kept for each person and document, with its texts as they are', async () => {
  await createYeWuTable()
  const title = `"值班" O'Neil`
  for (const [user, path] of [
    ['8001', 'old'],
    ['8002', 'other'],
    ['8001', 'new']
  ]) {
    insertYeWuTableByCheck(user, '王芳', 7, title, null, '', path, undefined)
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
  await tap('规章制度', '医疗管理', '核心制度', /^会诊制度/, '打开')
  await sees('文件未下载，是否下载？')
  await tap('下载', '确定', '下载')
  await expect.poll(() => topWindow().name).toBe('yewu_FileDownLoadListContainer')
  await sees('会诊制度')
  await expect.element(screen.getByText('值班')).not.toBeInTheDocument()
  expect(windows.slice(1, 4).map(({ name }) => name.replace('yewu_FileListContainer', ''))).toEqual([
    '',
    '1',
    '11'
  ])

  open('html/MyCustom/DataIndex_win', { title: '文档索引' })
  await tap('规章制度', '医疗管理', '核心制度', '会诊制度', '下载')
  await sees('文件已存在，是否重新下载？')
  const fetched = vi.spyOn(window, 'fetch')
  await tap('重新下载', '确定')
  expect(fetched.mock.calls.some(([address]) => String(address).endsWith('.pdf'))).toBe(true)
  await clearCache()
  await tap('会诊制度', '打开')
  await sees('文件未下载，是否下载？')
  await tap('下载', '打开')
  await expect.poll(() => topWindow().name).toBe('Document_win')
})

test('where downloads are forbidden a document is only previewed', async () => {
  await signIn('13800003020')
  open('html/MyCustom/yewu_FileListContainer')
  await tap('办事指南', /^差旅费报销须知/)
  expect(dialogs[0].buttons).toEqual(['预览'])
  expect(document.querySelector('.swipe-row')).toBeNull()
  await tap('预览')
  await sees('文件预览')
})
