import { M_confirm } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import { usePage } from '@/shell/page'
import { closeWindowsAbove } from '@/shell/windows'
import type { WindowDescription } from '../windows/defineWindow'

interface HostedPage {
  title?: string
  name?: string
  url?: string
  data?: unknown
}

const toFrameWindow = (frame: string, { title = '', url, data = '' }: HostedPage) => ({
  title,
  frame,
  url,
  pageParam: { data }
})

/** The window around any page of a lab or treatment order. */
export const labOrTreatmentWindow: WindowDescription = (hostedPage: HostedPage) =>
  toFrameWindow('ydzj_E_JianYanXM', hostedPage)

/** The window around any page of an exam order. Leaving its confirmation gives up the whole order. */
export const examOrderWindow =
  (returnWindowName: string): WindowDescription =>
  (hostedPage: HostedPage) => {
    const frameWindow = toFrameWindow('ydzj_E_JianChaLX', hostedPage)
    if (hostedPage.name !== 'ydzj_E_JianChaXMQR') return frameWindow
    const page = usePage()
    page.onDescribeUnsaved(() => '检查单尚未开单')
    page.onBack(
      oneAtATime(async () => {
        if (!(await M_confirm('返回将放弃当前检查单信息，确定要返回吗？'))) return
        if (!closeWindowsAbove(returnWindowName)) page.closeWindow()
      })
    )
    return { ...frameWindow, title: '检查单详情' }
  }
