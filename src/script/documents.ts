import { M_alert } from './messages'
import { download, type DownloadOptions, type DownloadReport } from '@/shell/download'
import { encodeAddress } from './pictures'
import type { CallingPage } from './request'

export const showDownloadProgress = (callingPage: CallingPage) =>
  callingPage.showProgress({ title: '正在下载...', text: '请稍后...' })

/**
 * Downloads a document, even if the page closes meanwhile. With `showProgress` the page shows its loading indicator;
 * without `reuse` a cached copy is replaced.
 */
export async function M_downLoad(
  callingPage: CallingPage,
  address: string | null | undefined,
  success: (report: DownloadReport) => void,
  error?: (report: DownloadReport) => void,
  showProgress?: boolean | 'true',
  { reuse = true, privatePath }: Pick<DownloadOptions, 'reuse' | 'privatePath'> = {}
): Promise<void> {
  if (!address?.includes('http')) return void M_alert('文件地址有误')
  if (showProgress) showDownloadProgress(callingPage)
  const report = await download({ url: encodeAddress(address), reuse, privatePath })
  if (showProgress) callingPage.hideProgress()
  if (report.state === 1) success(report)
  else if (error) error(report)
  else M_alert('下载失败')
}

/** A file size such as 1.5k, 3M or 1.5G. */
export function countFileSize(bytes: number | string): string {
  if (bytes === '') return ''
  const kilobytes = Number(bytes) / 1024
  const [size, unit] =
    kilobytes <= 1024
      ? [kilobytes, 'k']
      : kilobytes <= 1024 ** 2
        ? [kilobytes / 1024, 'M']
        : [kilobytes / 1024 ** 2, 'G']
  return Math.round(size * 100) / 100 + unit
}
