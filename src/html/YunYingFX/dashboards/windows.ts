import type { WindowRow } from '@/kit/windows/pageWindow'
import { parameter } from '@/script/parameters'

export default {
  'html/YunYingFX/YuanZhangCX_win': () => {
    const url = parameter('院长查询')
    return { frame: url && 'YuanZhangCX_win', url, isOutside: true }
  }
} satisfies Record<string, WindowRow>
