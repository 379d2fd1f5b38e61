import { asText, type ServiceValue } from '@/script/serviceValue'
import type { CaseRecord } from '@/script/rows/admission'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** Opens the case record of an application. With the id of the record, the user can edit it. */
export function openCaseRecord(
  patientName: ServiceValue,
  caseRecord: CaseRecord | undefined,
  caseRecordId?: string
): void {
  storage.set('新建病历ID', caseRecordId ?? 'read')
  const headerParams = caseRecordId ? { title: '病历编辑', rightTitle: '保存' } : { title: '病历详细' }
  openWindow({
    name: '../NewZY/AddBingLiBaseContainer',
    page: 'html/DrUnion/NewGY/BaseContainer',
    pageParam: {
      frameName: '../NewZY/AddBingLi',
      subtitle: asText(patientName),
      ...headerParams,
      data: caseRecord
    },
    reload: true
  })
}
