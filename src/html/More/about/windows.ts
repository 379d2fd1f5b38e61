import type { WindowDescription } from '@/kit/windows/defineWindow'
import { session } from '@/script/session'

const aboutFrameByHospital: Record<string, string> = { '0103': 'About_frm0103', '2016': 'About_frm2016' }

export default {
  'html/More/About_win': () => ({
    title: '关于',
    frame: aboutFrameByHospital[session('HospitalID')] ?? 'About_frm'
  })
} satisfies Record<string, WindowDescription>
