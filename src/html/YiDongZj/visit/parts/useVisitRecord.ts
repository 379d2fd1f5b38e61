import { ref, watch } from 'vue'
import { isSameAppointment, subjectOf } from '@/kit/clinic/appointment'
import { visitEditors, type VisitParams } from '@/kit/visit/openVisit'
import {
  changeCount,
  mapSections,
  emptySection,
  fillSection,
  readSection,
  sectionNames,
  visitSections,
  type Section
} from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import { ydzj_deleteTableRecords, ydzj_insertTableByCheck, ydzj_selectMess } from '@/script/db/dbTools_ydzj'
import { asText, is, withoutEmpty } from '@/script/loose'
import { M_toast } from '@/script/messages'
import type { ClinicVisitRecord, VisitDetailRow } from '@/script/rows/visit'
import { session, signedInUser } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { closeThis, topWindow } from '@/shell/windows'
import { missingAllergies } from '../../parts/allergies'
import { useHospitalVisit } from '../../parts/useHospitalVisit'
import { differences, tidied, unwrittenIn } from './compare'
import { merged } from './merge'
import { buildsOnEarlier, bundleOf, draftFor, lookupKey, recordOf, type Draft } from './record'
import { continued } from './takeOver'
import { alertUncopied } from './useCopy'
import { unmatchedWords, describeChanges, orderNames, alertChanges, type SectionChange } from './words'

export type VisitRecord = ReturnType<typeof useVisitRecord>

