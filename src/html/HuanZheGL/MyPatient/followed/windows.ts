import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/HuanZheGL/MyPatient/NewMyPatientList_win': { title: '我的患者', frame: 'NewMyPatientFilter_frm' },
  'html/HuanZheGL/MyPatient/GuaHaoXQ_win': { title: '挂号详情', frame: 'GuaHaoXQ' }
} satisfies Record<string, WindowDescription>
