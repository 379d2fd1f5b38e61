import { getEmailCachePath } from '@/script/addresses'
import { useService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { actionSheet } from '@/shell/dialogs'
import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { fileNameIn } from '@/shell/media/documents'
import { system } from '@/shell/system'
import { openWindow } from '@/shell/windows'

/** How a page identifies attachments to the service that turns documents into pictures. */
interface Source {
  /** Absent: the attachment has its own `FuJianURL`. */
  path?: (address: string) => string
  /** The service's folder for this kind of attachment. */
  FuJianLJPZ?: string
}

const lastFolderAndFile = (address: string) => address.split('/').slice(-2).join('/')
const belowHospital = (address: string) => address.split(`/${session('CS_HospitalID')}/`)[1] ?? ''

const sources = {
  EmailDetial_frm: { path: belowHospital, FuJianLJPZ: 'YouXiangFJML' },
  WorkFlowDetail: { path: lastFolderAndFile, FuJianLJPZ: 'ShenPiFJML' },
  WorkFlowDetail_frm: { path: lastFolderAndFile, FuJianLJPZ: 'GongWenSYFJML' },
  YuanNeiDetail_frm: {},
  ZhuanJiaMZYLB_frm: {}
} satisfies Record<string, Source>

type AttachmentPage = keyof typeof sources

/** Parameters of `GetFuJianTPList`. */
export function previewParams(page: AttachmentPage, address: string, FuJianURL = '') {
  const { path, FuJianLJPZ }: Source = sources[page]
  return { FuJianURL: path ? path(address) : FuJianURL, FuJianLJPZ }
}

const hasEnding = (text: string, ending: string) => text.toLowerCase().endsWith(ending)

const pictureEndings = ['.png', '.bmp', '.jpg', '.jpeg']
const documentEndings = ['.doc', '.docx', '.ppt', '.pptx', '.pdf', '.xls', '.xlsx']

/** Shows a picture as it is, a document as pictures of its pages. */
async function preview(address: string, name: string, pages: () => Promise<Pages>, textWhenEmpty: string) {
  const isOneOf = (endings: string[]) => endings.some(ending => hasEnding(name, ending))
  if (isOneOf(pictureEndings)) return previewPictures([address])
  if (!isOneOf(documentEndings)) return M_alert('该文件格式暂不支持预览')
  const rows = await pages()
  if (rows?.length) previewPictures(rows.map(row => row.TuPianDZ))
  else if (rows) await M_alert(textWhenEmpty)
}
type Pages = { TuPianDZ: string }[] | undefined

/** Returns `openFile`, which lets the user preview or download an attachment. */
export function useAttachments(page: AttachmentPage) {
  const { postList } = useService()
  return async function openFile(givenAddress: Loose, givenName: Loose, FuJianURL?: string): Promise<void> {
    const [address, name] = [asText(givenAddress), asText(givenName)]
    const choice = await actionSheet({ title: '操作', buttons: ['预览', '下载'] })
    const pages = () =>
      postList('GetFuJianTPList', previewParams(page, address, FuJianURL), { progress: 'modal' })
    if (choice === 0) await preview(address, name, pages, '预览失败，请下载查看')
    if (choice === 1) await downLoad(address, name)
  }
}

/** Returns `filePreview`, for library documents that may be read but not downloaded. */
export function useFilePreview() {
  const { postList } = useService()
  return async function filePreview(WenDangLJ: string, name: string, size?: string): Promise<void> {
    if ((await actionSheet({ title: size ? `${name} (${size})` : name, buttons: ['预览'] })) !== 0) return
    const pages = () => postList('GetWenDangTPList', { WenDangLJ }, { progress: 'modal' })
    await preview(WenDangLJ, WenDangLJ, pages, '预览失败')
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

/** The name under which an attachment is saved: its own without the ending, then the last part of its address. */
export function savedName(name: string, address: string, joint = '_'): string {
  const stem = name.slice(0, Math.max(0, name.lastIndexOf('.')))
  // A name from outside must neither lead to another folder nor mean the folder itself.
  return (stem + joint + fileNameIn(address)).replace(/[/\\\p{Cc}]|^\.*$/gu, '_')
}

/** Adds a number to a name that another file has: "照片_1(2).jpg". */
function freeTitle(address: string, saved: string) {
  const others = downloads.list().flatMap(({ url, title }) => (url === address ? [] : title))
  let title = saved
  for (let number = 2; others.includes(title); number++) title = saved.replace(/(\.[^.]*)?$/, `(${number})$1`)
  return title
}

/**
 * Downloads an attachment and shows all downloads. A file on the phone is fetched again only if `anew`, as on iOS.
 */
export async function downLoad(
  address: string,
  name: string,
  joint?: string,
  anew = system.kind === 'ios'
): Promise<void> {
  const saved = freeTitle(address, savedName(name, address, joint))
  const path = getEmailCachePath() + saved
  if (files.exists(path)) {
    if (!anew) return openDownloadManagerView()
    if (!(await files.remove(path))) return M_alert('无法删除已下载的文件')
  }
  downloadFile(address, saved)
}

function downloadFile(url: string, title: string) {
  const order = { url, savePath: getEmailCachePath() + title, title, cache: true, resume: true }
  if (downloads.enqueue(order)) openDownloadManagerView()
}

export const openDownloadManagerView = (): void => openWindow({ page: 'html/ViewTools/Downloads_win' })
