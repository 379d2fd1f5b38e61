import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { is } from '@/script/loose'
import type { CopyApplication } from '@/script/rows/recordCopies'

/** Finds an application as it is now, reviewed or not: undefined after a failure, null if it is gone. */
export function useApplication() {
  const { postList } = useService()
  return async (known: CopyApplication) => {
    const find = (ShenHeBZ: 0 | 1) =>
      findRow<CopyApplication>(
        DangQianYe => postList('GetBingLiFYSQList', { ShenHeBZ, DangQianYe }, { progress: 'modal' }),
        row => is(row.ShenFenZH, known.ShenFenZH) && row.ShenQingSJ === known.ShenQingSJ,
        1
      )
    const pending = await find(0)
    return pending === null ? find(1) : pending
  }
}
