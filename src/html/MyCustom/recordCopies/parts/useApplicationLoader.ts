import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { equals } from '@/script/serviceValue'
import type { CopyApplication } from '@/script/rows/recordCopies'

/** Finds an application as it is now, reviewed or not: undefined after a failure, null if it is gone. */
export function useApplicationLoader() {
  const { postList } = useService()
  return async (knownApplication: CopyApplication) => {
    const findByStatus = (ShenHeBZ: 0 | 1) =>
      findRow<CopyApplication>(
        DangQianYe => postList('GetBingLiFYSQList', { ShenHeBZ, DangQianYe }, { progress: 'modal' }),
        row =>
          equals(row.ShenFenZH, knownApplication.ShenFenZH) && row.ShenQingSJ === knownApplication.ShenQingSJ,
        1
      )
    const pendingApplication = await findByStatus(0)
    return pendingApplication === null ? findByStatus(1) : pendingApplication
  }
}
