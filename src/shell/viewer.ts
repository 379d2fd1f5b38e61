import { files } from './files'

export interface Opened {
  status: boolean
  msg: string
}

/** Kinds the browser shows itself. Others, markup among them, are only handed on. */
const kinds: Record<string, string> = {
  pdf: 'application/pdf',
  txt: 'text/plain;charset=utf-8',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  bmp: 'image/bmp'
}

/** Shows a document of the private area, given by its private or local path, or offers it to other apps. */
export async function openDocument(path: string, { otherApps = false } = {}): Promise<Opened> {
  const place = files.fromLocalPath(path) || path
  const file = await files.read(place)
  if (!file) return { status: false, msg: '文件不存在，请重新下载' }
  const name = place.split('/').pop()!
  const type = kinds[name.split('.').pop()!.toLowerCase()]
  const document = new File([file], name, { type: type ?? 'application/octet-stream' })
  const isShown = !otherApps && type && window.open(URL.createObjectURL(document))
  if (!isShown) await handOn(document)
  return { status: true, msg: '' }
}

async function handOn(document: File) {
  const share = { files: [document] }
  if (navigator.canShare?.(share)) return navigator.share(share).catch(() => {})
  const link = window.document.createElement('a')
  link.href = URL.createObjectURL(document)
  link.download = document.name
  link.click()
}
