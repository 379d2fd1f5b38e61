import { hostWindow } from '@/kit/windows/hostWindow'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/GongYong/Base_win': hostWindow,
  'html/GongYong/Url_win': ({ url }) => ({ frame: 'Url_frm', url })
} satisfies Record<string, WindowDescription>
