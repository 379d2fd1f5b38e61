import { files } from './files'
import { reachable } from './http'

export interface DownloadOrder {
  url: string
  /** Private path to save at; without one the file goes to the cache. */
  name?: string
  /** Uses the file if it is there already. */
  reuse?: boolean
  /** Goes on where an earlier try broke off. */
  resume?: boolean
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

const cache = 'cache'
/** Path of the cached file from a web address. */
export const cachePath = (url: string) => `${cache}/${encodeURIComponent(url)}`

const running = new Map<string, Promise<DownloadReport>>()

export function download(order: DownloadOrder): Promise<DownloadReport> {
  const path = order.name ?? cachePath(order.url)
  const found = order.reuse && running.get(path)
  if (found) return found
  const result = save(path, order).finally(() => running.delete(path))
  running.set(path, result)
  return result
}

async function save(
  path: string,
  { url, reuse, resume, onProgress }: DownloadOrder
): Promise<DownloadReport> {
  const stored = reuse && (await files.read(path))
  let percent = 0
  const file =
    stored ||
    (await receive(url, resume, (received, total) => {
      percent = total ? Math.min(99, Math.floor((received / total) * 100)) : 0
      onProgress?.({ state: 0, percent, savePath: '', fileSize: total })
    }))
  if (!file || (!stored && !(await files.write(path, file))))
    return { state: 2, percent, savePath: '', fileSize: 0 }
  return { state: 1, percent: 100, savePath: files.localPath(path), fileSize: file.size }
}

interface Part {
  chunks: BlobPart[]
  size: number
  /** Tells whether the server still has the same file. */
  version: string
}
const brokenOff = new Map<string, Part>()

/** Resolves to the whole file; undefined when it did not arrive. */
async function receive(url: string, resume = false, progress: (received: number, total: number) => void) {
  const earlier = resume ? brokenOff.get(url) : undefined
  brokenOff.delete(url)
  const connection = watchConnection()
  let part: Part | undefined
  try {
    const headers = earlier && { range: `bytes=${earlier.size}-`, 'if-range': earlier.version }
    const answer = await fetch(reachable(url), { headers, signal: connection.signal })
    const type = answer.headers.get('content-type') ?? ''
    if (!answer.ok || !answer.body || isForeignPage(type, url)) return undefined
    const version = answer.headers.get('etag') ?? answer.headers.get('last-modified') ?? ''
    part = earlier && answer.status === 206 ? earlier : { chunks: [], size: 0, version }
    const length = Number(answer.headers.get('content-length'))
    const total = length && part.size + length
    const reader = answer.body.getReader()
    for (let next = await reader.read(); !next.done; next = await reader.read()) {
      connection.alive()
      part.chunks.push(next.value)
      part.size += next.value.length
      progress(part.size, total)
    }
    const file = new Blob(part.chunks, { type })
    return (await isRefusal(file, url)) ? undefined : file
  } catch {
    if (resume && part?.version && part.size) brokenOff.set(url, part)
    return undefined
  } finally {
    connection.end()
  }
}

/** Aborts a download that has received nothing for 30 seconds. */
function watchConnection() {
  const control = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  const end = () => clearTimeout(timer)
  const alive = () => {
    end()
    timer = setTimeout(() => control.abort(), 30_000)
  }
  alive()
  return { signal: control.signal, alive, end }
}

/** Whether a page has come in place of the file, as the sign-in page of a network does. */
const isForeignPage = (type: string, url: string) => type.startsWith('text/html') && !/\.html?$/i.test(url)

/**
 * Whether a gateway has answered in place of the file, with nothing or with {"code":401}. The content type is only
 * trusted for plain texts, because some servers call every file JSON.
 */
async function isRefusal(file: Blob, url: string) {
  const isText = /\.json$/i.test(url) || (/\.txt$/i.test(url) && file.type.startsWith('text/plain'))
  return !isText && /^({\s*"|$)/.test(await file.slice(0, 20).text())
}

/** Local path of a remote picture, which is fetched only once; undefined when it can't be fetched. */
export async function cachedPicture(url: string): Promise<string | undefined> {
  const { savePath } = await download({ url, reuse: true, resume: true })
  return savePath || undefined
}

/** Size in bytes of the cached files, all of which the app can fetch again. */
export async function cacheSize(): Promise<number> {
  const cached = await Promise.all(files.list(cache).map(files.read))
  return cached.reduce((sum, file) => sum + (file?.size ?? 0), 0)
}

/** Removes the cached files, and returns whether all are gone. */
export async function clearCache(): Promise<boolean> {
  brokenOff.clear()
  await files.remove(cache)
  return !files.exists(cache)
}
