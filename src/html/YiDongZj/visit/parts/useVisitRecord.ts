import { ref, watch } from 'vue'
import { isSameAppointment, subjectOf } from '@/kit/clinic/appointment'
import { cardsOf } from '@/kit/orders/record'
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
import { asText, is } from '@/script/loose'
import { M_alert, M_toast } from '@/script/messages'
import type { ClinicVisitRecord, VisitDetailRow } from '@/script/rows/visit'
import { session, whoIsIn } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { closeThis, topWindow } from '@/shell/windows'
import { useHospitalVisit } from '../../parts/useHospitalVisit'
import { differences, filled, isBlank, tidied } from './compare'
import { merged } from './merge'
import { buildsOnEarlier, bundleOf, draftFor, lookupKey, recordOf, type Draft } from './record'
import { continued } from './takeOver'
import { tellLeftOut } from './useCopy'
import { newsOf, wordsOf } from './words'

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
  /** What the hospital had when it was last read. Until it has a record, it knows what the patient has said. */
  let before = recordOf({ yiShengJZS: appointment })
  /** The visit without the doctor's changes. Beside what the hospital had, a repeat visit has what it took over. */
  let known = before
  /** What the phone showed then, before the doctor changed some of its sections. */
  let begun = before
  let changed: Section[] = []
  /** What a finish has sent, until it is known whether it has counted. */
  let sent: ClinicVisitRecord | undefined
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
    const names = cardsOf(fresh.E).flatMap(({ items }) => items.map(item => item.XiangMuMC || item.YiLiaoMC))
    if (!names.length) return fresh
    const text = `上次就诊开的${names.join('、')}未付费，本次是否继续开？`
    const answer = isReadOnly ? 1 : await ask(text, ['继续开', '不开'])
    if (answer === 0) {
      changed = ['E']
      return fresh
    }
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
    const fresh = hospital ?? (row ? continued(row, owner, appointment) : before)
    const start = { ...fresh, S: { ...fresh.S, ...children } }
    // The number of children may stand in the appointment alone.
    known = hospital ? { ...hospital, S: { ...start.S, ...filled(hospital.S) } } : start
    const draft = isReadOnly ? undefined : await findDraft()
    if (hospital) before = hospital
    else if (draft && is(appointment.DangQianZT, 2) && !page.closed) {
      M_toast('已恢复上次未完成的内容')
      changed = draft.changed
      sent = draft.sent
      before = draft.before ?? before
      known = draft.known ?? draft.before ?? known
      return draft.phone
    }
    const isUnsaved = draft && differences(draft.phone, before).some(name => draft.changed.includes(name))
    if (isUnsaved && !page.closed) return offer(draft, start)
    if (hospital && draft) forget()
    if (!row || hospital || page.closed) return start
    tellLeftOut(row)
    return withUnpaid(start)
  }

  /** The visit may have been changed or ended elsewhere since. */
  async function offer(draft: Draft, fresh: ClinicVisitRecord) {
    const answer = await ask('本次就诊的编辑曾被中断，是否恢复未保存的内容？', ['确定', '取消'])
    if (answer === 0) return (await settle(draft, before))?.record
    if (answer < 0) return
    forget()
    return fresh
  }

  /**
   * A draft over what the hospital has by now. Where both have changed the same, the doctor chooses; whatever the answer,
   * what isn't as it was on the phone is to be seen before it goes out.
   */
  async function settle(draft: Draft, hospital: ClinicVisitRecord) {
    const { record, both, lost, known: next } = merged(draft, hospital, appointment)
    const asked = sectionNames.filter(name => both[name])
    for (const name of asked) {
      const text = [
        `${name} 在手机和医院都有修改，以哪个为准？`,
        `医院：${wordsOf(name, record[name], both[name]!)}`,
        `手机：${wordsOf(name, both[name]!, record[name])}`
      ]
      const answer = await ask(text.join('\n'), ['医院的', '手机的'])
      if (answer < 0) return
      if (answer < 1) continue
      Object.assign(record, { [name]: both[name] })
      // To keep what was taken over is no change of hers: drugs that are written there later take its place.
      if (name === 'M' && isBlank(hospital.M) && isBlank(draft.before?.M)) next.M = draft.known?.M ?? next.M
    }
    if (lost.length) M_alert(`${lost.join('、')} 已收费，手机上的修改没有保留，请核对`)
    before = hospital
    known = next
    sent = undefined
    const own = differences(record, known)
    const unwritten = differences(record, hospital)
    changed = sectionNames.filter(name =>
      asked.includes(name) ? unwritten.includes(name) : draft.changed.includes(name) && own.includes(name)
    )
    const news = differences(record, draft.phone)
    for (const name of [...asked, ...news]) unseen.add(name)
    if (asked.length) unseen.add('M')
    return { record, news }
  }

  function show(record: ClinicVisitRecord) {
    begun = record
    for (const name of sectionNames) {
      fillSection(name, record[name])
      page.send(visitSections[name].refresh)
    }
  }

  async function load() {
    state.value = 'loading'
    changed = []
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
  async function refresh(): Promise<{ name: Section; text: string }[] | undefined> {
    const found = await hospitalVisit(appointment)
    if (!found?.row) return found && []
    const phone = read()
    const settled = await settle({ phone, changed, before, known, sent }, recordOf(found.row))
    if (!settled) return
    const { record, news } = settled
    show(record)
    saveDraft()
    const shown = tidied(phone)
    return news.map(name => ({ name, text: newsOf(name, record[name], shown[name]) }))
  }

  function saveDraft() {
    // Neither a record that never came nor the storage of the next patient or user may replace a draft.
    if (state.value !== 'loaded' || isReadOnly || page.closed || whoIsIn() !== person) return
    const phone = read()
    changed = [...new Set([...changed, ...differences(begun, phone)])]
    drafted = JSON.stringify({ ...bundleOf(appointment, phone), changed, before, known, sent })
    void ydzj_insertTableByCheck(doctor, key, drafted, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }

  watch(changes, saveDraft, { flush: 'sync' })

  /** Once a finish has gone out, all that it orders is the doctor's own, whether or not it has counted. */
  function noteSent(next: boolean) {
    sent = next ? read() : undefined
    if (next) changed = [...new Set<Section>([...changed, 'M', 'E'])]
    saveDraft()
  }

  function forget() {
    changed = []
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
