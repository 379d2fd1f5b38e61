import type { RowTag } from '@/kit/ward/tags'
import { is } from '@/script/loose'
import type { DischargedPatient } from '@/script/rows/patientLists'

export function diseaseTags(row: DischargedPatient): RowTag[] {
  const tags: (RowTag | false)[] = [
    is(row.DanBingZhong, '是') && { text: '单', colour: 'tagDivBlue' },
    is(row.TangNiaoBing, '是') && { text: '糖', colour: 'tagDivRed' },
    is(row.ZhongLiu, '有') && { text: '肿瘤', colour: 'tagDivPink' },
    is(row.BingLiZD, 1) && { text: '病理未', colour: 'tagDivOrange' }
  ]
  return tags.filter(tag => !!tag)
}
