import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { equals } from '@/script/serviceValue'
import type { CopyApplication } from '@/script/rows/recordCopies'

/** How many pages of reviewed applications are searched: a hospital may have thousands. */
const MAX_REVIEWED_PAGES = 5

/** Finds an application as it is now, reviewed or not: undefined after a failure, null if it isn't found. */
export function useApplicationLoader() {
  const { postList } = useService()
  return async (knownApplication: CopyApplication) => {
    const findByStatus = (ShenHeBZ: 0 | 1) =>
      findRow<CopyApplication>(
        async DangQianYe =>
          ShenHeBZ && DangQianYe > MAX_REVIEWED_PAGES
            ? []
            : postList('GetBingLiFYSQList', { ShenHeBZ, DangQianYe }, { progress: 'modal' }),
        row =>
          equals(row.ShenFenZH, knownApplication.ShenFenZH) && row.ShenQingSJ === knownApplication.ShenQingSJ,
        1
      )
    const pendingApplication = await findByStatus(0)
    return pendingApplication === null ? findByStatus(1) : pendingApplication
  }
}
