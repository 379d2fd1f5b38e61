import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Patient/InPatientYuanGan_win': { title: '院感详情', frame: 'InPatientYuanGan_frm' }
} satisfies Record<string, WindowRow>
