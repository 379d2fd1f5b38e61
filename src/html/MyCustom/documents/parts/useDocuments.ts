import { useFilePreview } from '@/kit/media/attachments'
import { useService } from '@/script/api'
import {
  checkYeWuFileIsHave,
  createYeWuTable,
  insertYeWuTableByCheck,
  openDownloaded
} from '@/script/db/dbTools_yewu'
import { countFileSize } from '@/script/documents'
import type { Loose } from '@/script/loose'
import { isOn } from '@/script/parameters'
import { session } from '@/script/session'
import { actionSheet, confirm } from '@/shell/dialogs'
import { readDocument } from '@/shell/media/documents'
import type { SqlResult } from '@/shell/sql'

export interface LibraryDocument {
  id: Loose
  name: string
  address: string
  size?: string
}

const isConfirmed = async (text: string, button: string) =>
  (await confirm({ title: '提示', text, buttons: [button, '取消'] })) === 0

/** Opens and downloads documents of the library and the index. `titled`: the action sheet names the document. */
export function useDocuments({ titled = false } = {}) {
  const { M_downLoad } = useService()
  const filePreview = useFilePreview()
  const canDownload = !isOn('文件浏览不可下载')
  const opened = canDownload && createYeWuTable()

  /** The path of the user's downloaded copy: '' if it never existed or was cleared away, undefined if unknown. */
  async function copyOf({ id }: LibraryDocument): Promise<string | undefined> {
    await opened
    const { status, data } = await new Promise<SqlResult>(resolve =>
      checkYeWuFileIsHave(session('ZhiGongID'), id, resolve)
    )
    const path = data[0]?.localUrl
    if (status) return path && (await readDocument(path)) ? path : ''
  }

  function downloadFile({ id, name, address }: LibraryDocument) {
    const [userId, userName] = [session('ZhiGongID'), session('YongHuXM')]
    M_downLoad(
      address,
      ({ fileSize, savePath }) =>
        insertYeWuTableByCheck(userId, userName, id, name, countFileSize(fileSize), address, savePath, ''),
      undefined,
      true,
      { reuse: false }
    )
  }

  async function checkIsHave(file: LibraryDocument) {
    const path = await copyOf(file)
    if (path) await openDownloaded(path)
    else if (path === '' && (await isConfirmed('文件未下载，是否下载？', '下载'))) downloadFile(file)
  }

  async function checkDownloadFile(file: LibraryDocument) {
    const path = await copyOf(file)
    if (path === '' || (path && (await isConfirmed('文件已存在，是否重新下载？', '重新下载'))))
      downloadFile(file)
  }

  async function clickItem(file: LibraryDocument) {
    if (!canDownload) return filePreview(file.address, file.name, file.size)
    const title = titled ? file.name : undefined
    await [checkIsHave, checkDownloadFile][await actionSheet({ title, buttons: ['打开', '下载'] })]?.(file)
  }
  return { canDownload, clickItem, checkIsHave, checkDownloadFile }
}
