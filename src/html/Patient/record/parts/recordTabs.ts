import type { ServiceValue } from '@/script/serviceValue'
import { valueByHospital, hospitalParameter } from '@/script/parameters'
import { isOtherHospital } from '@/script/session'

const createTab = (title: string, name: string, icon: string, page = name) => ({
  title,
  name,
  page: `./${page}`,
  icon
})

export type Tab = ReturnType<typeof createTab>

const ownHospitalTabs = [
  createTab('治疗', 'ZhiLiao', 'icon-stethoscope'),
  createTab('量表', 'LiangBiao', 'icon-scale')
]

/** The tabs of a record. Treatments, scales and nursing sheets only show for the user's own hospital. */
export const createRecordTabs = (hospitalId?: ServiceValue) => [
  createTab('检验', 'JianYanList', 'icon-lab'),
  createTab('检查', 'JianChaList', 'icon-exam'),
  createTab('体征', 'ShengMingTz', 'icon-heartbeat'),
  createTab('医嘱', 'YiZhuList_win', 'icon-order'),
  createTab(
    '病历',
    'BingChengList',
    'icon-record',
    !isOtherHospital(hospitalId) && hospitalParameter('住院病人病历tab') ? 'BingChengTabList' : undefined
  ),
  ...(isOtherHospital(hospitalId) ? [] : valueByHospital({ '0003': ownHospitalTabs }, []))
]
