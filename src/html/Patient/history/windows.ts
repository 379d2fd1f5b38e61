import type { WindowRow } from '@/kit/pageWindow'

export default {
  'html/Patient/PatientHistoryList_win': { frame: 'PatientHistoryList_frm' }
} satisfies Record<string, WindowRow>
