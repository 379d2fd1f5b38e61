import { reactive } from 'vue'
import { download } from './download'
import { files } from './files'
import { preferences } from './preferences'
import { openFile, type Opened } from './media/documents'

interface Order {
  url: string
  /** Private path, 'EmailAttachment/报告.pdf'. */
  savePath: string
  title: string
  /** Uses the file if it is there already. */
  cache?: boolean
  resume?: boolean
}

export interface DownloadEntry extends Order {
  id: string
  mimeType: string
  /** 1 done, 2 failed, 0 running. */
  state: 0 | 1 | 2
  percent: number
  fileSize: number
}

const key = 'downloads'
let entries: DownloadEntry[] | undefined

/** The app's downloads. They outlive their pages; the list is reactive and the newest comes first. */
export const downloads = {
  /** Starts a download and returns its id; undefined when the order has no address or a wrong path. */
  enqueue(order: Order): string | undefined {
    if (!order.url || !files.localPath(order.savePath)) return undefined
    const id = Math.random().toString(36).slice(2)
    const others = all().filter(entry => entry.savePath !== order.savePath)
    const entry = reactive({ ...order, id, mimeType: '', state: 0, percent: 0, fileSize: 0 } as DownloadEntry)
    all().splice(0, Infinity, entry, ...others)
    void run(entry)
    return id
  },

  /** All downloads but those whose file has been removed since. */
  list: () => all().filter(entry => entry.state !== 1 || files.exists(entry.savePath)),

  /** Empties the list; the files stay. */
  forget() {
    all().length = 0
    remember()
  },

  retry(id: string) {
    const entry = find(id)
    if (entry?.state === 2) void run(entry)
  },

  async open(id: string): Promise<Opened> {
    const entry = find(id)
    if (entry?.state !== 1) return { status: false, msg: '文件尚未下载完成' }
    return openFile(entry.savePath)
  }
}

const find = (id: string) => all().find(entry => entry.id === id)

function all() {
  // Downloads that were running when the app ended have failed.
  const restore = (entry: DownloadEntry) => ({ ...entry, state: entry.state || 2 }) as DownloadEntry
  return (entries ??= reactive(JSON.parse(preferences.get(key) ?? '[]').map(restore)) as DownloadEntry[])
}

const remember = () => preferences.set(key, JSON.stringify(all()))

async function run(entry: DownloadEntry) {
  entry.state = 0
  remember()
  const { url, savePath, cache, resume } = entry
  const onProgress = ({ percent }: { percent: number }) => (entry.percent = percent)
  const { state, percent, fileSize } = await download({
    url,
    name: savePath,
    reuse: cache,
    resume,
    onProgress
  })
  const mimeType = (state === 1 && (await files.read(savePath))?.type) || ''
  Object.assign(entry, { state, percent, fileSize, mimeType })
  remember()
}
