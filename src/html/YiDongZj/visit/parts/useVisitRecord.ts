import { ref, watch } from 'vue'
import { isCharged } from '@/kit/orders/items'
import { cardsOf } from '@/kit/orders/record'
import type { VisitParams } from '@/kit/visit/openVisit'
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
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { closeWindow, isOpen, topWindow, windows } from '@/shell/windows'
import { buildsOnEarlier, bundleOf, continued, draftFor, lookupKey, recordOf, takenOver } from './record'

export interface Copy {
  /** `item1` to `item6`: "1" for each section to copy. */
  chooseType?: Record<string, string>
  chooseJson?: VisitDetailRow
}

/** A push can bring a visit above editors that were left open. They would hear the answers meant for its new ones. */
function closeEditors() {
  const left = windows.filter(({ name }) =>
    /^ydzj_([SOAPM]_|E_(?!MessMainContainer)|JiuZhenLS|FuZhiMess)/.test(name)
  )
  for (const { name } of left) closeWindow(name)
}

export type VisitRecord = ReturnType<typeof useVisitRecord>

/** The six sections in storage for as long as the visit's window is open, and their draft. */
export function useVisitRecord() {
  const page = usePage<VisitParams>()
  const { postList } = useService()
  const params = page.pageParam
  const doctor = asText(session('ZhiGongID'))
  const appointment = { ...params.JieZhenJson, YuYueYSID: doctor }
  const appointmentId = asText(appointment.YuYueJLUID)
  const owner = { JieZhenUID: params.JieZhenUID, KaiDanYSID: doctor }
  const isReadOnly = params.type === 'MZBR'
  const state = ref<'loading' | 'failed' | 'loaded'>('loading')

  for (const name of sectionNames) storage.set(visitSections[name].key, '')
  closeEditors()
  watch(topWindow, top => top === page.host && closeEditors())
  const read = () => eachSection(readSection)

  async function find(): Promise<ClinicVisitRecord | undefined> {
    const asked = { GuaHaoID: lookupKey(params), JiuZhenKH: appointment.JiuZhenKH ?? '' }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', asked, { isProgress: true })
    if (!rows) return
    const [row] = rows
    if (row && !buildsOnEarlier(params)) return recordOf(row)
    const mess = is(appointment.DangQianZT, 2) ? await ydzj_selectMess(doctor, appointmentId) : undefined
    return (
      draftFor(appointment, mess) ?? (row ? continued(row, owner) : recordOf({ yiShengJZS: appointment }))
    )
  }

  async function load() {
    state.value = 'loading'
    const record = await find()
    // The keys may be the next patient's by now.
    if (page.closed) return
    if (record) for (const name of sectionNames) writeSection(name, record[name])
    state.value = record ? 'loaded' : 'failed'
  }

  /** A record that never came must not replace a draft. */
  function saveDraft() {
    if (state.value !== 'loaded' || isReadOnly) return
    const mess = JSON.stringify(bundleOf(appointment, read()))
    void ydzj_insertTableByCheck(doctor, appointmentId, mess, dateToStr(new Date(), 'yyyyMMddhhmmss'), '')
  }
  // A rejected token leads to the sign-in, and that to the home page.
  watch(
    () => isOpen('Login_win'),
    mustSignIn => mustSignIn && saveDraft(),
    { flush: 'sync' }
  )
  // A push leads to the queue, and the visit opened there takes this one's window.
  watch(() => page.host.version, saveDraft, { flush: 'sync' })

  function copy({ chooseType, chooseJson }: Required<Copy>) {
    for (const name of sectionNames.filter((_, at) => is(chooseType[`item${at + 1}`], 1))) {
      // A copy replaces the orders that there are.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert('含已收费项目,不允许修改')
        continue
      }
      writeSection(name, takenOver(name, readSection(name), chooseJson, owner))
      page.send(visitSections[name].refresh)
    }
  }

  return { appointment, isReadOnly, state, load, read, saveDraft, copy }
}