/**
 * Keeps the six sections of the visit in storage while its window is open. Every change is saved in the draft at
 * once, because a push, a restart or 返回 may end the visit at any moment. The next opening goes on from the draft.
 */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const hospitalVisit = useHospitalVisit()
  const params = page.pageParam
  const doctor = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctor }
  const key = asText(subjectOf(appointment))
  const user = signedInUser()
  const owner = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctor }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')
  /** What the doctor's changes are compared with. Until the visit is loaded, that is the patient's self-report. */
  let base: Omit<Draft, 'phone'> = { before: recordOf({ yiShengJZS: appointment }), unwritten: [] }
  /** Sections with contents that the doctor has neither written here nor seen yet. */
  const unseen = new Set<Section>(buildsOnEarlier(params) ? ['M'] : [])
  let savedDraft = ''

  for (const name of sectionNames) storage.set(visitSections[name].key, '')
  // Editors left open for the previous patient would send their answers into this visit.
  visitEditors().forEach(closeThis)
  const read = () => mapSections(readSection)

  /** Resolves with the position of a button, or a negative number if another window closes the question. */
  const ask = (text: string, buttons: string[]) =>
    confirm({ title: asText(appointment.BingRenXM), text, buttons })

  /** Asks whether to order again what was never paid for: the patient may have declined it. */
  async function withUnpaid(fresh: ClinicVisitRecord): Promise<ClinicVisitRecord> {
    const names = orderNames.E(fresh)
    if (!names.length) return fresh
    const text = `上次就诊开的${names.join('、')}未付费，本次是否继续开？`
    const answer = isReadOnly ? 1 : await ask(text, ['继续开', '不开'])
    if (answer === 0) return fresh
    if (answer > 0 || topWindow() === page.host) return { ...fresh, E: emptySection('E') }
    await page.inFront()
    return withUnpaid(fresh)
  }

  async function findDraft() {
    const sign = page.showProgress({ mayLeave: true })
    const mess = await ydzj_selectMess(doctor, key)
    page.hideProgress(sign)
    return draftFor(appointment, mess)
  }

  async function find(): Promise<ClinicVisitRecord | undefined> {
    // Opens the database early. If that fails, the user is told when the draft is read.
    if (!isReadOnly) openDatabase('AppDB').catch(() => {})
    const asked = { GuaHaoID: lookupKey(params), JiuZhenKH: appointment.JiuZhenKH ?? '' }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', asked, { progress: 'modal' })
    if (!rows) return
    const [row] = rows
    const hospital = row && !buildsOnEarlier(params) ? recordOf(row) : undefined
    const children = { NanHai: appointment.NanHai ?? '', NvHai: appointment.NvHai ?? '' }
    const fresh =
      hospital ?? (row ? continued(row, owner, appointment) : recordOf({ yiShengJZS: appointment }))
    const start = { ...fresh, S: { ...fresh.S, ...children } }
    // `before` has no exams, labs or treatments of an earlier visit, so that ordering them again counts as the doctor's
    // change. If the hospital has no number of children, `before` has the appointment's, so that it isn't a change.
    const E = hospital?.E ?? emptySection('E')
    const before = { ...start, E, S: { ...start.S, ...withoutEmpty(hospital?.S ?? {}) } }
    base = { before, unwritten: unwrittenIn(hospital ?? recordOf({}), appointment) }
    const found = isReadOnly ? undefined : await findDraft()
    const draft = found && { ...base, ...found }
    if (draft && !hospital && is(appointment.DangQianZT, 2) && !page.closed) {
      M_toast('已恢复上次未完成的内容')
      base = draft
      return draft.phone
    }
    // If a finish (完成就诊) got no answer, the hospital may have saved it. Then even a draft that equals the version
    // before the finish is a change, because it undoes what may have been saved.
    const known = [start, before, ...(draft && !draft.sent ? [draft.before] : [])]
    const hasOwnChanges = draft && known.every(one => differences(draft.phone, one).length)
    if (hasOwnChanges && !page.closed) return offerDraft(draft, start)
    if (hospital && draft) deleteDraft()
    if (!row || hospital || page.closed) return start
    alertUncopied(row)
    return withUnpaid(start)
  }

  /** Asks before it restores a draft, because the visit may have been changed or ended elsewhere since. */
  async function offerDraft(draft: Draft, fresh: ClinicVisitRecord) {
    const answer = await ask('编辑曾被中断，是否恢复未保存的内容？不恢复将无法找回。', ['不恢复', '恢复'])
    if (answer < 0) return
    if (!answer) {
      deleteDraft()
      return fresh
    }
    const { record, news } = mergeDraft(draft, base.before)
    if (news.length) alertChanges(news)
    return record
  }

  /** Merges a draft with what the hospital has by now. The doctor must see what that changes before it is sent. */
  function mergeDraft(draft: Draft, hospital: ClinicVisitRecord) {
    const next = merged(draft, hospital, appointment)
    base = next
    const [record, shown, read] = [next.phone, draft.phone, draft.sent ?? draft.before].map(tidied)
    // The text is empty when drugs have only moved to another prescription.
    const news: SectionChange[] = differences(record, shown)
      .map(name => ({ name, text: describeChanges(name, record[name], shown[name], read[name]) }))
      .filter(({ text }) => text)
    // Orders that an unanswered finish has sent, or a repeat visit has taken over, may have been cancelled elsewhere.
    const isDiagnosed = draft.unwritten.includes('A') && !next.unwritten.includes('A')
    const ordered = draft.sent ?? (isDiagnosed && next.unwritten.includes('M') ? next.before : undefined)
    for (const name of ordered ? (['M', 'E'] as const) : []) {
      const [names, sent, theirs] = [record, ordered!, hospital].map(orderNames[name])
      // Counts how often each name occurs: of two prescriptions of a drug, only one may be missing.
      const lost = unmatchedWords(sent, theirs)
      const missing = unmatchedWords(names, theirs).filter(one => lost.includes(one))
      const text = `以下医嘱尚未开出或已在别处取消，完成就诊时会开出：${missing.join('、')}。其中不需要的请先删除`
      if (missing.length) news.push({ name, text, isInDoubt: true })
    }
    // A new allergy moves to the end, because the message shows the last text first.
    if (missingAllergies(record.S.GuoMinShi, shown.S.GuoMinShi).length) news.push(...news.splice(0, 1))
    for (const { name } of news) unseen.add(name)
    return { record, news }
  }

  function show(record: ClinicVisitRecord) {
    for (const name of sectionNames) {
      fillSection(name, record[name])
      page.send(visitSections[name].refresh)
    }
  }

  async function load() {
    state.value = 'loading'
    const record = await find()
    // By now, the storage may hold the next patient's visit.
    if (page.closed) return
    state.value = record ? 'loaded' : 'failed'
    if (record) show(record)
  }

  /**
   * Merges the visit with what the hospital has of it by now. Returns what that has changed on the phone, or
   * undefined if the hospital's record couldn't be read.
   */
  async function refresh(): Promise<SectionChange[] | undefined> {
    const found = await hospitalVisit(appointment)
    if (!found?.row) return found && []
    const { record, news } = mergeDraft({ ...base, phone: read() }, recordOf(found.row))
    show(record)
    saveDraft()
    return news
  }

  function saveDraft() {
    // A draft must not be replaced by a record that was never loaded, nor by the next patient's or user's storage.
    if (state.value !== 'loaded' || isReadOnly || page.closed || signedInUser() !== user) return
    const { before, unwritten, sent } = base
    savedDraft = JSON.stringify({ ...bundleOf(appointment, read()), before, unwritten, sent })
    void ydzj_insertTableByCheck(doctor, key, savedDraft, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }

  watch(changeCount, saveDraft, { flush: 'sync' })

  /** Keeps in the draft what a finish sends, until the save is known to have failed. */
  function setSent(isSent: boolean) {
    base = { ...base, sent: isSent ? read() : undefined }
    saveDraft()
  }

  function deleteDraft() {
    void ydzj_deleteTableRecords(doctor, key)
  }

  /** Closes the saved visit. Its draft stays if the visit was left during the save, opened again and changed. */
  function leave() {
    void ydzj_selectMess(doctor, key).then(mess => mess === savedDraft && deleteDraft())
    page.closeWindow()
  }

  // A visit that was opened again during its save closes when the save succeeds, unless it has been changed.
  page.on('appointmentChanged', news => {
    const isFinished = isSameAppointment(news, appointment) && is(news.DangQianZT, 4)
    if (isFinished && !savedDraft && topWindow() === page.host) page.closeWindow()
  })

  return { appointment, isReadOnly, state, unseen, load, refresh, read, saveDraft, setSent, leave, owner }
}
