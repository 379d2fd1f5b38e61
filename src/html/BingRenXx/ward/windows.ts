import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/BingRenXx/ZhuYuanBR_win': { title: '住院病人', frame: 'BingRenList', pageParam: {} }
} satisfies Record<string, WindowRow>
