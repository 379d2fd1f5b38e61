import type { WindowRow } from '@/kit/windows/pageWindow'
import { parameter } from '@/script/parameters'
import { periodButton, reportDay, usePeriodLabel } from './parts/periods'
import { inpatientTabs, outpatientTabs } from './parts/tabs'

const departments = (title: string, frame: string) => () => ({
  title,
  subtitle: usePeriodLabel(reportDay, 1),
  right: periodButton,
  frame
})

export default {
  'html/MyCustom/ReportYZMZContainer': () => ({
    title: '门诊',
    tabs: outpatientTabs(parameter('院长日报门诊tab'))
  }),
  'html/MyCustom/ReportYZMZKSRCXQContainer': departments('科室人次详情', 'ReportYZMZKSRCXQ'),
  'html/MyCustom/ReportYZMZKSSRXQContainer': departments('科室收入详情', 'ReportYZMZKSSRXQ'),
  'html/MyCustom/ReportYZMZKSYZBXQContainer': departments('科室药占比详情', 'ReportYZMZKSYZBXQ'),

  'html/MyCustom/ReportYZZYContainer': () => ({
    title: '住院',
    tabs: inpatientTabs(parameter('院长日报住院tab'))
  }),
  'html/MyCustom/ReportYZZYKSCRYXQContainer': departments('科室出入院详情', 'ReportYZZYKSCRYXQ'),
  'html/MyCustom/ReportYZZYKSSRXQContainer': departments('科室收入详情', 'ReportYZZYKSSRXQ'),
  'html/MyCustom/ReportYZZYKSSSXQContainer': departments('床位,手术详情', 'ReportYZZYKSSSXQ'),
  'html/MyCustom/ReportYZZYKSYZBXQContainer': departments('科室药占比详情', 'ReportYZZYKSYZBXQ')
} satisfies Record<string, WindowRow>
