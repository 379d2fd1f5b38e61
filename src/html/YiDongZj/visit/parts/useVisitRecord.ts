import { ref, watch } from 'vue'
import { isSameAppointment, appointmentKeyOf } from '@/kit/clinic/appointment'
import { MissingNumber, orderedPersonParams } from '@/kit/list/personParams'
import { visitEditors, type VisitParams } from '@/kit/visit/openVisit'
import {
  sectionChangeCount,
  mapSections,
  createEmptySection,
  storeLoadedSection,
  readSection,
  sectionNames,
  visitSections,
  type Section
} from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import { ydzj_deleteTableRecords, ydzj_insertTableByCheck, ydzj_selectMess } from '@/script/db/dbTools_ydzj'
import { asText, equals } from '@/script/serviceValue'
import { M_toast } from '@/script/messages'
import type { ClinicVisitRecord, VisitDetailRow } from '@/script/rows/visit'
import { session, signedInUserId } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { closeThisWindow, topWindow } from '@/shell/windows'
import { useHospitalVisit, useVisitLookup } from '../../parts/useHospitalVisit'
import { alertChanges, findChangesToCheck, type SectionChange } from './changesToCheck'
import { toComparable } from './compare'
import { orderNamesIn } from './entries'
import { mergeWithHospital } from './merge'
import { hasOwnChanges, newVisitOf, recordedVisitOf } from './opening'
import {
  buildsOnEarlierVisit,
  bundleOf,
  parseDraft,
  recordLookupKeyFor,
  recordOf,
  type Draft
} from './record'
import { alertUncopiedPrescriptions } from './useCopy'

export type OpenVisit = ReturnType<typeof useVisitRecord>

