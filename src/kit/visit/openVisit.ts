import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow, windows } from '@/shell/windows'
import { answerAndReturn } from '../answerAndReturn'

export const visitWindow = 'ydzj_MessMainContainer'

export interface VisitParams {
  JieZhenUID?: Loose
  JieZhenJson: Appointment
  /** "MZBR": an outpatient's record, which is never saved. */
  type?: string
  /** The request has been accepted just now. */
  First?: boolean
}

export const paramsOfWindow = <P>(name: string) =>
  windows.findLast(window => window.name === name)?.pageParam as P | undefined

/** The patient of the open visit, whoever has been chosen in a queue since. */
export const visitPatient = (): Appointment =>
  paramsOfWindow<VisitParams>(visitWindow)?.JieZhenJson ?? storage.get('CF_ZiShu') ?? {}

/** Opens a window of the visit. Always afresh: one left open may hold what was typed for somebody else. */
export const openEditor = (name: string, pageParam?: object) =>
  openWindow({ page: `html/YiDongZj/${name}`, pageParam, swipeBack: false, reload: true })

/** Answers a section and shows the visit again. */
export const answerVisit = (page: Page, event: string, payload: object) =>
  answerAndReturn(page, event, payload, visitWindow)
