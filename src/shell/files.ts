import { commit, disk, read, texts as saved } from './disk'

const packaged = new Map<string, string>()
const texts = saved.texts
/** Binary files by path. Those on disk have no content here, and are read when needed. */
const blobs = new Map<string, Blob | undefined>()
/** Files that are still being made, by path. */
const beingMade = new Map<string, Promise<unknown>>()
let root = addressOf('app')

/** The app's own files, read only, and its private file area. Paths are relative: 'EmailAttachment/报告.pdf'. */
export const files = {
  packageText: (name: string) => packaged.get(name) ?? '',

  readText: (path: string) => texts.get(inside(path)) ?? '',

  async read(path: string): Promise<Blob | undefined> {
    const name = inside(path)
    await beingMade.get(name)
    const text = texts.get(name)
    if (text !== undefined) return new Blob([text], { type: 'text/plain' })
    if (!blobs.has(name)) return undefined
    return blobs.get(name) ?? read<Blob>('blobs', name).catch(() => undefined)
  },

  /** Replaces the whole file, or leaves it as it was and answers false. */
  async write(path: string, content: string | Blob): Promise<boolean> {
    const key = inside(path)
    if (!key) return false
    const [text, blob] = typeof content === 'string' ? [content, undefined] : [undefined, content]
    // The blob comes first: WebKit can't store one in a private tab, and a change before it would never end.
    const change = [
      { table: 'blobs', key, content: blob } as const,
      { table: 'texts', key, content: text } as const
    ]
    if (disk && !(await commit(change))) return false
    forget(key)
    if (text !== undefined) texts.set(key, text)
    else blobs.set(key, disk ? undefined : blob)
    return true
  },

  /** Announces a file that is still being made: `exists` is true at once, and `read` waits for the file. */
  expect(path: string, making: Promise<unknown>) {
    const name = inside(path)
    const made = making.catch(() => {}).then(() => beingMade.delete(name))
    beingMade.set(name, made)
  },

  /** All files at or below a path. */
  list(path: string): string[] {
    const name = inside(path)
    return [...texts.keys(), ...blobs.keys()].filter(
      key => key === name || (name && key.startsWith(`${name}/`))
    )
  },

  exists: (path: string) => beingMade.has(inside(path)) || files.list(path).length > 0,

  /** Removes a file, or a folder with all its files; false when nothing was removed. */
  async remove(path: string): Promise<boolean> {
    const keys = files.list(path)
    const changes = keys.flatMap(key => [{ table: 'texts', key } as const, { table: 'blobs', key } as const])
    if (!keys.length || (disk && !(await commit(changes)))) return false
    keys.forEach(forget)
    return true
  },

  /**
   * The file's lasting address for `<img src>` and uploads. It contains neither "http", by which pages recognise
   * remote files, nor ",", which separates addresses in a list.
   */
  localPath(path: string): string {
    const name = inside(path)
    const encoded = name.split('/').map(encodeURIComponent).join('/')
    return name && root + encoded.replaceAll('http', '%68ttp')
  },

  /** The reverse of `localPath`: the private path, or '' for any other address. */
  fromLocalPath(local: string): string {
    try {
      return local.startsWith(root) ? inside(decodeURIComponent(local.slice(root.length))) : ''
    } catch {
      return ''
    }
  }
}

function addressOf(space: string) {
  return `${import.meta.env.BASE_URL}local/${encodeURIComponent(space)}/`
}

/** The path in its simplest form, '' when it leads out of the private area. */
function inside(path: string): string {
  const parts = path.split('/').filter(part => part && part !== '.')
  return /^\/|\\/.test(path) || parts.includes('..') ? '' : parts.join('/')
}

function forget(key: string) {
  texts.delete(key)
  blobs.delete(key)
}

export function loadFiles(space: string, binary: string[]) {
  root = addressOf(space)
  blobs.clear()
  binary.forEach(key => blobs.set(key, undefined))
}

/** Fetches the package files that pages read synchronously. */
export async function loadPackage() {
  const names = ['config.txt', 'wgt/common.txt']
  await Promise.all(
    names.map(async name => {
      const answer = await fetch(import.meta.env.BASE_URL + name).catch(() => undefined)
      const isText = answer?.ok && answer.headers.get('content-type')?.startsWith('text/plain')
      packaged.set(name, isText ? await answer.text() : '')
    })
  )
}
