import { useWhose } from '@/kit/record/whose'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Patient/JianChaYX_win': ({ url }) => ({
    title: '检查影像',
    subtitle: useWhose(),
    frame: 'JianChaYX_frm',
    url,
    isOutside: true,
    pageParam: {}
  })
} satisfies Record<string, WindowRow>
