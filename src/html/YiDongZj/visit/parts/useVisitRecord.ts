import { ref, watch } from 'vue'
import { isSameAppointment, subjectOf } from '@/kit/clinic/appointment'
import { cardsOf } from '@/kit/orders/record'
import { holdsChargedText, isCharged } from '@/kit/visit/charged'
import { visitEditors, type VisitParams } from '@/kit/visit/openVisit'
import {
  changes,
  eachSection,
  emptySection,
  fillSection,
  readSection,
  sectionNames,
  visitSections,
  writeSection
} from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import { ydzj_deleteTableRecords, ydzj_insertTableByCheck, ydzj_selectMess } from '@/script/db/dbTools_ydzj'
import { asText, is } from '@/script/loose'
import { M_alert, M_toast } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import type { ClinicVisitRecord, VisitDetailRow } from '@/script/rows/visit'
import { session, whoIsIn } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { closeThis, topWindow } from '@/shell/windows'
import {
  allergyConflict,
  buildsOnEarlier,
  bundleOf,
  continued,
  draftFor,
  isHeld,
  leftOut,
  lookupKey,
  recordOf,
  restored,
  takenOver
} from './record'

export interface Copy {
  /** `item1` to `item6`: "1" for each section to copy. */
  chooseType?: Record<string, string>
  chooseJson?: VisitDetailRow
}

function tellLeftOut(earlier: VisitDetailRow) {
  const names = leftOut(earlier).map(one => one.ChuFangLXMC)
  if (names.length) M_alert(`手机上不能开${names.join('、')}，未复制`)
}

export type VisitRecord = ReturnType<typeof useVisitRecord>

/**
 * The six sections in storage for as long as the visit's window is open. Every change is in the draft at once: a push,
 * a restart or 返回 may end the visit at any moment, and its next opening goes on from there.
 */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const params = page.pageParam
  const doctor = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctor }
  const key = asText(subjectOf(appointment))
  const person = whoIsIn()
  const owner = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctor }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')
  let isChanged = false
  let isRestored = false
  let drafted = ''

  for (const name of sectionNames) storage.set(visitSections[name].key, '')
  // Those left open for the patient before would answer into this visit.
  visitEditors().forEach(closeThis)
  const read = () => eachSection(readSection)

  /** What was never paid for may have been declined: it is ordered again only if the doctor wants it. */
  async function withUnpaid(fresh: ClinicVisitRecord): Promise<ClinicVisitRecord> {
    const names = cardsOf(fresh.E).flatMap(({ items }) => items.map(item => item.XiangMuMC || item.YiLiaoMC))
    if (!names.length) return fresh
    const title = asText(appointment.BingRenXM)
    const text = `上次就诊开的${names.join('、')}未付费，本次是否继续开？`
    const answer = isReadOnly ? 1 : await confirm({ title, text, buttons: ['继续开', '不开'] })
    if (answer === 0) return fresh
    if (answer > 0 || topWindow() === page.host) return { ...fresh, E: emptySection('E') }
    // A push has taken the question away.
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
    const saved = row && !buildsOnEarlier(params) ? recordOf(row) : undefined
    const fresh = saved ?? (row ? continued(row, owner, appointment) : recordOf({ yiShengJZS: appointment }))
    const isUnderWay = !saved && is(appointment.DangQianZT, 2)
    const draft = isReadOnly ? undefined : await findDraft()
    if (saved && draft && isHeld(draft.record, saved)) {
      forget()
      return saved
    }
    if (!draft || page.closed || !(isUnderWay || draft.isChanged)) {
      if (!row || saved || page.closed) return fresh
      tellLeftOut(row)
      return withUnpaid(fresh)
    }
    isChanged = draft.isChanged
    if (!isUnderWay) return offer(draft.record, fresh)
    M_toast('已恢复上次未完成的内容')
    isRestored = true
    return draft.record
  }

  /** The visit may have been changed or ended elsewhere since. Nothing when another window took the question away. */
  async function offer(draft: ClinicVisitRecord, fresh: ClinicVisitRecord) {
    const title = asText(appointment.BingRenXM)
    const text = '本次就诊的编辑曾被中断，是否恢复未保存的内容？'
    const answer = await confirm({ title, text, buttons: ['确定', '取消'] })
    if (answer < 0) return
    if (answer > 0) {
      forget()
      return fresh
    }
    isRestored = true
    const { record, kept } = restored(draft, fresh)
    if (kept.length) M_alert(`${kept.join('、')} 在中断期间已收费，未保存的修改没有恢复，请核对`)
    return record
  }

  async function load() {
    state.value = 'loading'
    const record = await find()
    // The keys may be the next patient's by now.
    if (page.closed) return
    state.value = record ? 'loaded' : 'failed'
    if (!record) return
    for (const name of sectionNames) fillSection(name, record[name])
  }

  /** Section S begins with the appointment's children, but goes on with those that the doctor has entered. */
  function patient(): Appointment {
    const { NanHai, NvHai } = readSection('S')
    return isRestored ? { ...appointment, NanHai, NvHai } : appointment
  }

  /** Neither a record that never came nor the storage of the next user may replace a draft. */
  const mayDraft = () => state.value === 'loaded' && !isReadOnly && whoIsIn() === person

  function saveDraft() {
    if (!mayDraft()) return
    drafted = JSON.stringify({ ...bundleOf(appointment, read()), isChanged })
    void ydzj_insertTableByCheck(doctor, key, drafted, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }

  watch(
    changes,
    () => {
      isChanged = true
      saveDraft()
    },
    { flush: 'sync' }
  )

  function forget() {
    isChanged = false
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

  function copy({ chooseType, chooseJson }: Required<Copy>) {
    for (const name of sectionNames.filter((_, at) => is(chooseType[`item${at + 1}`], 1))) {
      // A copy replaces the orders that there are.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert(holdsChargedText)
        continue
      }
      const conflict = name === 'S' && allergyConflict(readSection('S'), chooseJson.yiShengJZS ?? undefined)
      if (conflict) M_alert(conflict)
      if (name === 'M') tellLeftOut(chooseJson)
      writeSection(name, takenOver(name, readSection(name), chooseJson, owner))
      page.send(visitSections[name].refresh)
    }
  }

  return { appointment, patient, isReadOnly, state, load, read, saveDraft, leave, copy }
}
