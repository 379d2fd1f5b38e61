import { is } from '@/script/loose'
import { isOn } from '@/script/parameters'
import { session } from '@/script/session'
import { storage } from '@/shell/storage'
import type { Department } from '../pickers/departments'
import { wardRules } from './rules'

/** `ChaXunLX`: whose patients a list shows. The id of a care group is a type of its own. */
export type QueryType = number | string

const titles: Record<string, string> = {
  1: '科室',
  2: '本组',
  3: '本人',
  4: '管床医生',
  5: '全部科室',
  10: '本科室',
  11: '全部病人'
}

/** '' if the user's hospital has no name for the type. */
export const queryTitle = (type: QueryType): string =>
  titles[type] ?? (wardRules().hasCareGroups ? '诊疗组' : '')

/** Like `queryTitle`, but with the name of the department or of the chosen care group. */
export function queryName(type: QueryType, { KeShiMC }: Department): string {
  if (is(type, 1)) return KeShiMC
  return titles[type] ?? (wardRules().hasCareGroups ? (storage.get('ZhenLiaoXZMC') ?? '') : '')
}

/** The types that the user can choose beside a department and a care group, in their order on the screen. */
export function offeredTypes(): number[] {
  const { hasCareGroups, offers = [] } = wardRules()
  const seesAll = is(session('ShiFouCKQB'), 1)
  return [
    3,
    ...(hasCareGroups ? [] : [2]),
    ...offers.filter(type => type !== 11 || seesAll),
    ...(isOn('住院病人按管床医生查看') ? [4] : [])
  ]
}