/**
 * Keeps the six sections of the visit in storage while its window is open. Every change is saved in the draft at
 * once, because a push, a restart or 返回 may end the visit at any moment. The next opening goes on from the draft.
 */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const lookUpVisit = useVisitLookup()
  const loadHospitalVisit = useHospitalVisit()
  const params = page.pageParam
  const doctorId = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctorId }
  const draftKey = asText(appointmentKeyOf(appointment))
  const userId = signedInUserId()
  const targetVisit = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctorId }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')
  /** What the doctor's changes are compared with. Until the visit is loaded, that is the patient's self-report. */
  let mergeBase: Omit<Draft, 'phoneRecord'> = { before: recordOf({ yiShengJZS: appointment }), unwritten: [] }
  /** Sections with contents that the doctor has neither written here nor seen yet. */
  const unseenSections = new Set<Section>(buildsOnEarlierVisit(params) ? ['M'] : [])
  let storedDraftText = ''

  for (const name of sectionNames) storage.set(visitSections[name].storageKey, '')
  // Editors left open for the previous patient would send their answers into this visit.
  visitEditors().forEach(closeThisWindow)
  const readSections = () => mapSections(readSection)

  /** Resolves with the position of a button, or a negative number if another window closes the question. */
  const askDoctor = (text: string, buttons: string[]) =>
    confirm({ title: asText(appointment.BingRenXM), text, buttons })

  /** Asks whether to order again what was never paid for: the patient may have declined it. */
  async function askAboutUnpaidOrders(newRecord: ClinicVisitRecord): Promise<ClinicVisitRecord> {
    const unpaidNames = orderNamesIn.E(newRecord)
    if (!unpaidNames.length) return newRecord
    const text = `上次就诊开的${unpaidNames.join('、')}未付费，本次是否继续开？`
    const buttonIndex = isReadOnly ? 1 : await askDoctor(text, ['继续开', '不开'])
    if (buttonIndex === 0) return newRecord
    if (buttonIndex > 0 || topWindow() === page.hostWindow)
      return { ...newRecord, E: createEmptySection('E') }
    await page.untilInFront()
    return askAboutUnpaidOrders(newRecord)
  }

  /** What the draft of an early app version lacks is as in `visitWithoutDraft`. */
  async function findDraft(visitWithoutDraft: Draft): Promise<Draft | undefined> {
    if (isReadOnly) return
    const progress = page.showProgress({ canGoBack: true })
    const draftText = await ydzj_selectMess(doctorId, draftKey)
    page.hideProgress(progress)
    const storedDraft = parseDraft(appointment, draftText)
    return storedDraft && { ...visitWithoutDraft, ...storedDraft }
  }

  /** The hospital's record, or that of the earlier visit on which a repeat visit builds. */
  async function loadRecord() {
    if (!isReadOnly && !buildsOnEarlierVisit(params)) return lookUpVisit(appointment)
    const [GuaHaoID, JiuZhenKH] = [recordLookupKeyFor(params), appointment.JiuZhenKH ?? '']
    const requestParams = orderedPersonParams({ JiuZhenKH, GuaHaoID }, { GuaHaoID, JiuZhenKH })
    if (!(requestParams instanceof MissingNumber))
      return postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', requestParams, { progress: 'modal' })
    M_toast(requestParams.reason)
  }

  /** How the visit opens. Undefined if it couldn't be loaded, or a question was left open. */
  async function prepareVisit(): Promise<Draft | undefined> {
    const rows = await loadRecord()
    if (!rows) return
    const [row] = rows
    // A repeat visit opens as a new one: `row` is the earlier visit.
    const isRepeat = buildsOnEarlierVisit(params)
    const isNew = isRepeat || !row
    const visitWithoutDraft = isNew
      ? newVisitOf(row, targetVisit, appointment)
      : recordedVisitOf(recordOf(row), appointment)
    const draft = await findDraft(visitWithoutDraft)
    // The draft must stay if the doctor has left meanwhile.
    if (page.closed) return
    if (draft) {
      if (isNew && equals(appointment.DangQianZT, 2)) {
        M_toast('已恢复上次未完成的内容')
        return draft
      }
      if (hasOwnChanges(draft, visitWithoutDraft)) return offerDraft(draft, visitWithoutDraft)
      if (!isNew) removeDraft()
    }
    if (!isRepeat || !row) return visitWithoutDraft
    alertUncopiedPrescriptions(row)
    return { ...visitWithoutDraft, phoneRecord: await askAboutUnpaidOrders(visitWithoutDraft.phoneRecord) }
  }

  /** Asks before it restores a draft, because the visit may have been changed or ended elsewhere since. */
  async function offerDraft(draft: Draft, visitWithoutDraft: Draft) {
    const buttonIndex = await askDoctor('编辑曾被中断，是否恢复未保存的内容？不恢复将无法找回。', [
      '不恢复',
      '恢复'
    ])
    if (buttonIndex < 0) return
    if (!buttonIndex) {
      removeDraft()
      return visitWithoutDraft
    }
    const { mergedDraft, changes } = mergeDraft(draft, visitWithoutDraft.before)
    if (changes.length) alertChanges(changes)
    return mergedDraft
  }

  /** Merges a draft with what the hospital has by now. The doctor must see what that changes before it is sent. */
  function mergeDraft(draft: Draft, hospitalRecord: ClinicVisitRecord) {
    const mergedDraft = mergeWithHospital(draft, hospitalRecord, appointment)
    const changes = findChangesToCheck(draft, mergedDraft, hospitalRecord)
    for (const { name } of changes) unseenSections.add(name)
    return { mergedDraft: { ...mergedDraft, phoneRecord: toComparable(mergedDraft.phoneRecord) }, changes }
  }

  function showDraft(draft: Draft) {
    mergeBase = draft
    for (const name of sectionNames) {
      storeLoadedSection(name, draft.phoneRecord[name])
      page.send(visitSections[name].refreshEvent)
    }
  }

  async function load() {
    state.value = 'loading'
    // Opens the database early. If that fails, the user is told when the draft is read.
    if (!isReadOnly) openDatabase('AppDB').catch(() => {})
    const draft = await prepareVisit()
    // By now, the storage may hold the next patient's visit.
    if (page.closed) return
    state.value = draft ? 'loaded' : 'failed'
    if (draft) showDraft(draft)
  }

  /**
   * Merges the visit with what the hospital has of it by now. Returns what that has changed on the phone, or
   * undefined if the hospital's record couldn't be read.
   */
  async function refreshFromHospital(): Promise<SectionChange[] | undefined> {
    const loadedVisit = await loadHospitalVisit(appointment)
    if (!loadedVisit?.visitDetail) return loadedVisit && []
    const { mergedDraft, changes } = mergeDraft(
      { ...mergeBase, phoneRecord: readSections() },
      recordOf(loadedVisit.visitDetail)
    )
    showDraft(mergedDraft)
    storeDraft()
    return changes
  }

  function storeDraft() {
    // A draft must not be replaced by a record that was never loaded, nor by the next patient's or user's storage.
    if (state.value !== 'loaded' || isReadOnly || page.closed || signedInUserId() !== userId) return
    const { before, unwritten, sent } = mergeBase
    storedDraftText = JSON.stringify({ ...bundleOf(appointment, readSections()), before, unwritten, sent })
    void ydzj_insertTableByCheck(
      doctorId,
      draftKey,
      storedDraftText,
      dateToStr(new Date(), 'yyyyMMddhhmmss'),
      ''
    )
  }

  watch(sectionChangeCount, storeDraft, { flush: 'sync' })

  /** Keeps in the draft what a finish has sent, while the hospital may have saved it. */
  function markDraftSent(isSent: boolean) {
    mergeBase = { ...mergeBase, sent: isSent ? readSections() : undefined }
    storeDraft()
  }

  function removeDraft() {
    void ydzj_deleteTableRecords(doctorId, draftKey)
  }

  /** Closes the saved visit. Its draft stays if the visit was left during the save, opened again and changed. */
  function closeSavedVisit() {
    void ydzj_selectMess(doctorId, draftKey).then(draftText => draftText === storedDraftText && removeDraft())
    page.closeWindow()
  }

  // A visit that was opened again during its save closes when the save succeeds, unless it has been changed.
  page.on('appointmentChanged', newState => {
    const isFinished = isSameAppointment(newState, appointment) && equals(newState.DangQianZT, 4)
    if (isFinished && !storedDraftText && topWindow() === page.hostWindow) page.closeWindow()
  })

  return {
    appointment,
    isReadOnly,
    state,
    unseenSections,
    load,
    refreshFromHospital,
    readSections,
    storeDraft,
    markDraftSent,
    closeSavedVisit,
    targetVisit
  }
}
