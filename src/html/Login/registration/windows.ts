import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Login/Register_win': { title: '注册', frame: 'Register_frm' }
} satisfies Record<string, WindowRow>
