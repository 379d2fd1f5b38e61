import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { M_confirm } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { confirmLeaving } from '@/shell/stepBack'
import type { EventName, EventPayloads } from '@/shell/events'
import type { Page } from '@/shell/page'
import { closeThisWindow, wasOpenedSinceTap, openWindow, windows, type AppWindow } from '@/shell/windows'
import {
  chosenAppointment,
  isSameAppointment,
  openAppointmentPage,
  appointmentKeyOf
} from '../clinic/appointment'
import { answerAndReturn } from '../windows/answerAndReturn'

export const visitWindowName = 'ydzj_MessMainContainer'
const visitPagePath = 'html/YiDongZj/ydzj_MessMainContainer'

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

/** The appointment of the open visit, whichever has been chosen in a queue since. */
export const visitAppointment = (): Appointment =>
  paramsOfWindow<VisitParams>(visitWindowName)?.JieZhenJson ?? chosenAppointment()

/** Whether a window edits a section or orders of the visit, or shows its patient's history or reports. */
const isEditorName = (name: string) =>
  /^ydzj_([SOAPM]_|E_(?!MessMainContainer)|JiuZhenLS|FuZhiMess)/.test(name)

export const visitEditors = () => windows.filter(({ name }) => isEditorName(name))

/** Editors directly above the visit. Those further up, such as the history in a chat, may be about somebody else. */
function editorsAboveVisit() {
  const editors = visitEditors()
  const windowsAbove = windows.slice(windows.findLastIndex(({ name }) => name === visitWindowName) + 1)
  return windowsAbove.filter((_, index) =>
    windowsAbove.slice(0, index + 1).every(windowAbove => editors.includes(windowAbove))
  )
}

const isSameAppointmentInSameState = (one: Appointment, other: Appointment) =>
  isSameAppointment(one, other) && equals(one.DangQianZT, other.DangQianZT)

async function askToClose({ pageParam, describeUnsaved }: AppWindow): Promise<boolean> {
  const { whose } = pageParam as { whose?: ServiceValue }
  return M_confirm(`${asText(whose) || '上一位患者'}的${describeUnsaved!()}，继续将无法找回，确定要继续吗？`)
}

/** The question also closes when the save has ended. Nothing can be lost then, which counts as a yes. */
async function askToLeaveSave(visitWindow: AppWindow): Promise<boolean> {
  const { JieZhenJson } = visitWindow.pageParam as VisitParams
  return (await confirmLeaving(visitWindow, asText(JieZhenJson.BingRenXM))) || !visitWindow.pendingSaveCount
}

/** Asks before unsaved text is lost, or another visit is left while it is being saved. undefined: nothing to ask. */
function askToReplaceVisit(closedEditors: AppWindow[], isResumed: boolean): Promise<boolean> | undefined {
  const unsavedEditor = closedEditors.find(editor => editor.describeUnsaved?.())
  if (unsavedEditor) return askToClose(unsavedEditor)
  const visitWindow = windows.find(({ name }) => name === visitWindowName)
  return !isResumed && visitWindow?.pendingSaveCount ? askToLeaveSave(visitWindow) : undefined
}

/**
 * Opens a visit. If it is open already, below a queue to which a push has led, it comes to the front as it was left.
 * Another open visit is replaced, unless the user keeps its unsaved content. `onDone` is called in any case, even if
 * nothing opens because the doctor has opened the visit since the tap, and may have finished it.
 */
export function openVisitRecord(params: VisitParams, onDone?: () => void): void {
  if (wasOpenedSinceTap({ page: visitPagePath, subject: appointmentKeyOf(params.JieZhenJson) }))
    return onDone?.()
  const openVisitParams = paramsOfWindow<VisitParams>(visitWindowName)
  const isResumed =
    !!openVisitParams && isSameAppointmentInSameState(openVisitParams.JieZhenJson, params.JieZhenJson)
  const keptEditors = isResumed ? editorsAboveVisit() : []
  const closedEditors = visitEditors().filter(editor => !keptEditors.includes(editor))
  function showVisit() {
    closedEditors.forEach(closeThisWindow)
    openAppointmentPage(params.JieZhenJson, visitPagePath, isResumed ? openVisitParams : params)
    for (const { name, page, pageParam } of keptEditors) openWindow({ name, page, pageParam })
    onDone?.()
  }
  const answer = askToReplaceVisit(closedEditors, isResumed)
  if (answer) void answer.then(isAgreed => (isAgreed ? showVisit() : onDone?.()))
  else showVisit()
}

export const canEditVisit = ({ DangQianZT }: Appointment) => equals(DangQianZT, 0, 2, 4)

function isVisitReadOnly() {
  const visit = paramsOfWindow<VisitParams>(visitWindowName)
  return !!visit && (visit.type === 'MZBR' || !canEditVisit(visit.JieZhenJson))
}

/**
 * Opens a window of the visit and always reloads it, because it may still hold what was typed for another patient.
 * If the visit can't be saved, the editors of its sections are read-only.
 */
export const openVisitSubpage = (name: string, pageParam?: object) =>
  openWindow({
    page: `html/YiDongZj/${name}`,
    pageParam: isEditorName(name) ? { whose: asText(visitAppointment().BingRenXM), ...pageParam } : pageParam,
    swipeBack: false,
    reload: true,
    readOnly: /^ydzj_[SOAPM]_/.test(name) && isVisitReadOnly()
  })

/** Sends an editor's result, and goes back to the visit. */
export const answerVisit = <Name extends EventName>(
  page: Page,
  eventName: Name,
  payload: EventPayloads[Name]
) => answerAndReturn(page, eventName, payload, visitWindowName)
