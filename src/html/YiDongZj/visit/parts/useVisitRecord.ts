import { ref, watch } from 'vue'
import { isSameAppointment, subjectOf } from '@/kit/clinic/appointment'
import { visitEditors, type VisitParams } from '@/kit/visit/openVisit'
import {
  changes,
  eachSection,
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
import { session, whoIsIn } from '@/script/session'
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
import { tellLeftOut } from './useCopy'
import { beyond, newsOf, orderNames, tellNews, type News } from './words'

export type VisitRecord = ReturnType<typeof useVisitRecord>

/**
 * The six sections in storage for as long as the visit's window is open. Every change is in the draft at once: a push,
 * a restart or 返回 may end the visit at any moment, and its next opening goes on from there.
 */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const hospitalVisit = useHospitalVisit()
  const params = page.pageParam
  const doctor = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctor }
  const key = asText(subjectOf(appointment))
  const person = whoIsIn()
  const owner = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctor }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')
  /** What tells the doctor's changes from the hospital's. Until that has a record, it is what the patient has said. */
  let base: Omit<Draft, 'phone'> = { before: recordOf({ yiShengJZS: appointment }), unwritten: [] }
  /** The sections that hold what the doctor hasn't written here, and hasn't seen yet. */
  const unseen = new Set<Section>(buildsOnEarlier(params) ? ['M'] : [])
  let drafted = ''

  for (const name of sectionNames) storage.set(visitSections[name].key, '')
  // Those left open for the patient before would answer into this visit.
  visitEditors().forEach(closeThis)
  const read = () => eachSection(readSection)

  /** The number of a button, or below 0: another window took the question away. */
  const ask = (text: string, buttons: string[]) =>
    confirm({ title: asText(appointment.BingRenXM), text, buttons })

  /** What was never paid for may have been declined: it is ordered again only if the doctor wants it. */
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
    // Starts meanwhile; what fails here is told when the draft is read.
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
    // What is ordered again is the doctor's own word, and the number of children may stand in the appointment alone.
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
    // What a finish has sent may have counted without an answer: to take that back is a change as well.
    const known = [start, before, ...(draft && !draft.sent ? [draft.before] : [])]
    const isUnsaved = draft && known.every(one => differences(draft.phone, one).length)
    if (isUnsaved && !page.closed) return offer(draft, start)
    if (hospital && draft) forget()
    if (!row || hospital || page.closed) return start
    tellLeftOut(row)
    return withUnpaid(start)
  }

  /** The visit may have been changed or ended elsewhere since. */
  async function offer(draft: Draft, fresh: ClinicVisitRecord) {
    const answer = await ask('编辑曾被中断，是否恢复未保存的内容？不恢复将无法找回。', ['不恢复', '恢复'])
    if (answer < 0) return
    if (!answer) {
      forget()
      return fresh
    }
    const { record, news } = settle(draft, base.before)
    if (news.length) tellNews(news)
    return record
  }

  /** A draft over what the hospital has by now. What that has changed in it is to be seen before it goes out. */
  function settle(draft: Draft, hospital: ClinicVisitRecord) {
    const next = merged(draft, hospital, appointment)
    base = next
    const [record, shown, read] = [next.phone, draft.phone, draft.sent ?? draft.before].map(tidied)
    // Drugs that only stand on another prescription by now are no news.
    const news: News[] = differences(record, shown)
      .map(name => ({ name, text: newsOf(name, record[name], shown[name], read[name]) }))
      .filter(({ text }) => text)
    // They may have been stopped there: what a finish without an answer has ordered, and what a repeat visit took over.
    const isDiagnosed = draft.unwritten.includes('A') && !next.unwritten.includes('A')
    const ordered = draft.sent ?? (isDiagnosed && next.unwritten.includes('M') ? next.before : undefined)
    for (const name of ordered ? (['M', 'E'] as const) : []) {
      const [names, sent, theirs] = [record, ordered!, hospital].map(orderNames[name])
      // A second prescription of a drug may be missing beside the first.
      const lost = beyond(sent, theirs)
      const missing = beyond(names, theirs).filter(one => lost.includes(one))
      const text = `以下医嘱尚未开出或已在别处取消，完成就诊时会开出：${missing.join('、')}。其中不需要的请先删除`
      if (missing.length) news.push({ name, text, isInDoubt: true })
    }
    // The last one is told first.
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
    // The keys may be the next patient's by now.
    if (page.closed) return
    state.value = record ? 'loaded' : 'failed'
    if (record) show(record)
  }

  /**
   * Lays the visit over what the hospital has of it by now: it may go on at a computer meanwhile. Gives the sections in
   * which that has changed something, with what has come and gone; nothing when that can't be known.
   */
  async function refresh(): Promise<News[] | undefined> {
    const found = await hospitalVisit(appointment)
    if (!found?.row) return found && []
    const { record, news } = settle({ ...base, phone: read() }, recordOf(found.row))
    show(record)
    saveDraft()
    return news
  }

  function saveDraft() {
    // Neither a record that never came nor the storage of the next patient or user may replace a draft.
    if (state.value !== 'loaded' || isReadOnly || page.closed || whoIsIn() !== person) return
    const { before, unwritten, sent } = base
    drafted = JSON.stringify({ ...bundleOf(appointment, read()), before, unwritten, sent })
    void ydzj_insertTableByCheck(doctor, key, drafted, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }

  watch(changes, saveDraft, { flush: 'sync' })

  function noteSent(next: boolean) {
    base = { ...base, sent: next ? read() : undefined }
    saveDraft()
  }

  function forget() {
    void ydzj_deleteTableRecords(doctor, key)
  }

  /** Closes the visit once the hospital has it. What was changed after leaving and opening it again stays a draft. */
  function leave() {
    void ydzj_selectMess(doctor, key).then(mess => mess === drafted && forget())
    page.closeWindow()
  }

  // Opened again while an earlier finish was on its way, it closes with that one, unless it has been changed.
  page.on('appointmentChanged', news => {
    const isFinished = isSameAppointment(news, appointment) && is(news.DangQianZT, 4)
    if (isFinished && !drafted && topWindow() === page.host) page.closeWindow()
  })

  return { appointment, isReadOnly, state, unseen, load, refresh, read, saveDraft, noteSent, leave, owner }
}
