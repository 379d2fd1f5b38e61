import type { WindowDescription } from '@/kit/windows/defineWindow'
import { hospitalParameter } from '@/script/parameters'
import { periodButton, getDirectorReportDay, usePeriodLabel } from './parts/periods'
import { inpatientTabs, outpatientTabs } from './parts/tabs'

const defineDepartmentsWindow = (title: string, frame: string) => () => ({
  title,
  subtitle: usePeriodLabel(getDirectorReportDay, 1),
  right: periodButton,
  frame
})

export default {
  'html/MyCustom/ReportYZMZContainer': () => ({
    title: '门诊',
    tabs: outpatientTabs(hospitalParameter('院长日报门诊tab'))
  }),
  'html/MyCustom/ReportYZMZKSRCXQContainer': defineDepartmentsWindow('科室人次详情', 'ReportYZMZKSRCXQ'),
  'html/MyCustom/ReportYZMZKSSRXQContainer': defineDepartmentsWindow('科室收入详情', 'ReportYZMZKSSRXQ'),
  'html/MyCustom/ReportYZMZKSYZBXQContainer': defineDepartmentsWindow('科室药占比详情', 'ReportYZMZKSYZBXQ'),

  'html/MyCustom/ReportYZZYContainer': () => ({
    title: '住院',
    tabs: inpatientTabs(hospitalParameter('院长日报住院tab'))
  }),
  'html/MyCustom/ReportYZZYKSCRYXQContainer': defineDepartmentsWindow('科室出入院详情', 'ReportYZZYKSCRYXQ'),
  'html/MyCustom/ReportYZZYKSSRXQContainer': defineDepartmentsWindow('科室收入详情', 'ReportYZZYKSSRXQ'),
  'html/MyCustom/ReportYZZYKSSSXQContainer': defineDepartmentsWindow('床位,手术详情', 'ReportYZZYKSSSXQ'),
  'html/MyCustom/ReportYZZYKSYZBXQContainer': defineDepartmentsWindow('科室药占比详情', 'ReportYZZYKSYZBXQ')
} satisfies Record<string, WindowDescription>
