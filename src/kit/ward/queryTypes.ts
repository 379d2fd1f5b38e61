import { equals } from '@/script/serviceValue'
import { isParameterOn } from '@/script/parameters'
import { session } from '@/script/session'
import { storage } from '@/shell/storage'
import type { Department } from '../pickers/departments'
import { wardRules } from './rules'

/** `ChaXunLX`: whose patients a list shows. The id of a care group is a type of its own. */
export type QueryType = number | string

const queryTypeTitles: Record<string, string> = {
  1: '科室',
  2: '本组',
  3: '本人',
  4: '管床医生',
  5: '全部科室',
  10: '本科室',
  11: '全部病人'
}

/** '' if the user's hospital has no name for the type. */
export const titleOfQueryType = (queryType: QueryType): string =>
  queryTypeTitles[queryType] ?? (wardRules().hasCareGroups ? '诊疗组' : '')

/** Like `titleOfQueryType`, but with the name of the department or of the chosen care group. */
export function queryHeading(queryType: QueryType, { KeShiMC }: Department): string {
  if (equals(queryType, 1)) return KeShiMC
  return queryTypeTitles[queryType] ?? (wardRules().hasCareGroups ? (storage.get('ZhenLiaoXZMC') ?? '') : '')
}

/** The types that the user can choose beside a department and a care group, in their order on the screen. */
export function offeredQueryTypes(): number[] {
  const { hasCareGroups, extraQueryTypes = [] } = wardRules()
  const maySeeAllPatients = equals(session('ShiFouCKQB'), 1)
  return [
    3,
    ...(hasCareGroups ? [] : [2]),
    ...extraQueryTypes.filter(queryType => queryType !== 11 || maySeeAllPatients),
    ...(isParameterOn('住院病人按管床医生查看') ? [4] : [])
  ]
}
