import { getAddedDate } from '../dates'
import { parseJson } from '@/shell/json'
import { asText, type ServiceValue } from '../serviceValue'
import type { ChatMessageExtra, ChatPatient } from '../rows/chat'

/** A person's id in the chat. */
export const chatIdOf = (HospitalID: ServiceValue, ZhiGongGH: ServiceValue) =>
  `${asText(HospitalID)}_${asText(ZhiGongGH)}`

/** The hospital that a person's chat id begins with; '' for an id of another form. */
export const hospitalOf = (chatId: string) => /^(.+?)_/.exec(chatId)?.[1] ?? ''

/** Parses a message's `extra`: {} if it is empty, undefined if it can't be read. */
export function readExtra(extra: string | undefined): ChatMessageExtra | undefined {
  try {
    return parseJson(extra || 'null') ?? {}
  } catch {
    return undefined
  }
}

/** The card that shares a patient's case for `YouXiaoTS` days. */
export function toCaseCard(
  patient: ChatPatient & { YouXiaoTS: number },
  yueDuRID: string,
  nameFields: ChatMessageExtra
) {
  const cardData: ChatMessageExtra = {
    type: '病历',
    bingRenID: patient.BingRenID,
    yingErID: patient.YingErID ?? '',
    bingRenXM: patient.BingRenXM,
    ChuangHao: patient.ChuangHao,
    youXiaoRQ: getAddedDate(patient.YouXiaoTS),
    yueDuRID,
    ...nameFields
  }
  return {
    title: `患者${asText(patient.BingRenXM)}的病历`,
    description: `有效时间:${patient.YouXiaoTS}天内`,
    extra: JSON.stringify(cardData)
  }
}

/** Whether a shared case can be opened: its sender always can, others until the end of its last day. */
export const canViewCase = ({ youXiaoRQ }: ChatMessageExtra, isMe: boolean, today: string) =>
  isMe || asText(youXiaoRQ) >= today ? 1 : 0
