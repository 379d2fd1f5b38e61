export const examKinds = [
  { code: '', name: '全部' },
  { code: 'US', name: 'B超' },
  { code: 'CT', name: 'CT' },
  { code: 'MRI', name: 'MRI' },
  { code: 'ECG', name: '心电图' }
]

export const groupings = [
  { code: '1', name: '检查医生' },
  { code: '2', name: '检查项目' },
  { code: '3', name: '设备名称' }
]
