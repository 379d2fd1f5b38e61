import { asText, is, type Loose } from '@/script/loose'
import { M_confirm } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { confirmLeaving } from '@/shell/stepBack'
import type { EventName, Events } from '@/shell/events'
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

/** Whether a window edits a section or orders of the visit, or shows its patient's history. */
const isEditor = (name: string) => /^ydzj_([SOAPM]_|E_(?!MessMainContainer)|JiuZhenLS|FuZhiMess)/.test(name)

export const visitEditors = () => windows.filter(({ name }) => isEditor(name))

/** Editors directly above the visit. Those further up, such as the history in a chat, may be about somebody else. */
function ownEditors() {
  const editors = visitEditors()
  const above = windows.slice(windows.findLastIndex(({ name }) => name === visitWindow) + 1)
  return above.filter((_, at) => above.slice(0, at + 1).every(one => editors.includes(one)))
}

const isSame = (one: Appointment, other: Appointment) =>
  isSameAppointment(one, other) && is(one.DangQianZT, other.DangQianZT)

async function askToClose({ pageParam, unsaved }: Window): Promise<boolean> {
  const { whose } = pageParam as { whose?: Loose }
  return M_confirm(`${asText(whose) || '上一位患者'}的${unsaved!()}，继续将无法找回，确定要继续吗？`)
}

/**
 * Opens a visit. If it is open already, below a queue to which a push has led, it comes to the front as it was left.
 * Another open visit is replaced, unless the user keeps its unsaved content. `done` is called in any case, even if
 * nothing opens because the doctor has opened the visit since the tap, and may have finished it.
 */
export function openVisitRecord(params: VisitParams, done?: () => void): void {
  if (wasOpenedSince({ page: visitPage, subject: subjectOf(params.JieZhenJson) })) return done?.()
  const open = paramsOfWindow<VisitParams>(visitWindow)
  const isResumed = open && isSame(open.JieZhenJson, params.JieZhenJson)
  const keptEditors = isResumed ? ownEditors() : []
  const others = visitEditors().filter(editor => !keptEditors.includes(editor))
  function show() {
    others.forEach(closeThis)
    openAbout(params.JieZhenJson, visitPage, isResumed ? open : params)
    for (const { name, page, pageParam } of keptEditors) openWindow({ name, page, pageParam })
    done?.()
  }
  const proceed = (isAgreed: boolean) => (isAgreed ? show() : done?.())
  const unsaved = others.find(editor => editor.unsaved?.())
  const saving = windows.find(({ name, saves }) => name === visitWindow && saves && !isResumed)
  if (unsaved) void askToClose(unsaved).then(proceed)
  else if (saving)
    void confirmLeaving(saving, asText(open!.JieZhenJson.BingRenXM)).then(isAgreed =>
      proceed(isAgreed || !saving.saves)
    )
  else show()
}

export const canFinish = ({ DangQianZT }: Appointment) => is(DangQianZT, 0, 2, 4)

function isVisitReadOnly() {
  const visit = paramsOfWindow<VisitParams>(visitWindow)
  return !!visit && (visit.type === 'MZBR' || !canFinish(visit.JieZhenJson))
}

/**
 * Opens a window of the visit and always reloads it, because it may still hold what was typed for another patient.
 * If the visit can't be saved, the editors of its sections are read-only.
 */
export const openEditor = (name: string, pageParam?: object) =>
  openWindow({
    page: `html/YiDongZj/${name}`,
    pageParam: isEditor(name) ? { whose: asText(visitPatient().BingRenXM), ...pageParam } : pageParam,
    swipeBack: false,
    reload: true,
    readOnly: /^ydzj_[SOAPM]_/.test(name) && isVisitReadOnly()
  })

/** Sends an editor's result, and goes back to the visit. */
export const answerVisit = <Event extends EventName>(page: Page, event: Event, payload: Events[Event]) =>
  answerAndReturn(page, event, payload, visitWindow)
