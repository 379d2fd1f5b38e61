import type { WindowDescription } from '@/kit/windows/defineWindow'
import { hospitalParameter } from '@/script/parameters'

export default {
  'html/YunYingFX/YuanZhangCX_win': () => {
    const url = hospitalParameter('院长查询')
    return { frame: url && 'YuanZhangCX_win', url, isOutside: true }
  }
} satisfies Record<string, WindowDescription>
