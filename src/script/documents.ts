import { alert } from '@/shell/dialogs'
import { download, type DownloadReport } from '@/shell/download'
import { encodeAddress } from './pictures'
import type { Caller } from './request'

/** Downloads a document; `showProgress` covers the page meanwhile. */
export async function M_downLoad(
  caller: Caller,
  address: string | null | undefined,
  success: (report: DownloadReport) => void,
  error?: (report: DownloadReport) => void,
  showProgress?: boolean | 'true'
): Promise<void> {
  if (!address?.includes('http')) return void alert({ title: '提示', text: '文件地址有误' })
  if (showProgress) caller.showProgress({ title: '正在下载...', text: '请稍后...' })
  const report = await download({ url: encodeAddress(address), reuse: true })
  if (showProgress) caller.hideProgress()
  if (caller.closed) return
  if (report.state === 1) success(report)
  else if (error) error(report)
  else alert({ title: '提示', text: '下载失败' })
}
