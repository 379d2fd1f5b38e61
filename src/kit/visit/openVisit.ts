import type { Appointment } from '@/script/rows/clinic'
import type { Page } from '@/shell/page'
import { openWindow, windows } from '@/shell/windows'
import { answerAndReturn } from '../windows/answerAndReturn'
import { chosenAppointment, type VisitRecordParams } from '../clinic/appointment'

export const visitWindow = 'ydzj_MessMainContainer'

export interface VisitParams extends VisitRecordParams {
  JieZhenJson: Appointment
}

export const paramsOfWindow = <P>(name: string) =>
  windows.findLast(window => window.name === name)?.pageParam as P | undefined

/** The patient of the open visit, whoever has been chosen in a queue since. */
export const visitPatient = (): Appointment =>
  paramsOfWindow<VisitParams>(visitWindow)?.JieZhenJson ?? chosenAppointment()

/** Opens a window of the visit. Always afresh: one left open may hold what was typed for somebody else. */
export const openEditor = (name: string, pageParam?: object) =>
  openWindow({ page: `html/YiDongZj/${name}`, pageParam, swipeBack: false, reload: true })

/** Answers a section and shows the visit again. */
export const answerVisit = (page: Page, event: string, payload: object) =>
  answerAndReturn(page, event, payload, visitWindow)
