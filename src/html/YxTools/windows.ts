import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YxTools/ToolsMain': {
    title: '医学工具',
    tabs: [
      { title: '工具库', frame: 'YxToolsContainer', pageParam: {} },
      { title: '我的收藏', frame: 'MyToolsMain', pageParam: {} }
    ]
  }
} satisfies Record<string, WindowDescription>
