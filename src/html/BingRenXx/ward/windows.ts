import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/BingRenXx/ZhuYuanBR_win': { title: '住院病人', frame: 'BingRenList', pageParam: {} }
} satisfies Record<string, WindowDescription>
