import { files } from './files'
import { toReachableUrl } from './http'

export interface DownloadOptions {
  url: string
  /** Private path to save at; without one the file goes to the cache. */
  privatePath?: string
  /** Uses the file if it is there already. */
  reuse?: boolean
  /** Goes on where an earlier try broke off. */
  resume?: boolean
  /** Takes what the browser itself has cached, which may be outdated, without asking the server. */
  allowsBrowserCache?: boolean
  onProgress?: (report: DownloadReport) => void
}

export interface DownloadReport {
  /** 1 done, 2 failed, 0 running. */
  state: 0 | 1 | 2
  percent: number
  /** Local path, '' until done. */
  savePath: string
  /** Bytes; 0 while unknown. */
  fileSize: number
}

const cacheFolder = 'cache'
export const cachePathOf = (url: string) => `${cacheFolder}/${encodeURIComponent(url)}`

/** When the stored files were requested or uploaded, by local path. Has only those since the start of the app. */
const requestTimes = new Map<string, number>()

/**
 * The `src` that draws a picture. Browsers draw the same `src` from memory, so a local picture that may have replaced
 * another one gets the time of its request.
 */
export function toPictureSource(address: string): string {
  const requestTime = requestTimes.get(address)
  return requestTime ? `${address}?${requestTime}` : address
}

const runningDownloads = new Map<string, Promise<DownloadReport>>()

export function download(options: DownloadOptions): Promise<DownloadReport> {
  const path = options.privatePath ?? cachePathOf(options.url)
  const runningDownload = runningDownloads.get(path)
  // A stored file is there at once, even while a newer one is being fetched.
  if (runningDownload && options.reuse && !files.exists(path)) return runningDownload
  const newDownload = fetchAndStore(path, options).finally(() => runningDownloads.delete(path))
  runningDownloads.set(path, newDownload)
  return newDownload
}

async function fetchAndStore(
  path: string,
  { url, reuse, resume, allowsBrowserCache, onProgress }: DownloadOptions
): Promise<DownloadReport> {
  const requestTime = Date.now()
  const doneReport = (file: Blob): DownloadReport => ({
    state: 1,
    percent: 100,
    savePath: files.toLocalPath(path),
    fileSize: file.size
  })
  const storedFile = reuse && (await files.read(path))
  if (storedFile) return doneReport(storedFile)

  let percent = 0
  const cache = allowsBrowserCache ? 'default' : 'no-cache'
  const file = await fetchFile(url, resume, cache, (receivedSize, totalSize) => {
    percent = totalSize ? Math.min(99, Math.floor((receivedSize / totalSize) * 100)) : 0
    onProgress?.({ state: 0, percent, savePath: '', fileSize: totalSize })
  })
  return file && (await storeFetchedFile(path, file, requestTime))
    ? doneReport(file)
    : { state: 2, percent, savePath: '', fileSize: 0 }
}

/** Returns whether the file, or a newer one, is stored now. */
async function storeFetchedFile(path: string, file: Blob, requestTime: number) {
  // A later request may have ended first, or the user has uploaded another file to this address meanwhile.
  const hasNewerFile = (requestTimes.get(files.toLocalPath(path)) ?? 0) > requestTime
  return hasNewerFile || (!(await isRefusal(file, path)) && storeFile(path, file, requestTime))
}

async function storeFile(path: string, file: Blob, requestTime: number) {
  const isStored = await files.write(path, file)
  if (isStored) requestTimes.set(files.toLocalPath(path), requestTime)
  return isStored
}

/** Stores a file that the phone has just uploaded, as if it had been downloaded from its address. */
export const storeUploadedFile = (url: string, file: Blob) => storeFile(cachePathOf(url), file, Date.now())

interface PartialFile {
  chunks: BlobPart[]
  size: number
  /** Tells whether the server still has the same file. */
  version: string
}
const partialFiles = new Map<string, PartialFile>()

