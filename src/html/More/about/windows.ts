import type { WindowRow } from '@/kit/windows/pageWindow'
import { session } from '@/script/session'

const ownAboutPages: Record<string, string> = { '0103': 'About_frm0103', '2016': 'About_frm2016' }

export default {
  'html/More/About_win': () => ({
    title: '关于',
    frame: ownAboutPages[session('HospitalID')] ?? 'About_frm'
  })
} satisfies Record<string, WindowRow>
