import { byHospital, parameter } from '@/script/parameters'

const tab = (title: string, name: string, icon: string, page = name) => ({
  title,
  name,
  page: `./${page}`,
  icon,
  icon_on: icon
})

export type Tab = ReturnType<typeof tab>

/** The tabs of an inpatient's record. */
export const recordTabs = () => [
  tab('检验', 'JianYanList', 'icon-lab'),
  tab('检查', 'JianChaList', 'icon-exam'),
  tab('体征', 'ShengMingTz', 'icon-heartbeat'),
  tab('医嘱', 'YiZhuList_win', 'icon-order'),
  tab('病历', 'BingChengList', 'icon-record', parameter('住院病人病历tab') ? 'BingChengTabList' : undefined),
  ...byHospital(
    { '0003': [tab('治疗', 'ZhiLiao', 'icon-stethoscope'), tab('量表', 'LiangBiao', 'icon-scale')] },
    []
  )
]
