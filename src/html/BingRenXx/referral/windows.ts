import { usePatientLabel } from '@/kit/record/patientLabel'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/BingRenXx/ChooseSheQuContainer': () => ({
    title: '社区选择',
    subtitle: usePatientLabel(),
    hasCross: true,
    frame: 'ChooseSheQu',
    search: { placeholder: '请输入社区名称', event: 'showSeacherSheQu' }
  })
} satisfies Record<string, WindowDescription>
