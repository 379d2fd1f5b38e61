import { openRecord, setPatient } from '@/kit/patientContext'
import { getMoKuaiUrl } from '@/kit/modules/modules'
import type { Service } from '@/script/api'
import { strToDate } from '@/script/dates'
import { readJson } from '@/script/json'
import type { FlowButtonRecord, FlowMessageRecord } from '@/script/rows/home'
import { asText, equals } from '@/script/serviceValue'
import { mask } from '@/script/mask'
import { session } from '@/script/session'
import { confirm, toast } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { openWindow } from '@/shell/windows'

const DAY_MS = 24 * 60 * 60 * 1000

/** The label beside a card's title. */
export function getLabelTip({ XiaoXiLB, ShiJian }: Pick<FlowMessageRecord, 'XiaoXiLB' | 'ShiJian'>): string {
  if (equals(XiaoXiLB, '系统更新')) return '更新'
  const isNew = equals(XiaoXiLB, '院内资讯') && Date.now() - strToDate(ShiJian).getTime() <= DAY_MS
  return isNew ? '24h' : ''
}

/** A card has room for three buttons; with more it shows none. */
export const visibleButtonsOf = ({ AnNiuList }: FlowMessageRecord): FlowButtonRecord[] =>
  AnNiuList && AnNiuList.length <= 3 ? AnNiuList : []

/** Parameters of a button's page; undefined when they can't be read. */
const pageParamsOf = ({ AnNiuCS }: FlowButtonRecord) => readJson<Record<string, any>>(AnNiuCS || '{}')

const bedFieldOf = (params: Record<string, any>) => ({ 床号: params.DangQianCW })

function openPage({ AnNiuLJ, AnNiuCS }: FlowButtonRecord, params: Record<string, any>) {
  if (!AnNiuLJ) return
  const windowOptions = { name: AnNiuLJ, page: getMoKuaiUrl(AnNiuLJ) }
  if (AnNiuCS && AnNiuLJ.includes('InPatientDetail_win')) {
    return openRecord(params, { overrides: bedFieldOf(params), windowParams: params, ...windowOptions })
  }
  // Otherwise the page would show the patient who was opened before.
  setPatient(params.BingRenID ? params : {}, bedFieldOf(params))
  openWindow({ ...windowOptions, pageParam: params })
}

export function createButtonHandler({ postSave }: Pick<Service, 'postSave'>, reloadMessages: () => void) {
  async function offerGlucoseWard(button: FlowButtonRecord, params: Record<string, any>) {
    if (!button.AnNiuCS) return
    setPatient(params, bedFieldOf(params))
    const { BingRenID, BingRenXM, DangQianCW } = params
    if (!BingRenID) return
    const patientLabel = `${mask('name', BingRenXM)} ${asText(DangQianCW)}`
    const buttonIndex = await confirm({ title: '提示', text: `${patientLabel}\n是否加入血糖管理病区？` })
    if (buttonIndex === 0) openPage(button, params)
    if (buttonIndex !== 1) return
    const saveParams = { CaoZuoLX: 1, CaoZuoRGH: session('ZhiGongID'), BingRenID }
    if (!(await postSave('SaveXueTangXNBQBR', saveParams))) return
    toast('加入血糖管理病区成功')
    reloadMessages()
    sendEvent('changeSection')
  }

  return (card: FlowMessageRecord, button: FlowButtonRecord) => {
    const params = pageParamsOf(button)
    if (!params) return
    if (equals(card.XiaoXiLB, '血糖危急值')) return offerGlucoseWard(button, params)
    openPage(button, params)
  }
}
