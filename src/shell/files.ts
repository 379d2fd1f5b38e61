import { commitChanges, diskName, readEntry, readFolderEntries, storedTexts } from './disk'

const packageTexts = new Map<string, string>()
const textFiles = storedTexts.texts
/** Binary files by path. Those on disk have no content here, and are read when needed. */
const binaryFiles = new Map<string, Blob | undefined>()
/** Files that are still being made, by path. */
const pendingFiles = new Map<string, Promise<unknown>>()
let rootAddress = rootAddressOf('app')

/** The app's own files, read only, and its private file area. Paths are relative: 'EmailAttachment/报告.pdf'. */
export const files = {
  readPackageText: (name: string) => packageTexts.get(name) ?? '',

  readText: (path: string) => textFiles.get(normalizePath(path)) ?? '',

  async read(path: string): Promise<Blob | undefined> {
    const normalPath = normalizePath(path)
    await pendingFiles.get(normalPath)
    const text = textFiles.get(normalPath)
    if (text !== undefined) return new Blob([text], { type: 'text/plain' })
    if (!binaryFiles.has(normalPath)) return undefined
    return binaryFiles.get(normalPath) ?? readEntry<Blob>('blobs', normalPath).catch(() => undefined)
  },

  /** Replaces the whole file, or leaves it as it was and answers false. */
  async write(path: string, content: string | Blob): Promise<boolean> {
    const normalPath = normalizePath(path)
    if (!normalPath) return false
    const [text, blob] = typeof content === 'string' ? [content, undefined] : [undefined, content]
    // The blob comes first: WebKit can't store one in a private tab, and a change before it would never end.
    const changes = [
      { table: 'blobs', key: normalPath, content: blob } as const,
      { table: 'texts', key: normalPath, content: text } as const
    ]
    if (diskName && !(await commitChanges(changes))) return false
    removeFromMemory(normalPath)
    if (text !== undefined) textFiles.set(normalPath, text)
    else binaryFiles.set(normalPath, diskName ? undefined : blob)
    return true
  },

  /** Announces a file that is still being made: `exists` is true at once, and `read` waits for the file. */
  announce(path: string, creation: Promise<unknown>) {
    const normalPath = normalizePath(path)
    const creationEnd = creation.catch(() => {}).then(() => pendingFiles.delete(normalPath))
    pendingFiles.set(normalPath, creationEnd)
  },

  /** All files at or below a path. */
  list(path: string): string[] {
    const normalPath = normalizePath(path)
    return [...textFiles.keys(), ...binaryFiles.keys()].filter(
      key => key === normalPath || (normalPath && key.startsWith(`${normalPath}/`))
    )
  },

  /** Total size in bytes of a folder's binary files. */
  async measure(folder: string): Promise<number> {
    const normalPath = normalizePath(folder)
    const folderFiles = diskName
      ? await readFolderEntries<Blob>('blobs', normalPath)
      : files.list(folder).flatMap(path => binaryFiles.get(path) ?? [])
    return folderFiles.reduce((sum, { size }) => sum + size, 0)
  },

  exists: (path: string) => pendingFiles.has(normalizePath(path)) || files.list(path).length > 0,

  /** Removes a file, or a folder with all its files; false when nothing was removed. */
  async remove(path: string): Promise<boolean> {
    const paths = files.list(path)
    const changes = paths.flatMap(key => [{ table: 'texts', key } as const, { table: 'blobs', key } as const])
    if (!paths.length || (diskName && !(await commitChanges(changes)))) return false
    paths.forEach(removeFromMemory)
    return true
  },

  /**
   * The file's lasting address for `<img src>` and uploads. It contains neither "http", by which pages recognise
   * remote files, nor ",", which separates addresses in a list.
   */
  toLocalPath(path: string): string {
    const normalPath = normalizePath(path)
    const encodedPath = normalPath.split('/').map(encodeURIComponent).join('/')
    return normalPath && rootAddress + encodedPath.replaceAll('http', '%68ttp')
  },

  /** The reverse of `toLocalPath`, also with a query at its end: the private path, or '' for any other address. */
  fromLocalPath(localPath: string): string {
    try {
      return localPath.startsWith(rootAddress)
        ? normalizePath(decodeURIComponent(localPath.slice(rootAddress.length).split('?')[0]))
        : ''
    } catch {
      return ''
    }
  }
}

function rootAddressOf(storageSpace: string) {
  return `${import.meta.env.BASE_URL}local/${encodeURIComponent(storageSpace)}/`
}

/** The path in its simplest form, '' when it leads out of the private area. */
function normalizePath(path: string): string {
  const parts = path.split('/').filter(part => part && part !== '.')
  return /^\/|\\/.test(path) || parts.includes('..') ? '' : parts.join('/')
}

function removeFromMemory(normalPath: string) {
  textFiles.delete(normalPath)
  binaryFiles.delete(normalPath)
}

export function initFiles(storageSpace: string, binaryPaths: string[]) {
  rootAddress = rootAddressOf(storageSpace)
  binaryFiles.clear()
  binaryPaths.forEach(key => binaryFiles.set(key, undefined))
}

/** Fetches the package files that pages read synchronously. */
export async function loadPackageTexts() {
  const fileNames = ['config.txt', 'wgt/common.txt']
  await Promise.all(
    fileNames.map(async name => {
      const answer = await fetch(import.meta.env.BASE_URL + name).catch(() => undefined)
      const isText = answer?.ok && answer.headers.get('content-type')?.startsWith('text/plain')
      packageTexts.set(name, isText ? await answer.text() : '')
    })
  )
}
