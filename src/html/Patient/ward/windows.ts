import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Patient/InPatientYuanGan_win': { title: '院感详情', frame: 'InPatientYuanGan_frm' }
} satisfies Record<string, WindowDescription>
