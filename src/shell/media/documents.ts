import { files } from '../files'
import { openWindow } from '../windows'
import { shareFile } from './shareFile'

export interface OpenResult {
  status: boolean
  msg: string
}

/** Types of the files that the app shows itself, by suffix. All others open in other apps. */
const mimeTypesBySuffix: Record<string, string> = {
  pdf: 'application/pdf',
  txt: 'text/plain',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  bmp: 'image/bmp',
  webp: 'image/webp'
}

/** Reads a document of the private file area, by its private or local path; undefined when it is gone. */
export async function readDocument(path: string): Promise<File | undefined> {
  const privatePath = files.fromLocalPath(path) || path
  const content = await files.read(privatePath)
  if (!content) return undefined
  const name = displayNameOf(privatePath)
  const isKnownType = Object.values(mimeTypesBySuffix).includes(content.type)
  const mimeType =
    mimeTypesBySuffix[name.split('.').pop()!.toLowerCase()] ?? (isKnownType ? content.type : '')
  return new File([content], name, { type: mimeType })
}

/** The name to show for a file. A cached file is stored under its whole web address. */
const displayNameOf = (path: string) =>
  path.startsWith('cache/') ? fileNameIn(decodeURIComponent(path)) : path.split('/').pop()!

/** The name of the file at a web address, as people read it. */
export function fileNameIn(address: string): string {
  const name = address.split(/[?#]/)[0].split('/').pop()!
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

/** Shows a document inside the app; with mode 1, or if the app can't, the user chooses another app. */
export async function openFile(path: string, mode?: number): Promise<OpenResult> {
  const file = await readDocument(path)
  if (!file) return { status: false, msg: '文件不存在，请重新下载' }
  if (mode === 1 || !file.type) void shareFile(file)
  else
    openWindow({
      page: 'html/ViewTools/Document_win',
      pageParam: { title: file.name, path: files.fromLocalPath(path) ? path : files.toLocalPath(path) }
    })
  return { status: true, msg: '' }
}
