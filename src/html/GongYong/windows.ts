import { hostWindow } from '@/kit/windows/hostWindow'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/GongYong/Base_win': hostWindow,
  'html/GongYong/Url_win': ({ url }) => ({ frame: 'Url_frm', url })
} satisfies Record<string, WindowRow>
