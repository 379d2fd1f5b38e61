import type { RowTag } from '@/kit/ward/tags'
import { equals } from '@/script/serviceValue'
import type { DischargedPatient } from '@/script/rows/patientLists'

export function diseaseTags(row: DischargedPatient): RowTag[] {
  const tags: (RowTag | false)[] = [
    equals(row.DanBingZhong, '是') && { text: '单', colour: 'tagDivBlue' },
    equals(row.TangNiaoBing, '是') && { text: '糖', colour: 'tagDivRed' },
    equals(row.ZhongLiu, '有') && { text: '肿瘤', colour: 'tagDivPink' },
    equals(row.BingLiZD, 1) && { text: '病理未', colour: 'tagDivOrange' }
  ]
  return tags.filter(tag => !!tag)
}
