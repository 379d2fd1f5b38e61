import { missingEnding, savedFileName, useFilePreview } from '@/kit/media/attachments'
import { getEmailCachePath } from '@/script/addresses'
import { useService } from '@/script/api'
import {
  checkYeWuFileIsHave,
  createYeWuTable,
  insertYeWuTableByCheck,
  openDownloadedFile
} from '@/script/db/dbTools_yewu'
import { countFileSize } from '@/script/documents'
import type { ServiceValue } from '@/script/serviceValue'
import { isParameterOn } from '@/script/parameters'
import { session } from '@/script/session'
import { showActionSheet, confirm } from '@/shell/dialogs'
import { readDocument } from '@/shell/media/documents'
import type { SqlResult } from '@/shell/sql'

export interface LibraryDocument {
  id: ServiceValue
  name: string
  address: string
  size?: string
}

const askConfirmation = async (text: string, buttonText: string) =>
  (await confirm({ title: '提示', text, buttons: [buttonText, '取消'] })) === 0

/** Opens and downloads documents of the library and the index. `showsDocumentName`: the action sheet names the document. */
export function useDocuments({ titled: showsDocumentName = false } = {}) {
  const { M_downLoad } = useService()
  const filePreview = useFilePreview()
  const canDownload = !isParameterOn('文件浏览不可下载')
  const tableCreation = canDownload && createYeWuTable()

  /** The path of the user's downloaded copy: '' if it never existed or was cleared away, undefined if unknown. */
  async function findCopyPath({ id, address }: LibraryDocument): Promise<string | undefined> {
    await tableCreation
    const { status, data } = await new Promise<SqlResult>(resolve =>
      checkYeWuFileIsHave(session('ZhiGongID'), id, resolve)
    )
    // A new version of a document may have the old id, but another address.
    const path = data[0]?.downUrl === address ? data[0].localUrl : ''
    if (status) return path && (await readDocument(path)) ? path : ''
  }

  function downloadFile({ id, name, address }: LibraryDocument) {
    const [staffId, userName] = [session('ZhiGongID'), session('YongHuXM')]
    // The cache names a file after its address, by which other apps couldn't open this one.
    const privatePath = missingEnding(name, address)
      ? `${getEmailCachePath()}${encodeURIComponent(String(id))}/${savedFileName(name, address)}`
      : undefined
    M_downLoad(
      address,
      ({ fileSize, savePath }) =>
        insertYeWuTableByCheck(staffId, userName, id, name, countFileSize(fileSize), address, savePath, ''),
      undefined,
      true,
      { reuse: false, privatePath }
    )
  }

  async function checkIsHave(file: LibraryDocument) {
    const path = await findCopyPath(file)
    if (path) await openDownloadedFile(path)
    else if (path === '' && (await askConfirmation('文件未下载，是否下载？', '下载'))) downloadFile(file)
  }

  async function checkDownloadFile(file: LibraryDocument) {
    const path = await findCopyPath(file)
    if (path === '' || (path && (await askConfirmation('文件已存在，是否重新下载？', '重新下载'))))
      downloadFile(file)
  }

  async function clickItem(file: LibraryDocument) {
    if (!canDownload) return filePreview(file.address, file.name, file.size)
    const title = showsDocumentName ? file.name : undefined
    await [checkIsHave, checkDownloadFile][await showActionSheet({ title, buttons: ['打开', '下载'] })]?.(
      file
    )
  }
  return {
    canDownload,
    clickItem,
    checkIsHave,
    checkDownloadFile
  }
}
