import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Patient/InPatientYuanGan_win': ({ whose }) => ({
    title: '院感详情',
    subtitle: whose,
    frame: 'InPatientYuanGan_frm'
  })
} satisfies Record<string, WindowRow>
