import { usePatientLabel } from '@/kit/record/patientLabel'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Patient/JianChaYX_win': ({ url }) => ({
    title: '检查影像',
    subtitle: usePatientLabel(),
    frame: 'JianChaYX_frm',
    url,
    isOutside: true,
    pageParam: {}
  })
} satisfies Record<string, WindowDescription>
