import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Patient/PatientHistoryList_win': { frame: 'PatientHistoryList_frm' }
} satisfies Record<string, WindowRow>
