import { cachedPicture, download, type DownloadReport } from '@/shell/download'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { session } from './session'
import { setSplitStr, strToArray } from './values'

/** The local path, '' when the picture cannot be had; then the failed download comes with it. */
type Received = (localPath: string, error: DownloadReport | '') => void

/** Finds the local copy of a remote picture, or fetches it. An address without "http" is local already. */
export function downLoadImg(address: string | null | undefined, callback: Received): void {
  if (!address?.includes('http')) return callback(address ?? '', '')
  const encoded = encodeAddress(address)
  const saved = savedPath(encoded)
  if (saved) callback(saved, '')
  else void downLoadWithCache(encoded, callback)
}

/** The device may have deleted a file that is still in the list. */
function savedPath(encodedAddress: string): string | undefined {
  const paths = strToArray(session('PicClientPath'), ',')
  return strToArray(session('PicServerPath'), ',')
    .map((address, i) => (address === encodedAddress ? paths[i] : ''))
    .find(path => path && files.exists(files.fromLocalPath(path)))
}

export async function downLoadWithCache(encodedAddress: string, callback: Received): Promise<void> {
  const report = await download({ url: encodedAddress, reuse: true, resume: true })
  if (report.state !== 1) return callback('', report)
  // The lists are divided by commas.
  if (!encodedAddress.includes(',')) {
    storage.set('PicServerPath', setSplitStr(session('PicServerPath'), encodedAddress))
    storage.set('PicClientPath', setSplitStr(session('PicClientPath'), report.savePath))
  }
  callback(report.savePath, '')
}

export function downLoadImgClearCache(): void {
  storage.set('PicServerPath', '')
  storage.set('PicClientPath', '')
}

/** Every report of a download; nothing is remembered. Promised by name, no page uses it. */
export async function downPicWithReport(address: string, callback: (report: DownloadReport) => void) {
  callback(await download({ url: encodeAddress(address), onProgress: callback }))
}

/** Percent-encodes a whole address; one that holds escapes is encoded once more. */
export const encodeAddress = (address: string) => encodeURI(address.replace(/[\ud800-\udfff]/gu, ''))

/** What each element is to show, and what it showed before its first picture. */
const wanted = new WeakMap<HTMLImageElement, { address: string; blank: string | null }>()

/** Fills a picture element, remote pictures from the cache: `<img :ref="image => setSrc(image, row.TouXiang)">`. */
export async function setSrc(image: unknown, given: string | null | undefined): Promise<void> {
  if (!(image instanceof HTMLImageElement)) return
  const address = given ?? ''
  const before = wanted.get(image) ?? { address: '', blank: image.getAttribute('src') }
  if (before.address === address) return
  wanted.set(image, { ...before, address })
  // The element may have stood for somebody else until now.
  if (before.blank) image.src = before.blank
  else image.removeAttribute('src')
  // The text of a picture itself may hold any letters.
  const isRemote = address.includes('http') && !address.startsWith('data:')
  // A host that lets no page read its pictures may still let it show them.
  const source = (isRemote && (await cachedPicture(address))) || address
  if (source && wanted.get(image)?.address === address) image.src = source
}
