import { storedCampusNumber } from '@/kit/pickers/campus'
import type { ServiceValue } from '@/script/serviceValue'
import { session } from '@/script/session'

/** What differs between the lists of critical lab values and those of critical exams. */
export const listConfigByKind = {
  检验: {
    action: 'GetJianYanWJZLSList',
    idField: 'JiLuXH',
    itemFields: ['JianYanXMMC', 'JianYanZBMC'],
    pageSize: 30,
    tabsPage: 'WeiJiZhiJYList_win',
    groupName: 'WeiJiZhiJYList_Group',
    listPage: 'WeiJiZhiJYList_frm',
    campusKey: 'weiJiZhiJYyq',
    storageKeys: { KeShiID: 'weiJiZhiJYKeShiID', KeShiMC: 'weiJiZhiJYKeShiMC' },
    countEvent: 'SetJianYanWJZNum',
    refreshEvent: 'refreshJianYanWJZLSList'
  },
  检查: {
    action: 'GetJianChaWJZLSList',
    idField: 'JianChaID',
    itemFields: ['JianChaXM'],
    pageSize: undefined,
    tabsPage: 'WeiJiZhiJCList_win',
    groupName: 'WeiJiZhiJCList_Group',
    listPage: 'WeiJiZhiJCList_frm',
    campusKey: 'weiJiZhiJCyq',
    storageKeys: { KeShiID: 'weiJiZhiJCKeShiID', KeShiMC: 'weiJiZhiJCKeShiMC' },
    countEvent: 'SetJianChaWJZNum',
    refreshEvent: 'refreshJianChaWJZLSList'
  }
} as const
export type ValueKind = keyof typeof listConfigByKind

/** The kinds that a hospital's setting offers, in their order. */
export function parseOfferedKinds(setting: string): ValueKind[] {
  if (!setting || setting.includes(',')) return ['检验', '检查']
  return [setting === '检验' ? '检验' : '检查']
}

export interface ListParams {
  /** "1" today, "2" history, '' one department. */
  LeiXing: '1' | '2' | ''
  KeShiID?: ServiceValue
  KeShiMC?: string
  /** The names of all the user's departments. */
  keShiList: string[]
}

/** The request parameters of a list. Only lab values come in pages. */
export function toRequestParams(valueKind: ValueKind, listParams: ListParams, PageIndex: number) {
  const { LeiXing, KeShiID = '', KeShiMC = '', keShiList: departmentNames } = listParams
  return {
    LeiXing,
    ZhiGongGH: session('ZhiGongID'),
    KeShiID,
    ...(valueKind === '检验' ? { PageIndex } : { KeShiMC, KeShiIDList: departmentNames }),
    YuanQuMC: storedCampusNumber(listConfigByKind[valueKind].campusKey)
  }
}
