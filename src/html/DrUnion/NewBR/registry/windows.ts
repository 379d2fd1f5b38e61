import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/NewBR/AddPatientContainer': {
    title: '添加患者',
    frame: 'NewAddMyPatient',
    right: { image: 'icon-camera', click: page => page.send('chooseSFZ') }
  }
} satisfies Record<string, WindowRow>
