import { addressWithQuery } from '@/kit/windows/useWebWindow'
import { getActionUrl } from '@/script/actions'
import type { ExamReport } from '@/script/rows/exams'
import { renderTime } from '@/script/serverDates'
import { settings } from '@/script/settings'

export const filmUrlCreators: Record<string, (report: ExamReport) => string> = {
  '0004': ({ JianChaID, SongJianRQ, PacsWenJian }) =>
    addressWithQuery(getActionUrl().GetJianChaYX.replace(/\?$/, ''), {
      pAccno: JianChaID,
      pJcsj: renderTime(SongJianRQ),
      pYqbm: settings.filmViewerCode,
      pSuid: PacsWenJian
    }),
  '1002': () => settings.fixedFilmViewerAddress
}
