import { campusNames } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { Service } from '@/script/api'
import { readJsonList } from '@/script/json'
import { asText, is, type Loose } from '@/script/loose'
import type { ExamCriticalValue } from '@/script/rows/criticalValues'
import { session } from '@/script/session'
import { preferences } from '@/shell/preferences'

/** No loading indicator, and no message after a failure. */
const inBackground = { progress: 'none', isSilent: true } as const

/**
 * Finds the row of a critical exam by its id, which is all that a push gives. Undefined unless the hospital's lists
 * name exactly one patient for it.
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
      ? await postList<Department>('GetYongHuKS', { ZhiGongID, YuanQuMC }, inBackground)
      : readJsonList<Department>(preferences.get('UserDeptList'))
    const KeShiIDList = departments?.map(({ KeShiMC }) => KeShiMC) ?? []
    // First today's critical exams, then the earlier ones.
    for (const LeiXing of ['1', '2']) {
      const params = { LeiXing, ZhiGongGH: ZhiGongID, KeShiID: '', KeShiMC: '', KeShiIDList, YuanQuMC }
      const rows = await postList<ExamCriticalValue>('GetJianChaWJZLSList', params, inBackground)
      const [row, ...others] = rows?.filter(row => is(row.JianChaID, JianChaID)) ?? []
      if (row) return others.every(other => is(other.BingRenXM, row.BingRenXM)) ? row : undefined
    }
  }
}
