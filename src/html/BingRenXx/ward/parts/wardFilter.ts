import { careTags } from '@/kit/ward/tags'
import type { WardPatient } from '@/script/rows/ward'

export const filterTexts = ['手术', '一级', '二级', '三级', '特级', '全部']

export const passesFilter = (row: WardPatient, filterText: string) =>
  filterText === '全部' ||
  careTags(row).some(({ text, tagCode }) => (tagCode === 'shoushu' ? '手术' : text) === filterText)