/** Resolves to the whole file; undefined when it did not arrive. */
async function fetchFile(
  url: string,
  resume = false,
  cache: RequestCache,
  onProgress: (received: number, total: number) => void
) {
  const earlierPart = resume ? partialFiles.get(url) : undefined
  partialFiles.delete(url)
  const stallTimeout = startStallTimeout()
  let partialFile: PartialFile | undefined
  try {
    const headers = earlierPart && { range: `bytes=${earlierPart.size}-`, 'if-range': earlierPart.version }
    const answer = await fetch(toReachableUrl(url), { headers, cache, signal: stallTimeout.signal })
    const contentType = answer.headers.get('content-type') ?? ''
    if (!answer.ok || !answer.body) return undefined
    const version = answer.headers.get('etag') ?? answer.headers.get('last-modified') ?? ''
    partialFile = earlierPart && answer.status === 206 ? earlierPart : { chunks: [], size: 0, version }
    const remainingSize = Number(answer.headers.get('content-length'))
    const totalSize = remainingSize && partialFile.size + remainingSize
    const reader = answer.body.getReader()
    for (let nextChunk = await reader.read(); !nextChunk.done; nextChunk = await reader.read()) {
      stallTimeout.restartTimeout()
      partialFile.chunks.push(nextChunk.value)
      partialFile.size += nextChunk.value.length
      onProgress(partialFile.size, totalSize)
    }
    return new Blob(partialFile.chunks, { type: contentType })
  } catch {
    if (resume && partialFile?.version && partialFile.size) partialFiles.set(url, partialFile)
    return undefined
  } finally {
    stallTimeout.end()
  }
}

/** Aborts a download that has received nothing for 30 seconds. */
function startStallTimeout() {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const end = () => clearTimeout(timer)
  const restartTimeout = () => {
    end()
    timer = setTimeout(() => controller.abort(), 30_000)
  }
  restartTimeout()
  return { signal: controller.signal, restartTimeout, end }
}

/** Whether something else has come in place of the file. */
async function isRefusal(file: Blob, path: string) {
  const beginning = await file.slice(0, 1000).text()
  return isSignInPage(file.type, path, beginning) || isGatewayAnswer(file.type, path, beginning)
}

/** The sign-in page of a network. Some servers call every file HTML, so the beginning must look like a page too. */
function isSignInPage(contentType: string, path: string, beginning: string) {
  if (!contentType.startsWith('text/html') || /\.html?$/i.test(path)) return false
  if (/\.(txt|csv|rtf|doc|xls)$/i.test(path)) return /^\s*</.test(beginning)
  // Control characters other than line breaks and tabs.
  const isBinary = /^%PDF|[^\P{Cc}\s]/u.test(beginning)
  return !isBinary
}

/** The answer of a gateway, which is empty or {"code":401}, unless the file itself may be like that. */
function isGatewayAnswer(contentType: string, path: string, beginning: string) {
  // Some servers call every file JSON, so that content type means nothing.
  const mayBeJson = /\.json$/i.test(path) || (/\.txt$/i.test(path) && contentType.startsWith('text/plain'))
  return !mayBeJson && /^({\s*"|$)/.test(beginning)
}

/** Local path of a remote picture, which is fetched only once; undefined when it can't be fetched. */
export async function cachePicture(url: string): Promise<string | undefined> {
  // Where pictures can't be stored, a list would otherwise request them all at each view.
  const { savePath } = await download({ url, reuse: true, resume: true, allowsBrowserCache: true })
  return savePath || undefined
}

/** Size in bytes of the cached files, all of which the app can fetch again. */
export const measureCacheSize = () => files.measure(cacheFolder)

/** Removes the cached files, and returns whether all are gone. */
export async function clearCache(): Promise<boolean> {
  partialFiles.clear()
  await files.remove(cacheFolder)
  return !files.exists(cacheFolder)
}
