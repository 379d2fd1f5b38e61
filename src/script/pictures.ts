import { cachedPicture, download, type DownloadReport } from '@/shell/download'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { session } from './session'
import { setSplitStr, strToArray } from './values'

/** The local path, or '' and the report of the failed download. */
type Received = (localPath: string, error: DownloadReport | '') => void

/** Finds the local copy of a remote picture, or fetches it. An address without "http" is local already. */
export function downLoadImg(address: string | null | undefined, callback: Received): void {
  if (!address?.includes('http')) return callback(address ?? '', '')
  const encoded = encodeAddress(address)
  const saved = savedPath(encoded)
  if (saved) callback(saved, '')
  else void downLoadWithCache(encoded, callback)
}

/** The path of a cached picture, unless the device has deleted its file. */
function savedPath(encodedAddress: string): string | undefined {
  const paths = strToArray(session('PicClientPath'), ',')
  return strToArray(session('PicServerPath'), ',')
    .map((address, i) => (address === encodedAddress ? paths[i] : ''))
    .find(path => path && files.exists(files.fromLocalPath(path)))
}

export async function downLoadWithCache(encodedAddress: string, callback: Received): Promise<void> {
  const report = await download({ url: encodedAddress, reuse: true, resume: true })
  if (report.state !== 1) return callback('', report)
  // The lists are comma-separated.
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

/** Downloads a picture without caching its path; `callback` gets every report. Public API that no page here uses. */
export async function downPicWithReport(address: string, callback: (report: DownloadReport) => void) {
  callback(await download({ url: encodeAddress(address), onProgress: callback }))
}

/** Percent-encodes a whole address, also the "%" of escapes that it already has. */
export const encodeAddress = (address: string) => encodeURI(address.replace(/[\ud800-\udfff]/gu, ''))

/** The address that each element should show, and the `src` that it had before its first picture (`blank`). */
const wanted = new WeakMap<HTMLImageElement, { address: string; blank: string | null }>()

/** Fills a picture element, remote pictures from the cache: `<img :ref="image => setSrc(image, row.TouXiang)">`. */
export async function setSrc(image: unknown, picture: string | null | undefined): Promise<void> {
  if (!(image instanceof HTMLImageElement)) return
  const address = picture ?? ''
  const before = wanted.get(image) ?? { address: '', blank: image.getAttribute('src') }
  if (before.address === address) return
  wanted.set(image, { ...before, address })
  // The element may still show another person's picture.
  if (before.blank) image.src = before.blank
  else image.removeAttribute('src')
  // The data in a "data:" address may contain "http" too.
  const isRemote = address.includes('http') && !address.startsWith('data:')
  // Some hosts let pages show their pictures, but not read and cache them.
  const source = (isRemote && (await cachedPicture(address))) || address
  if (source && wanted.get(image)?.address === address) image.src = source
}
