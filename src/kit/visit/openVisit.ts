import { asText, is, type Loose } from '@/script/loose'
import { M_confirm } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { mayLeave } from '@/shell/stepBack'
import type { Payload } from '@/shell/events'
import type { Page } from '@/shell/page'
import { closeThis, wasOpenedSince, openWindow, windows, type Window } from '@/shell/windows'
import { chosenAppointment, isSameAppointment, openAbout, subjectOf } from '../clinic/appointment'
import { answerAndReturn } from '../windows/answerAndReturn'

export const visitWindow = 'ydzj_MessMainContainer'
const visitPage = 'html/YiDongZj/ydzj_MessMainContainer'

export interface VisitParams {
  JieZhenUID: Appointment['JieZhenUID']
  JieZhenJson: Appointment
  /** "MZBR": an outpatient's record, which can only be read. */
  type?: 'MZBR'
  /** A repeat request that has just been accepted. */
  First?: true
}

export const paramsOfWindow = <P>(name: string) =>
  windows.findLast(window => window.name === name)?.pageParam as P | undefined

/** The patient of the open visit, whoever has been chosen in a queue since. */
export const visitPatient = (): Appointment =>
  paramsOfWindow<VisitParams>(visitWindow)?.JieZhenJson ?? chosenAppointment()

/** Edits a section of a visit, orders for it, or shows its patient's past. */
const isEditor = (name: string) => /^ydzj_([SOAPM]_|E_(?!MessMainContainer)|JiuZhenLS|FuZhiMess)/.test(name)

export const visitEditors = () => windows.filter(({ name }) => isEditor(name))

/** Those that lie right on the visit. One further up, as the history in a chat, may be about somebody else. */
function ownEditors() {
  const editors = visitEditors()
  const above = windows.slice(windows.findLastIndex(({ name }) => name === visitWindow) + 1)
  return above.filter((_, at) => above.slice(0, at + 1).every(one => editors.includes(one)))
}

const isSame = (one: Appointment, other: Appointment) =>
  isSameAppointment(one, other) && is(one.DangQianZT, other.DangQianZT)

/** Asks before an editor is given up that holds what isn't saved. */
async function askToGiveUp({ pageParam, unsaved }: Window): Promise<boolean> {
  const { whose } = pageParam as { whose?: Loose }
  return M_confirm(`${asText(whose) || '上一位患者'}的${unsaved!()}，继续将无法找回，确定要继续吗？`)
}

/**
 * A visit that is open already, below the queue that a push has led to, comes back as it was left. Another one takes
 * its place, unless the user stays with what isn't saved. `done` follows in any case, also when the doctor has been in
 * the visit since the tap, and may have finished it.
 */
export function openVisitRecord(params: VisitParams, done?: () => void): void {
  if (wasOpenedSince({ page: visitPage, subject: subjectOf(params.JieZhenJson) })) return done?.()
  const open = paramsOfWindow<VisitParams>(visitWindow)
  const isResumed = open && isSame(open.JieZhenJson, params.JieZhenJson)
  const own = isResumed ? ownEditors() : []
  const others = visitEditors().filter(editor => !own.includes(editor))
  function show() {
    others.forEach(closeThis)
    openAbout(params.JieZhenJson, visitPage, isResumed ? open : params)
    for (const { name, page, pageParam } of own) openWindow({ name, page, pageParam })
    done?.()
  }
  const goOn = (isAgreed: boolean) => (isAgreed ? show() : done?.())
  const unsaved = others.find(editor => editor.unsaved?.())
  const saving = windows.find(({ name, saves }) => name === visitWindow && saves && !isResumed)
  if (unsaved) void askToGiveUp(unsaved).then(goOn)
  else if (saving)
    void mayLeave(saving, asText(open!.JieZhenJson.BingRenXM)).then(isAgreed =>
      goOn(isAgreed || !saving.saves)
    )
  else show()
}

/** Its state allows a finish. */
export const canFinish = ({ DangQianZT }: Appointment) => is(DangQianZT, 0, 2, 4)

function isVisitReadOnly() {
  const visit = paramsOfWindow<VisitParams>(visitWindow)
  return !!visit && (visit.type === 'MZBR' || !canFinish(visit.JieZhenJson))
}

/**
 * Opens a window of the visit. Always afresh: one left open may hold what was typed for somebody else. In a visit that
 * can't be saved the editors of its sections only show.
 */
export const openEditor = (name: string, pageParam?: object) =>
  openWindow({
    page: `html/YiDongZj/${name}`,
    pageParam: isEditor(name) ? { whose: asText(visitPatient().BingRenXM), ...pageParam } : pageParam,
    swipeBack: false,
    reload: true,
    readOnly: /^ydzj_[SOAPM]_/.test(name) && isVisitReadOnly()
  })

/** Answers a section and shows the visit again. */
export const answerVisit = <Event extends string>(page: Page, event: Event, payload: Payload<Event>) =>
  answerAndReturn(page, event, payload, visitWindow)
