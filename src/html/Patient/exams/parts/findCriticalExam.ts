import { campusNames } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { Service } from '@/script/api'
import { readJsonList } from '@/script/json'
import type { RequestOptions } from '@/script/request'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { ExamCriticalValue } from '@/script/rows/criticalValues'
import { session } from '@/script/session'
import { preferences } from '@/shell/preferences'

/** No loading indicator, and no message after a failure. */
const backgroundOptions: RequestOptions = { progress: 'none', hidesErrors: true }

/**
 * Finds the row of a critical exam by its id, which is all that a push gives. Undefined unless the hospital's lists
 * name exactly one patient for it.
 */
export async function findCriticalExam(
  { postList }: Service,
  JianChaID: ServiceValue
): Promise<ExamCriticalValue | undefined> {
  if (!asText(JianChaID)) return
  const ZhiGongID = session('ZhiGongID')
  const campusNumbers = campusNames().map((_, index) => `${index + 1}`)
  for (const campusNumber of campusNumbers.length ? campusNumbers : [undefined]) {
    const departments = campusNumber
      ? await postList<Department>('GetYongHuKS', { ZhiGongID, YuanQuMC: campusNumber }, backgroundOptions)
      : readJsonList<Department>(preferences.get('UserDeptList'))
    const departmentNames = departments?.map(({ KeShiMC }) => KeShiMC) ?? []
    // First today's critical exams, then the earlier ones.
    for (const LeiXing of ['1', '2']) {
      const params = {
        LeiXing,
        ZhiGongGH: ZhiGongID,
        KeShiID: '',
        KeShiMC: '',
        KeShiIDList: departmentNames,
        YuanQuMC: campusNumber
      }
      const rows = await postList<ExamCriticalValue>('GetJianChaWJZLSList', params, backgroundOptions)
      const [row, ...otherRows] = rows?.filter(row => equals(row.JianChaID, JianChaID)) ?? []
      if (row) return otherRows.every(other => equals(other.BingRenXM, row.BingRenXM)) ? row : undefined
    }
  }
}
