import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/MyCustom/QuanYuanDTMX_win': ({ name, date }) => ({
    title: name,
    subtitle: date,
    frame: 'QuanYuanDTMX_frm'
  })
} satisfies Record<string, WindowRow>
