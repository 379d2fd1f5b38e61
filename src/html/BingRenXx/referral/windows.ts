import { useWhose } from '@/kit/record/whose'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/BingRenXx/ChooseSheQuContainer': () => ({
    title: '社区选择',
    subtitle: useWhose(),
    hasCross: true,
    frame: 'ChooseSheQu',
    search: { placeholder: '请输入社区名称', event: 'showSeacherSheQu' }
  })
} satisfies Record<string, WindowRow>
