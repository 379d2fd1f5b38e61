import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/QuanYuanDTMX_win': ({ name, date }) => ({
    title: name,
    subtitle: date,
    frame: 'QuanYuanDTMX_frm'
  })
} satisfies Record<string, WindowDescription>
