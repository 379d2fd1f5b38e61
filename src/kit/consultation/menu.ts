import { useService } from '@/script/api'
import { outGroup } from '@/script/im/core'
import { asText, is, type Loose } from '@/script/loose'
import { M_confirm, M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { ConsultationRecord } from '@/script/rows/chat'
import { session } from '@/script/session'
import { actionSheet } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { freeName, openWindow } from '@/shell/windows'

export const isOngoing = ({ HuiZhenZT }: ConsultationRecord) => is(HuiZhenZT, 0)
export const isCreator = ({ ChuangJianRID }: ConsultationRecord) => is(ChuangJianRID, session('YongHuID'))

export const openInformation = (id: Loose) =>
  openWindow({
    name: freeName('IMHuiZhenXX_win'),
    page: 'html/IM/IMHuiZhenXX_win',
    pageParam: { isRead: true, id }
  })

export const openRecords = (item: ConsultationRecord) =>
  openWindow({ name: freeName('HuiZhenJL_win'), page: 'html/Message/HuiZhenJL_win', pageParam: { item } })

interface Options {
  /** Opens the opinions; absent: `openRecords`. */
  records?: (consultation: ConsultationRecord) => unknown
  /** The user has finished, cancelled or left the consultation. */
  ended?: () => void
}

/** Asks what is to be done with an ongoing consultation, and does it. */
export function useConsultationMenu({ records = openRecords, ended }: Options = {}) {
  const page = usePage()
  const { postSave } = useService()

  return oneAtATime(async (consultation: ConsultationRecord) => {
    const { HuiZhenSQDID, HuiHuaID } = consultation
    const update = (HuiZhenZT: 1 | 2) => postSave('UpdateHuiZhenXX', { HuiZhenSQDID, HuiZhenZT })
    async function leave() {
      const params = { HuiZhenSQDID, YongHuGH: session('ZhiGongID') }
      const answer = await postSave('CancelHuiZhenXX', params)
      // After the toast of the success, so that a failure's message replaces it.
      if (answer) setTimeout(outGroup, 0, asText(HuiHuaID), '退出群聊失败')
      return answer
    }
    const endings: Record<string, { save: () => Promise<unknown>; done: string }> = {
      取消会诊: { save: () => update(2), done: '取消会诊成功' },
      完成会诊: { save: () => update(1), done: '完成会诊成功' },
      退出会诊: { save: leave, done: '退出会诊成功' }
    }

    const buttons = isCreator(consultation)
      ? ['取消会诊', '会诊信息', '会诊记录', '完成会诊']
      : ['退出会诊', '会诊信息', '会诊记录']
    const choice = buttons[await actionSheet({ buttons, red: 0 })]
    if (choice === '会诊信息') return openInformation(HuiZhenSQDID)
    if (choice === '会诊记录') return records(consultation)
    if (!choice || !(await M_confirm(`确定要${choice}吗？`)) || !(await endings[choice].save())) return
    M_toast(endings[choice].done)
    page.send('RefreshHuiZhenXX')
    ended?.()
  })
}
