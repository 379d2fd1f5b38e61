import { reactive } from 'vue'
import { download } from './download'
import { files } from './files'
import { newId } from './newId'
import { preferences } from './preferences'
import { openFile, type OpenResult } from './media/documents'

interface DownloadRequest {
  url: string
  /** Private path, 'EmailAttachment/报告.pdf'. */
  savePath: string
  title: string
  /** Uses the file if it is there already. */
  cache?: boolean
  resume?: boolean
}

export interface DownloadEntry extends DownloadRequest {
  id: string
  mimeType: string
  /** 1 done, 2 failed, 0 running. */
  state: 0 | 1 | 2
  percent: number
  fileSize: number
}

const preferenceKey = 'downloads'
let entries: DownloadEntry[] | undefined

/** The app's downloads. They outlive their pages; the list is reactive and the newest comes first. */
export const downloads = {
  /** Starts a download and returns its id; undefined when the request has no address or a wrong path. */
  enqueue(request: DownloadRequest): string | undefined {
    if (!request.url || !files.toLocalPath(request.savePath)) return undefined
    const id = newId()
    const otherEntries = getEntries().filter(entry => entry.savePath !== request.savePath)
    const entry = reactive({
      ...request,
      id,
      mimeType: '',
      state: 0,
      percent: 0,
      fileSize: 0
    } as DownloadEntry)
    getEntries().splice(0, Infinity, entry, ...otherEntries)
    void runDownload(entry)
    return id
  },

  /** All downloads but those whose file has been removed since. */
  list: () => getEntries().filter(entry => entry.state !== 1 || files.exists(entry.savePath)),

  /** Empties the list; the files stay. */
  clearList() {
    getEntries().length = 0
    storeEntries()
  },

  retry(id: string) {
    const entry = findEntry(id)
    if (entry?.state === 2) void runDownload(entry)
  },

  async open(id: string): Promise<OpenResult> {
    const entry = findEntry(id)
    if (entry?.state !== 1) return { status: false, msg: '文件尚未下载完成' }
    return openFile(entry.savePath)
  }
}

const findEntry = (id: string) => getEntries().find(entry => entry.id === id)

function getEntries() {
  // Downloads that were running when the app ended have failed.
  const restoreEntry = (entry: DownloadEntry) => ({ ...entry, state: entry.state || 2 }) as DownloadEntry
  return (entries ??= reactive(
    JSON.parse(preferences.get(preferenceKey) ?? '[]').map(restoreEntry)
  ) as DownloadEntry[])
}

const storeEntries = () => preferences.set(preferenceKey, JSON.stringify(getEntries()))

async function runDownload(entry: DownloadEntry) {
  entry.state = 0
  storeEntries()
  const { url, savePath, cache, resume } = entry
  const onProgress = ({ percent }: { percent: number }) => (entry.percent = percent)
  const { state, percent, fileSize } = await download({
    url,
    privatePath: savePath,
    reuse: cache,
    resume,
    onProgress
  })
  const mimeType = (state === 1 && (await files.read(savePath))?.type) || ''
  Object.assign(entry, { state, percent, fileSize, mimeType })
  storeEntries()
}
