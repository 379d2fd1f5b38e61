import { webAddress } from '@/kit/windows/webWindow'
import { getActionUrl } from '@/script/actions'
import type { ExamReport } from '@/script/rows/exams'
import { renderTime } from '@/script/serverDates'
import { settings } from '@/script/settings'

/** The address of a report's film, by hospital. */
export const filmViewers: Record<string, (report: ExamReport) => string> = {
  '0004': ({ JianChaID, SongJianRQ, PacsWenJian }) =>
    webAddress(getActionUrl().GetJianChaYX.replace(/\?$/, ''), {
      pAccno: JianChaID,
      pJcsj: renderTime(SongJianRQ),
      pYqbm: settings.filmViewerCode,
      pSuid: PacsWenJian
    }),
  '1002': () => settings.fixedFilmViewer
}
