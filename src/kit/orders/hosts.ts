import { M_confirm } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import { usePage } from '@/shell/page'
import { closeAbove } from '@/shell/windows'
import type { WindowRow } from '../windows/pageWindow'

interface Hosted {
  title?: string
  name?: string
  url?: string
  data?: unknown
}

const windowFor = (frame: string, { title = '', url, data = '' }: Hosted) => ({
  title,
  frame,
  url,
  pageParam: { data }
})

/** The window around any page of a lab or treatment order. */
export const labHost: WindowRow = (hosted: Hosted) => windowFor('ydzj_E_JianYanXM', hosted)

/** The window around any page of an exam order. Leaving its confirmation gives up the whole order. */
export const examHost =
  (returnWindow: string): WindowRow =>
  (hosted: Hosted) => {
    const row = windowFor('ydzj_E_JianChaLX', hosted)
    if (hosted.name !== 'ydzj_E_JianChaXMQR') return row
    const page = usePage()
    page.onUnsaved(() => '检查单尚未开单')
    page.onBack(
      oneAtATime(async () => {
        if (!(await M_confirm('返回将放弃当前检查单信息，确定要返回吗？'))) return
        if (!closeAbove(returnWindow)) page.closeWindow()
      })
    )
    return { ...row, title: '检查单详情' }
  }
