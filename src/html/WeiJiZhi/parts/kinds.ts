import { campusOf } from '@/kit/pickers/campus'
import type { Loose } from '@/script/loose'
import { session } from '@/script/session'

/** What differs between the lists of critical lab values and those of critical exams. */
export const kinds = {
  检验: {
    action: 'GetJianYanWJZLSList',
    id: 'JiLuXH',
    pageSize: 30,
    page: 'WeiJiZhiJYList_win',
    group: 'WeiJiZhiJYList_Group',
    frame: 'WeiJiZhiJYList_frm',
    campusKey: 'weiJiZhiJYyq',
    remember: { KeShiID: 'weiJiZhiJYKeShiID', KeShiMC: 'weiJiZhiJYKeShiMC' },
    countEvent: 'SetJianYanWJZNum',
    refreshEvent: 'refreshJianYanWJZLSList'
  },
  检查: {
    action: 'GetJianChaWJZLSList',
    id: 'JianChaID',
    pageSize: undefined,
    page: 'WeiJiZhiJCList_win',
    group: 'WeiJiZhiJCList_Group',
    frame: 'WeiJiZhiJCList_frm',
    campusKey: 'weiJiZhiJCyq',
    remember: { KeShiID: 'weiJiZhiJCKeShiID', KeShiMC: 'weiJiZhiJCKeShiMC' },
    countEvent: 'SetJianChaWJZNum',
    refreshEvent: 'refreshJianChaWJZLSList'
  }
} as const
export type Kind = keyof typeof kinds

/** The kinds that a hospital's setting offers, in their order. */
export function offeredKinds(setting: string): Kind[] {
  if (!setting || setting.includes(',')) return ['检验', '检查']
  return [setting === '检验' ? '检验' : '检查']
}

export interface ListParams {
  /** "1" today, "2" history, '' one department. */
  LeiXing: '1' | '2' | ''
  KeShiID?: Loose
  KeShiMC?: string
  /** The names of all the user's departments. */
  keShiList: string[]
}

/** The request parameters of a list. Only lab values come in pages. */
export function requestParams(kind: Kind, list: ListParams, PageIndex: number) {
  const { LeiXing, KeShiID = '', KeShiMC = '', keShiList: KeShiIDList } = list
  return {
    LeiXing,
    ZhiGongGH: session('ZhiGongID'),
    KeShiID,
    ...(kind === '检验' ? { PageIndex } : { KeShiMC, KeShiIDList }),
    YuanQuMC: campusOf(kinds[kind].campusKey)
  }
}
