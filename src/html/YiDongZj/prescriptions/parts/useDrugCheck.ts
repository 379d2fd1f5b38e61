import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { isCharged } from '@/kit/visit/charged'
import { visitAppointment } from '@/kit/visit/openVisit'
import { readSection, storeEditedSection } from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { asText, equals } from '@/script/serviceValue'
import { M_alert, M_confirm } from '@/script/messages'
import type { PrescriptionCheckVerdict, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { isHerbal, isVoid, linesOf } from '../../parts/prescription'
import { createCheckRequest } from './checkRequest'
import { lacksUnit } from './drugLine'

/** The first drug that the hospital has not checked with its present usage. */
const findUncheckedLine = () =>
  readSection('M')
    .flatMap((prescription, prescriptionIndex) =>
      linesOf(prescription).map(line => ({ prescription, prescriptionIndex, line }))
    )
    .find(({ prescription, line }) => line.notes?.isUnchecked && !isVoid(line) && !isCharged(prescription))

/** Lets the hospital check each chosen drug at once, and copied or changed ones before the visit is finished. */
export function useDrugCheck() {
  const page = usePage()
  const { postList, postSave } = useService()

  /** Resolves with the accepting verdict once the doctor has confirmed each warning. Messages include `drugName`. */
  async function requestVerdict(
    request: Record<string, unknown>,
    drugName: string
  ): Promise<PrescriptionCheckVerdict | undefined> {
    const answer = await postList<PrescriptionCheckVerdict>('GetChuFangLR', request, { progress: 'modal' })
    if (!answer) return
    const { Code, Type, Message } = answer[0] ?? {}
    if (equals(Code, 100)) return answer[0]
    const message = asText(Message).trim() || `未通过处方审核${equals(Type, 1) ? '，是否继续？' : ''}`
    const text = message.includes(drugName) ? message : `${drugName}：${message}`
    // If `Type` is neither 0 nor 1, a drug that is being chosen needs no alert, because the list of drugs stays open.
    // When a visit is being finished, an alert must say why it isn't finished.
    if (equals(Type, 0) || (drugName && !equals(Type, 1))) M_alert(text)
    if (equals(Type, 1) && (await M_confirm(text)) && !page.closed)
      return requestVerdict({ ...request, [`MsgCode${Code}`]: 1 }, drugName)
  }

  function checkDrug(prescription: PrescriptionRecord, line: PrescriptionItem, drugName = '') {
    const departmentAndPatientIds = {
      KeShiID: clinicSettings().KeShiID,
      BingRenID: visitAppointment().BingRenID
    }
    return requestVerdict(createCheckRequest(prescription, line, departmentAndPatientIds), drugName)
  }

  async function runChecks() {
    for (let nextUnchecked = findUncheckedLine(); nextUnchecked; nextUnchecked = findUncheckedLine()) {
      const { prescription, prescriptionIndex, line } = nextUnchecked
      if (lacksUnit(line) && !isHerbal(prescription)) {
        M_alert(`${asText(line.YaoPinMC)}：剂量没有单位，请先填写`)
        return false
      }
      const lines = linesOf(prescription)
      const prescriptionWithoutLine = {
        ...prescription,
        YiShengJZMXList: lines.filter(other => other !== line)
      }
      const verdict = await checkDrug(prescriptionWithoutLine, line, asText(line.YaoPinMC))
      if (!verdict) return false
      const prescriptions = readSection('M')
      // A prescription changed during the check is checked again.
      if (JSON.stringify(prescriptions[prescriptionIndex]) !== JSON.stringify(prescription)) continue
      const { isUnchecked, ...notes } = line.notes!
      const ShenQingID = equals(verdict.ShenQingID, '') ? line.ShenQingID : verdict.ShenQingID
      const YiShengJZMXList = lines.map(other => (other === line ? { ...line, ShenQingID, notes } : other))
      storeEditedSection('M', prescriptions.with(prescriptionIndex, { ...prescription, YiShengJZMXList }))
      page.send('ydzj_M_refresh')
      // Each check of a restricted antibiotic opens a new application, so the former one is withdrawn.
      if (!equals(line.ShenQingID, '', ShenQingID))
        void (await postSave('DeleteKangJunYWSQ', { ShenQingID: line.ShenQingID }, { isFormStep: true }))
    }
    return true
  }

  let runningCheck: Promise<boolean> | undefined
  /** Whether every drug has passed the check as it is now. A call during a check shares its result. */
  const checkLines = () => (runningCheck ??= runChecks().finally(() => (runningCheck = undefined)))

  return { checkDrug, checkLines }
}
