import { hostWindow } from '@/kit/hostWindow'
import type { WindowRow } from '@/kit/pageWindow'

export default {
  'html/GongYong/Base_win': hostWindow,
  'html/GongYong/Url_win': ({ url }) => ({ frame: 'Url_frm', url })
} satisfies Record<string, WindowRow>
