import { careTags } from '@/kit/ward/tags'
import type { WardPatient } from '@/script/rows/ward'

export const filters = ['手术', '一级', '二级', '三级', '特级', '全部']

export const passes = (row: WardPatient, filter: string) =>
  filter === '全部' || careTags(row).some(({ text, mark }) => (mark ? '手术' : text) === filter)
