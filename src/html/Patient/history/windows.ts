import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Patient/PatientHistoryList_win': { frame: 'PatientHistoryList_frm' }
} satisfies Record<string, WindowDescription>
