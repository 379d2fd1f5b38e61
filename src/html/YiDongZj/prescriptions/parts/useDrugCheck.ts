import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { isCharged } from '@/kit/visit/charged'
import { visitPatient } from '@/kit/visit/openVisit'
import { readSection, writeSection } from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { asText, is } from '@/script/loose'
import { M_alert, M_confirm } from '@/script/messages'
import type { PrescriptionCheckVerdict, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { isHerbal, isVoid, linesOf } from '../../parts/prescription'
import { checkRequest } from './checkRequest'
import { lacksUnit } from './drugLine'

/** The first drug that the hospital has not checked with its present usage. */
const uncheckedLine = () =>
  readSection('M')
    .flatMap((prescription, at) => linesOf(prescription).map(line => ({ prescription, at, line })))
    .find(({ prescription, line }) => line.notes?.isUnchecked && !isVoid(line) && !isCharged(prescription))

/** Lets the hospital check each chosen drug at once, and copied or changed ones before the visit is finished. */
export function useDrugCheck() {
  const page = usePage()
  const { postList, postSave } = useService()

  /** Resolves with the accepting verdict once the doctor has confirmed each warning. All messages include `name`. */
  async function ask(
    request: Record<string, unknown>,
    name: string
  ): Promise<PrescriptionCheckVerdict | undefined> {
    const answer = await postList<PrescriptionCheckVerdict>('GetChuFangLR', request, { progress: 'modal' })
    const { Code, Type, Message } = answer?.[0] ?? {}
    if (is(Code, 100)) return answer![0]
    const message = asText(Message) || (name && '未通过处方审核')
    const text = message.includes(name) ? message : `${name}：${message}`
    // If `Type` is neither 0 nor 1, a drug that is being chosen needs no alert, because the list of drugs stays open.
    // When a visit is being finished, an alert must say why it isn't finished.
    if (is(Type, 0) || (name && answer && !is(Type, 1))) M_alert(text)
    if (is(Type, 1) && (await M_confirm(text)) && !page.closed)
      return ask({ ...request, [`MsgCode${Code}`]: 1 }, name)
  }

  function check(prescription: PrescriptionRecord, line: PrescriptionItem, name = '') {
    const visit = { KeShiID: clinicSettings().KeShiID, BingRenID: visitPatient().BingRenID }
    return ask(checkRequest(prescription, line, visit), name)
  }

  async function checkAll() {
    for (let next = uncheckedLine(); next; next = uncheckedLine()) {
      const { prescription, at, line } = next
      if (lacksUnit(line) && !isHerbal(prescription)) {
        M_alert(`${asText(line.YaoPinMC)}：剂量没有单位，请先填写`)
        return false
      }
      const lines = linesOf(prescription)
      const others = { ...prescription, YiShengJZMXList: lines.filter(other => other !== line) }
      const verdict = await check(others, line, asText(line.YaoPinMC))
      if (!verdict) return false
      const list = readSection('M')
      // A prescription changed during the check is checked again.
      if (JSON.stringify(list[at]) !== JSON.stringify(prescription)) continue
      const { isUnchecked, ...notes } = line.notes!
      const ShenQingID = is(verdict.ShenQingID, '') ? line.ShenQingID : verdict.ShenQingID
      const YiShengJZMXList = lines.map(one => (one === line ? { ...line, ShenQingID, notes } : one))
      writeSection('M', list.with(at, { ...prescription, YiShengJZMXList }))
      page.send('ydzj_M_refresh')
      // Each check of a restricted antibiotic opens a new application, so the former one is withdrawn.
      if (!is(line.ShenQingID, '', ShenQingID))
        void (await postSave('DeleteKangJunYWSQ', { ShenQingID: line.ShenQingID }, { isFormStep: true }))
    }
    return true
  }

  let running: Promise<boolean> | undefined
  /** Whether every drug has passed the check as it is now. A call during a check shares its result. */
  const checkLines = () => (running ??= checkAll().finally(() => (running = undefined)))

  return { check, checkLines }
}
