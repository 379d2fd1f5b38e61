import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewZY/YuYueZyContainer': { title: '入院申请单', frame: 'NewYuYueZy' },
  'html/DrUnion/NewZY/InHospitalTransfer_win': {
    frame: 'InHospitalTransfer_frm',
    search: {
      placeholder: '请输入姓名、病案号、床号搜索',
      event: 'SearchInHospitalTransfer',
      field: 'keywords',
      onlyOnSubmit: true
    }
  },
  'html/DrUnion/NewZY/InHospitalTransferAdd_win': { title: '转诊申请单', frame: 'InHospitalTransferAdd_frm' }
} satisfies Record<string, WindowDescription>
