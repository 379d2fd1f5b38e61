import { campusNames } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { Service } from '@/script/api'
import { readJsonList } from '@/script/json'
import { asText, is, type Loose } from '@/script/loose'
import type { ExamCriticalValue } from '@/script/rows/criticalValues'
import { session } from '@/script/session'
import { preferences } from '@/shell/preferences'

/** A failure changes nothing that the user sees. */
const quietly = { progress: 'none', byItself: true } as const

/**
 * The row of a critical exam, of which a push tells the id alone; undefined unless the hospital's lists name exactly one
 * patient for it.
 */
export async function examOwner(
  { postList }: Service,
  JianChaID: Loose
): Promise<ExamCriticalValue | undefined> {
  if (!asText(JianChaID)) return
  const ZhiGongID = session('ZhiGongID')
  const campuses = campusNames().map((_, index) => `${index + 1}`)
  for (const YuanQuMC of campuses.length ? campuses : [undefined]) {
    const departments = YuanQuMC
      ? await postList<Department>('GetYongHuKS', { ZhiGongID, YuanQuMC }, quietly)
      : readJsonList<Department>(preferences.get('UserDeptList'))
    const KeShiIDList = departments?.map(({ KeShiMC }) => KeShiMC) ?? []
    // Today's, then the earlier ones.
    for (const LeiXing of ['1', '2']) {
      const params = { LeiXing, ZhiGongGH: ZhiGongID, KeShiID: '', KeShiMC: '', KeShiIDList, YuanQuMC }
      const rows = await postList<ExamCriticalValue>('GetJianChaWJZLSList', params, quietly)
      const [row, ...others] = rows?.filter(row => is(row.JianChaID, JianChaID)) ?? []
      if (row) return others.every(other => is(other.BingRenXM, row.BingRenXM)) ? row : undefined
    }
  }
}
