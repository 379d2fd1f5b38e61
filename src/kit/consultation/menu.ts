import { useService } from '@/script/api'
import { outGroup } from '@/script/im/core'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { M_confirm, M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { ConsultationRecord } from '@/script/rows/chat'
import { session } from '@/script/session'
import { showActionSheet } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { unusedWindowName, openWindow } from '@/shell/windows'

export const isOngoing = ({ HuiZhenZT }: ConsultationRecord) => equals(HuiZhenZT, 0)
export const isOwnConsultation = ({ ChuangJianRID }: ConsultationRecord) =>
  equals(ChuangJianRID, session('YongHuID'))

/** `hid` is the consultation's hospital, if it is another one. */
export const openConsultationInfo = (id: ServiceValue, hid?: string) =>
  openWindow({
    name: unusedWindowName('IMHuiZhenXX_win'),
    page: 'html/IM/IMHuiZhenXX_win',
    pageParam: { isRead: true, id, hid }
  })

export const openOpinions = (item: ConsultationRecord) =>
  openWindow({
    name: unusedWindowName('HuiZhenJL_win'),
    page: 'html/Message/HuiZhenJL_win',
    pageParam: { item }
  })

interface MenuOptions {
  /** Opens the opinions; absent: `openOpinions`. */
  onOpenOpinions?: (consultation: ConsultationRecord) => unknown
  /** The user has finished, cancelled or left the consultation. */
  onEndedOrLeft?: () => void
}

/** Asks what is to be done with an ongoing consultation, and does it. */
export function useConsultationMenu({ onOpenOpinions = openOpinions, onEndedOrLeft }: MenuOptions = {}) {
  const page = usePage()
  const { postSave } = useService()

  return oneAtATime(async (consultation: ConsultationRecord) => {
    const { HuiZhenSQDID, HuiHuaID } = consultation
    const saveState = (HuiZhenZT: 1 | 2) => postSave('UpdateHuiZhenXX', { HuiZhenSQDID, HuiZhenZT })
    async function leaveConsultation() {
      const params = { HuiZhenSQDID, YongHuGH: session('ZhiGongID') }
      const answer = await postSave('CancelHuiZhenXX', params)
      // After the toast of the success, so that a failure's message replaces it.
      if (answer) setTimeout(outGroup, 0, asText(HuiHuaID), '退出群聊失败')
      return answer
    }
    const confirmedActions: Record<string, { save: () => Promise<unknown>; successText: string }> = {
      取消会诊: { save: () => saveState(2), successText: '取消会诊成功' },
      完成会诊: { save: () => saveState(1), successText: '完成会诊成功' },
      退出会诊: { save: leaveConsultation, successText: '退出会诊成功' }
    }

    const buttons = isOwnConsultation(consultation)
      ? ['取消会诊', '会诊信息', '会诊记录', '完成会诊']
      : ['退出会诊', '会诊信息', '会诊记录']
    const chosenButton = buttons[await showActionSheet({ buttons, redIndex: 0 })]
    if (chosenButton === '会诊信息') return openConsultationInfo(HuiZhenSQDID)
    if (chosenButton === '会诊记录') return onOpenOpinions(consultation)
    if (
      !chosenButton ||
      !(await M_confirm(`确定要${chosenButton}吗？`)) ||
      !(await confirmedActions[chosenButton].save())
    )
      return
    M_toast(confirmedActions[chosenButton].successText)
    page.send('RefreshHuiZhenXX')
    onEndedOrLeft?.()
  })
}
