import type { Loose } from '@/script/loose'
import { byHospital, parameter } from '@/script/parameters'
import { isOtherHospital } from '@/script/session'

const tab = (title: string, name: string, icon: string, page = name) => ({
  title,
  name,
  page: `./${page}`,
  icon
})

export type Tab = ReturnType<typeof tab>

const ownTabs = [tab('治疗', 'ZhiLiao', 'icon-stethoscope'), tab('量表', 'LiangBiao', 'icon-scale')]

/** The tabs of a record. Treatments, scales and nursing sheets only show for the user's own hospital. */
export const recordTabs = (hid?: Loose) => [
  tab('检验', 'JianYanList', 'icon-lab'),
  tab('检查', 'JianChaList', 'icon-exam'),
  tab('体征', 'ShengMingTz', 'icon-heartbeat'),
  tab('医嘱', 'YiZhuList_win', 'icon-order'),
  tab(
    '病历',
    'BingChengList',
    'icon-record',
    !isOtherHospital(hid) && parameter('住院病人病历tab') ? 'BingChengTabList' : undefined
  ),
  ...(isOtherHospital(hid) ? [] : byHospital({ '0003': ownTabs }, []))
]
