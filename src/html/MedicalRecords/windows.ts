import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MedicalRecords/MedicalRecordsContainer': {
    title: '典型病例',
    tabs: [
      { title: '最新病例', frame: 'MedicalRecords_1', url: 'MedicalRecordsNewest', pageParam: { type: '0' } },
      { title: '病例库', frame: 'MedicalRecords_2', url: 'MedicalRecordsList', pageParam: { type: '1' } },
      { title: '我的收藏', frame: 'MedicalRecords_3', url: 'MedicalRecordsSc', pageParam: { type: '2' } }
    ]
  },
  'html/MedicalRecords/MedicalRecordsKsBlContainer': ({ KeShiID, 科室名称, word }) => ({
    title: 科室名称,
    frame: 'MedicalRecordsKsBlList',
    pageParam: { KeShiID, word }
  }),
  'html/MedicalRecords/MedicalRecordsAboutContainer': ({ 疾病ID, 疾病名称 }) => ({
    title: 疾病名称,
    frame: 'MedicalRecordsAbout',
    pageParam: { 疾病ID }
  })
} satisfies Record<string, WindowDescription>
