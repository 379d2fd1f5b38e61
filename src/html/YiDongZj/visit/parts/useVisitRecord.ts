import { ref, watch } from 'vue'
import { cardsOf } from '@/kit/orders/record'
import { holdsChargedText, isCharged } from '@/kit/visit/charged'
import { visitEditors, type VisitParams } from '@/kit/visit/openVisit'
import {
  eachSection,
  readSection,
  sectionNames,
  visitSections,
  writeSection
} from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import { ydzj_insertTableByCheck, ydzj_selectMess } from '@/script/db/dbTools_ydzj'
import { asText, is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ClinicVisitRecord, VisitDetailRow } from '@/script/rows/visit'
import { session } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { closeThis, isOpen, windows } from '@/shell/windows'
import {
  buildsOnEarlier,
  bundleOf,
  continued,
  draftFor,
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

/** The visits whose window was taken or closed from outside, as when a push leads on to another patient. */
const interrupted = new Set<string>()

const signedIn = () => `${session('CS_HospitalID')} ${session('ZhiGongID')}`

export type VisitRecord = ReturnType<typeof useVisitRecord>

/** The six sections in storage for as long as the visit's window is open, and their draft. */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const params = page.pageParam
  const doctor = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctor }
  const appointmentId = asText(appointment.YuYueJLUID)
  const person = signedIn()
  const mark = `${person} ${appointmentId}`
  const owner = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctor }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')
  let isLeft = false

  for (const name of sectionNames) storage.set(visitSections[name].key, '')
  // Those left open for the patient before would answer into this visit.
  visitEditors().forEach(closeThis)
  const read = () => eachSection(readSection)

  async function find(): Promise<ClinicVisitRecord | undefined> {
    const asked = { GuaHaoID: lookupKey(params), JiuZhenKH: appointment.JiuZhenKH ?? '' }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', asked, { isProgress: true })
    if (!rows) return
    const [row] = rows
    const saved = row && !buildsOnEarlier(params) ? recordOf(row) : undefined
    const fresh = saved ?? (row ? continued(row, owner) : recordOf({ yiShengJZS: appointment }))
    const isUnderWay = !saved && is(appointment.DangQianZT, 2)
    if (!isUnderWay && !interrupted.has(mark)) return fresh
    const draft = draftFor(appointment, await ydzj_selectMess(doctor, appointmentId))
    if (!draft || page.closed) return fresh
    return isUnderWay ? draft : offer(draft, fresh)
  }

  /** The visit may have been changed or ended elsewhere since. Nothing when another window took the question away. */
  async function offer(draft: ClinicVisitRecord, fresh: ClinicVisitRecord) {
    const title = asText(appointment.BingRenXM)
    const text = '本次就诊的编辑曾被中断，是否恢复未保存的内容？'
    const answer = await confirm({ title, text, buttons: ['确定', '取消'] })
    if (answer < 0) return
    if (answer > 0) return fresh
    const { record, kept } = restored(draft, fresh)
    if (kept.length) M_alert(`${kept.join('、')} ${holdsChargedText}`)
    return record
  }

  async function load() {
    state.value = 'loading'
    const record = await find()
    // The keys may be the next patient's by now.
    if (page.closed) return
    state.value = record ? 'loaded' : 'failed'
    if (!record) return
    for (const name of sectionNames) writeSection(name, record[name])
    interrupted.delete(mark)
  }

  /** Neither a record that never came nor the storage of the next user may replace a draft. */
  const mayDraft = () => state.value === 'loaded' && !isReadOnly && signedIn() === person

  function saveDraft() {
    if (!mayDraft()) return
    const mess = JSON.stringify(bundleOf(appointment, read()))
    void ydzj_insertTableByCheck(doctor, appointmentId, mess, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }

  function interrupt() {
    if (isLeft || !mayDraft()) return
    saveDraft()
    interrupted.add(mark)
  }
  // At once, before the next visit empties the keys. A rejected token leads to the sign-in, and that to the home page.
  watch([() => page.host.version, () => windows.includes(page.host)], interrupt, { flush: 'sync' })
  watch(
    () => isOpen('Login_win'),
    mustSignIn => mustSignIn && interrupt(),
    { flush: 'sync' }
  )

  /** Closes the visit by the doctor's own wish. */
  function leave() {
    isLeft = true
    interrupted.delete(mark)
    page.closeWindow()
  }
  // A save that still runs may fail: then the draft is offered.
  page.onBack(() => (page.host.saves ? page.closeWindow() : leave()))

  function copy({ chooseType, chooseJson }: Required<Copy>) {
    for (const name of sectionNames.filter((_, at) => is(chooseType[`item${at + 1}`], 1))) {
      // A copy replaces the orders that there are.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert(holdsChargedText)
        continue
      }
      writeSection(name, takenOver(name, readSection(name), chooseJson, owner))
      page.send(visitSections[name].refresh)
    }
  }

  return { appointment, isReadOnly, state, load, read, saveDraft, leave, copy }
}
