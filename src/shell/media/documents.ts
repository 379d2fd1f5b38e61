import { files } from '../files'
import { openWindow } from '../windows'
import { handOn } from './handOn'

export interface Opened {
  status: boolean
  msg: string
}

/** Kinds the app shows itself, by suffix; all others are for other apps. */
const kinds: Record<string, string> = {
  pdf: 'application/pdf',
  txt: 'text/plain',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  bmp: 'image/bmp',
  webp: 'image/webp'
}

/** A document of the private area, given by its private or local path; nothing when it is gone. */
export async function readDocument(path: string): Promise<File | undefined> {
  const place = files.fromLocalPath(path) || path
  const content = await files.read(place)
  if (!content) return undefined
  const name = nameOf(place)
  const isKnown = Object.values(kinds).includes(content.type)
  const type = kinds[name.split('.').pop()!.toLowerCase()] ?? (isKnown ? content.type : '')
  return new File([content], name, { type })
}

/** What lies in the cache is named after its whole address. */
const nameOf = (place: string) =>
  place.startsWith('cache/') ? fileNameIn(decodeURIComponent(place)) : place.split('/').pop()!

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
export async function openFile(path: string, mode?: number): Promise<Opened> {
  const file = await readDocument(path)
  if (!file) return { status: false, msg: '文件不存在，请重新下载' }
  if (mode === 1 || !file.type) void handOn(file)
  else
    openWindow({
      page: 'html/ViewTools/Document_win',
      pageParam: { title: file.name, path: files.fromLocalPath(path) ? path : files.localPath(path) }
    })
  return { status: true, msg: '' }
}
