import { getEmailCachePath } from '@/script/addresses'
import { useService } from '@/script/api'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { showActionSheet } from '@/shell/dialogs'
import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { fileNameIn } from '@/shell/media/documents'
import { system } from '@/shell/system'
import { openWindow } from '@/shell/windows'

/** How a page identifies attachments to the service that turns documents into pictures. */
interface AttachmentSource {
  /** Absent: the attachment has its own `FuJianURL`. */
  pathOf?: (address: string) => string
  /** The service's folder for this kind of attachment. */
  FuJianLJPZ?: string
}

const lastFolderAndFile = (address: string) => address.split('/').slice(-2).join('/')
const pathBelowHospital = (address: string) => address.split(`/${session('CS_HospitalID')}/`)[1] ?? ''

const sourceByPage = {
  EmailDetial_frm: { pathOf: pathBelowHospital, FuJianLJPZ: 'YouXiangFJML' },
  WorkFlowDetail: { pathOf: lastFolderAndFile, FuJianLJPZ: 'ShenPiFJML' },
  WorkFlowDetail_frm: { pathOf: lastFolderAndFile, FuJianLJPZ: 'GongWenSYFJML' },
  YuanNeiDetail_frm: {},
  ZhuanJiaMZYLB_frm: {}
} satisfies Record<string, AttachmentSource>

type AttachmentPage = keyof typeof sourceByPage

/** Parameters of `GetFuJianTPList`. */
export function previewParams(pageName: AttachmentPage, address: string, FuJianURL = '') {
  const { pathOf, FuJianLJPZ }: AttachmentSource = sourceByPage[pageName]
  return { FuJianURL: pathOf ? pathOf(address) : FuJianURL, FuJianLJPZ }
}

const hasEnding = (text: string, ending: string) => text.toLowerCase().endsWith(ending)

const pictureEndings = ['.png', '.bmp', '.jpg', '.jpeg']
const documentEndings = ['.doc', '.docx', '.ppt', '.pptx', '.pdf', '.xls', '.xlsx']
const otherEndings = ['.txt', '.csv', '.rtf', '.wps', '.ofd', '.gif', '.zip', '.rar', '.mp4', '.html']

/** Shows a picture as it is, a document as pictures of its pages. */
async function previewFile(
  address: string,
  nameOrPath: string,
  loadPages: () => Promise<PageRows>,
  emptyText: string
) {
  const endsWithAny = (endings: string[]) => endings.some(ending => hasEnding(nameOrPath, ending))
  if (endsWithAny(pictureEndings)) return previewPictures([address])
  if (!endsWithAny(documentEndings)) return M_alert('该文件格式暂不支持预览')
  const rows = await loadPages()
  if (rows?.length) previewPictures(rows.map(row => row.TuPianDZ))
  else if (rows) await M_alert(emptyText)
}
type PageRows = { TuPianDZ: string }[] | undefined

/** Returns `openFile`, which lets the user preview or download an attachment. */
export function useAttachments(pageName: AttachmentPage) {
  const { postList } = useService()
  return async function openFile(
    givenAddress: ServiceValue,
    givenName: ServiceValue,
    FuJianURL?: string
  ): Promise<void> {
    const [address, name] = [asText(givenAddress), asText(givenName)]
    const choiceIndex = await showActionSheet({ title: '操作', buttons: ['预览', '下载'] })
    const loadPages = () =>
      postList('GetFuJianTPList', previewParams(pageName, address, FuJianURL), { progress: 'modal' })
    if (choiceIndex === 0) await previewFile(address, name, loadPages, '预览失败，请下载查看')
    if (choiceIndex === 1) await downLoad(address, name)
  }
}

/** Returns `filePreview`, for library documents that may be read but not downloaded. */
export function useFilePreview() {
  const { postList } = useService()
  return async function filePreview(WenDangLJ: string, name: string, size?: string): Promise<void> {
    if ((await showActionSheet({ title: size ? `${name} (${size})` : name, buttons: ['预览'] })) !== 0) return
    const loadPages = () => postList('GetWenDangTPList', { WenDangLJ }, { progress: 'modal' })
    await previewFile(WenDangLJ, WenDangLJ + missingEnding(name, WenDangLJ), loadPages, '预览失败')
  }
}

/** Shows pictures as the pages of a document. */
const previewPictures = (ImageURLS: string[]): void =>
  openWindow({
    name: 'TuPianLL_win',
    page: 'html/GongYong/Base_win',
    pageParam: {
      frameName: '../GongYong/TuPianLL_frm',
      title: '文件预览',
      rightTitle: '',
      data: { ImageURLS }
    }
  })

/** The ending of a file's name if its address doesn't tell the type, as "GetFile.aspx?id=5"; otherwise ''. */
export function missingEnding(name: string, address: string): string {
  const ending = /\.[a-z]\w*$/i.exec(name)?.[0] ?? ''
  const knownEndings = [ending, ...pictureEndings, ...documentEndings, ...otherEndings]
  return knownEndings.some(known => hasEnding(fileNameIn(address), known)) ? '' : ending
}

/** The name under which an attachment is saved: its own without the ending, then the last part of its address. */
export function savedFileName(name: string, address: string, separator = '_'): string {
  const stem = name.slice(0, Math.max(0, name.lastIndexOf('.')))
  const fileName = stem + separator + fileNameIn(address) + missingEnding(name, address)
  // A name from outside must neither lead to another folder nor mean the folder itself.
  return fileName.replace(/[/\\\p{Cc}]|^\.*$/gu, '_')
}

/** Adds a number to a name that another file has: "照片_1(2).jpg". */
function unusedFileName(address: string, fileName: string) {
  const otherFileNames = downloads.list().flatMap(({ url, title }) => (url === address ? [] : title))
  let unusedName = fileName
  for (let number = 2; otherFileNames.includes(unusedName); number++)
    unusedName = fileName.replace(/(\.[^.]*)?$/, `(${number})$1`)
  return unusedName
}

/**
 * Downloads an attachment and shows all downloads. A file on the phone is fetched again only if `fetchesAgain`, as on
 * iOS.
 */
export async function downLoad(
  address: string,
  name: string,
  separator?: string,
  fetchesAgain = system.platform === 'ios'
): Promise<void> {
  const fileName = unusedFileName(address, savedFileName(name, address, separator))
  const path = getEmailCachePath() + fileName
  if (files.exists(path)) {
    if (!fetchesAgain) return openDownloadManagerView()
    if (!(await files.remove(path))) return M_alert('无法删除已下载的文件')
  }
  downloadFile(address, fileName)
}

function downloadFile(url: string, title: string) {
  const downloadOptions = { url, savePath: getEmailCachePath() + title, title, cache: true, resume: true }
  if (downloads.enqueue(downloadOptions)) openDownloadManagerView()
}

export const openDownloadManagerView = (): void => openWindow({ page: 'html/ViewTools/Downloads_win' })
