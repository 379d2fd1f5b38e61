import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/MyCustom/QuanYuanDTMX_win': ({ name }) => ({ title: name, frame: 'QuanYuanDTMX_frm' })
} satisfies Record<string, WindowRow>
