import { getAddedDate } from '../dates'
import { parseJson } from '@/shell/json'
import { asText, type Loose } from '../loose'
import type { ChatMessageExtra, ChatPatient } from '../rows/chat'

/** A person's id in the chat. */
export const chatId = (HospitalID: Loose, ZhiGongGH: Loose) => `${asText(HospitalID)}_${asText(ZhiGongGH)}`

/** Parses a message's `extra`: {} if it is empty, undefined if it can't be read. */
export function readExtra(extra: string | undefined): ChatMessageExtra | undefined {
  try {
    return parseJson(extra || 'null') ?? {}
  } catch {
    return undefined
  }
}

/** The card that shares a patient's case for `YouXiaoTS` days. */
export function caseCard(
  patient: ChatPatient & { YouXiaoTS: number },
  yueDuRID: string,
  names: ChatMessageExtra
) {
  const extra: ChatMessageExtra = {
    type: '病历',
    bingRenID: patient.BingRenID,
    yingErID: patient.YingErID ?? '',
    bingRenXM: patient.BingRenXM,
    ChuangHao: patient.ChuangHao,
    youXiaoRQ: getAddedDate(patient.YouXiaoTS),
    yueDuRID,
    ...names
  }
  return {
    title: `患者${asText(patient.BingRenXM)}的病历`,
    description: `有效时间:${patient.YouXiaoTS}天内`,
    extra: JSON.stringify(extra)
  }
}

/** Whether a shared case can be opened: its sender always can, others until the end of its last day. */
export const canView = ({ youXiaoRQ }: ChatMessageExtra, isMe: boolean, today: string) =>
  isMe || asText(youXiaoRQ) >= today ? 1 : 0
