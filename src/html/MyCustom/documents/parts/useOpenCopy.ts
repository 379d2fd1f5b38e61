import { openDownloadedFile } from '@/script/db/dbTools_yewu'
import { M_toast } from '@/script/messages'
import { encodeAddress } from '@/script/pictures'
import { download } from '@/shell/download'
import { files } from '@/shell/files'
import { usePage } from '@/shell/page'

/** Returns a function that opens a downloaded document, or a new version that has replaced it at its address. */
export function useOpenCopy() {
  const page = usePage()
  return async function openCopy(localPath: string, address: string): Promise<void> {
    const privatePath = files.fromLocalPath(localPath)
    page.showProgress({ text: '正在获取最新版本...', canGoBack: true })
    // On a slow connection the copy opens as it is. It is replaced later, for the next time.
    const isLatest = await Promise.race([
      download({ url: encodeAddress(address), privatePath }).then(({ state }) => state === 1),
      new Promise<boolean>(resolve => page.setTimeout(3000, () => resolve(false)))
    ])
    page.hideProgress()
    await page.untilInFront()
    await openDownloadedFile(localPath)
    if (!isLatest && files.exists(privatePath)) M_toast('未能获取最新版本，打开的是以前下载的')
  }
}
