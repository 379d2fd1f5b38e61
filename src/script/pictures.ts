import {
  cachePathOf,
  cachePicture,
  download,
  storeUploadedFile,
  toPictureSource,
  type DownloadReport
} from '@/shell/download'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { session } from './session'
import { setSplitStr, strToArray } from './values'

/** The local path, or '' and the report of the failed download. */
type PictureCallback = (localPath: string, error: DownloadReport | '') => void

/** Finds the local copy of a remote picture, or fetches it. An address without "http" is local already. */
export function downLoadImg(address: string | null | undefined, callback: PictureCallback): void {
  if (!address?.includes('http')) return callback(address ?? '', '')
  const encodedAddress = encodeAddress(address)
  const cachedPath = findCachedPath(encodedAddress)
  if (cachedPath) callback(cachedPath, '')
  else void downLoadWithCache(encodedAddress, callback)
}

/** The path of a cached picture, unless the device has deleted its file. */
function findCachedPath(encodedAddress: string): string | undefined {
  const localPaths = strToArray(session('PicClientPath'), ',')
  return strToArray(session('PicServerPath'), ',')
    .map((address, index) => (address === encodedAddress ? localPaths[index] : ''))
    .find(path => path && files.exists(files.fromLocalPath(path)))
}

export async function downLoadWithCache(encodedAddress: string, callback: PictureCallback): Promise<void> {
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

// The data in a "data:" address may contain "http" too.
const isRemote = (address: string) => address.includes('http') && !address.startsWith('data:')

/** The address that each element should show, and the `src` that it had before its first picture (`initialSrc`). */
const pictureStates = new WeakMap<HTMLImageElement, { address: string; initialSrc: string | null }>()

/** Fills a picture element, remote pictures from the cache: `<img :ref="image => setSrc(image, row.TouXiang)">`. */
export async function setSrc(image: unknown, pictureAddress: string | null | undefined): Promise<void> {
  if (!(image instanceof HTMLImageElement)) return
  const address = pictureAddress ?? ''
  const previousState = pictureStates.get(image) ?? { address: '', initialSrc: image.getAttribute('src') }
  if (previousState.address === address) return
  pictureStates.set(image, { ...previousState, address })
  // The element may still show another person's picture.
  if (previousState.initialSrc) image.src = previousState.initialSrc
  else image.removeAttribute('src')
  // Some hosts let pages show their pictures, but not read and cache them.
  const source = (isRemote(address) && (await cachePicture(address))) || address
  if (source && pictureStates.get(image)?.address === address) image.src = toPictureSource(source)
}

/**
 * Fetches a picture again, because another one may have replaced it at its address, and draws it wherever it is shown.
 * Until then, `setSrc` shows the stored copy. Returns false if the latest picture can't be had.
 */
export async function refreshPicture(address: string): Promise<boolean> {
  if (!isRemote(address)) return true
  const { state } = await download({ url: address, resume: true })
  if (state === 1) redrawStoredPicture(address)
  return state === 1
}

export const isPictureStored = (address: string) => files.exists(cachePathOf(address))

/** Shows the picture that the user has uploaded also where the former one at its address is shown. */
export async function showUploadedPicture(address: string, localPath: string): Promise<void> {
  const picture = await files.read(files.fromLocalPath(localPath))
  if (!picture) return
  for (const url of [address, encodeAddress(address)]) await storeUploadedFile(url, picture)
  redrawStoredPicture(address)
}

function redrawStoredPicture(address: string) {
  const source = toPictureSource(files.toLocalPath(cachePathOf(address)))
  for (const image of document.images) if (pictureStates.get(image)?.address === address) image.src = source
}
