import { appointmentKeyOf } from '@/kit/clinic/appointment'
import { clinicSettings, mustSign } from '@/kit/clinic/clinicSettings'
import { passesRules } from '@/kit/form/passesRules'
import { useRepricing } from '@/kit/orders/exams/pricing'
import { examOrderOf } from '@/kit/orders/record'
import { mayContinueVisit } from '@/kit/visit/mayAct'
import type { VisitParams } from '@/kit/visit/openVisit'
import { sectionNames, storeEditedSection, type Section } from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { asText } from '@/script/serviceValue'
import { M_alert, M_confirm, M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { DrugIndications, VisitSaveForm } from '@/script/rows/visit'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { hasNoDiagnosis } from '../../parts/diagnoses'
import { useDrugCheck } from '../../prescriptions/parts/useDrugCheck'
import { alertChanges } from './changesToCheck'
import { bundleOf, finishRulesFor, joinPatentDrugIds, toSendable, findUnseenOrderSection } from './record'
import { useSigning } from './useSigning'
import type { OpenVisit } from './useVisitRecord'

/**
 * Visits being saved, by appointment: one may be left and opened again meanwhile. Also by sign-in, because the answer
 * never comes once another user has signed in.
 */
const savingVisitKeys = new Set<string>()

/** Finishes a visit (完成就诊): draft, checks, exam fees, the syndromes of patent medicines, signature, save. */
export function useFinish({
  appointment,
  unseenSections,
  refreshFromHospital,
  readSections,
  storeDraft,
  markDraftSent,
  closeSavedVisit
}: OpenVisit) {
  const page = usePage<VisitParams>()
  const { postList, postSave } = useService()
  const signForm = useSigning()
  const repriceExams = useRepricing()
  const { checkLines } = useDrugCheck()
  const visitKey = session('Token') + asText(appointmentKeyOf(appointment))

  const showSection = (name: Section) =>
    page.send('ydzj_MessMain_changeF', { index: sectionNames.indexOf(name) })

  async function checkAndSave() {
    if (!mayContinueVisit(appointment, '不能进行此操作')) return
    if (savingVisitKeys.has(visitKey)) return M_toast('本次就诊正在保存，请稍候')
    storeDraft()
    const record = readSections()
    if (!passesRules(finishRulesFor(record))) return showSection(hasNoDiagnosis(record.A) ? 'A' : 'M')
    const unseenSection = findUnseenOrderSection(record, unseenSections)
    if (unseenSection) {
      M_toast('请核对后再完成就诊')
      showSection(unseenSection)
      // Further taps are ignored for a second: after a double tap nobody would have read the section.
      return new Promise<void>(resolve => page.setTimeout(1000, resolve))
    }
    if (!(await checkLines()) || !(await ensureExamsPriced(record.E))) return
    const YaoPinID = joinPatentDrugIds(record)
    const proposals = YaoPinID
      ? await postList<DrugIndications>('GetYaoPinBZList', { YaoPinID }, { progress: 'modal' })
      : []
    if (!proposals) return
    if (proposals.length)
      return page.openFrame({ page: 'ydzj_DialogBingZhengChoose', pageParam: { mess: proposals } })
    // A stray tap is likely, because the editors have their own button at the same place.
    const isConfirmed = await M_confirm(`确定完成${asText(appointment.BingRenXM)}的就诊吗？`)
    if (isConfirmed && !page.closed) await saveWithLeaveWarning()
  }

  async function ensureExamsPriced(orders: OrdersSectionRecord) {
    const examOrder = examOrderOf(orders)
    if (!examOrder?.isOutdated) return true
    const JianChaD = await repriceExams(examOrder)
    if (!JianChaD) return false
    storeEditedSection('E', { ...orders, JianChaD })
    page.send('ydzj_E_refresh')
    return true
  }

  function createSaveForm(): VisitSaveForm {
    const record = readSections()
    const settings = clinicSettings()
    return {
      MenZhenLB: '0',
      ChuFuZBZ: '0',
      JiuZhenID: page.pageParam.First ? '' : asText(record.S.JieZhenUID),
      YiDongQMToken: '',
      YiDongQMJMToken: '',
      ShenFenZH: session('ShenFenZH'),
      JiuZhenKSID: asText(settings.KeShiID),
      JiuZhenKS: asText(settings.KeShiMC),
      ...bundleOf(appointment, toSendable(record))
    }
  }

  /**
   * How the last finish has ended. Success is no value, because the visit closes then. While the end is unknown, the
   * draft keeps what was sent.
   */
  let saveOutcome: 'unknown' | 'failed' | undefined
  function setSaveOutcome(outcome: 'unknown' | 'failed') {
    saveOutcome = outcome
    markDraftSent(outcome === 'unknown')
  }
  // A finish that seemed to fail may have been saved after all. Without such a finish, this is about another save.
  page.onSameWindow('unclearSave', () => {
    if (saveOutcome === 'failed') setSaveOutcome('unknown')
  })

  async function sendForm(form: VisitSaveForm) {
    savingVisitKeys.add(visitKey)
    setSaveOutcome('unknown')
    const answer = await postSave('UpdateZhenJian', form)
    savingVisitKeys.delete(visitKey)
    if (!answer) setSaveOutcome('failed')
    return answer
  }

  /** Whether the doctor has seen all that is new at the hospital. If not, shows what to check, orders first. */
  async function ensureChangesSeen() {
    const changes = await refreshFromHospital()
    if (!changes) return false
    const section = findUnseenOrderSection(readSections(), unseenSections) ?? changes.at(-1)?.name
    if (!section) return true
    if (changes.length) alertChanges(changes)
    else M_toast('请核对后再完成就诊')
    showSection(section)
    return false
  }

  async function saveVisit() {
    if (!(await ensureChangesSeen())) return
    const form = mustSign() ? await signForm(createSaveForm()) : createSaveForm()
    if (!form || !(await sendForm(form))) return
    runStep.end()
    M_alert('完成接诊成功')
    const { YuYueJLUID, GuaHaoID } = appointment
    // Without a registration number, as after some answers to 接诊, the queue keeps the one it has.
    page.send('appointmentChanged', { YuYueJLUID, ...(GuaHaoID && { GuaHaoID }), DangQianZT: '4' })
    page.send('update_WLBRList')
    closeSavedVisit()
  }

  /** Asks before the user leaves a visit that is being saved, even between its signature and its save. */
  const saveWithLeaveWarning = () => saveVisit().finally(page.holdForSave())

  const runStep = oneAtATime((step: () => Promise<void>) => step())
  return {
    finish: () => runStep(checkAndSave),
    continueSaving: () => runStep(saveWithLeaveWarning),
    checkLines
  }
}
