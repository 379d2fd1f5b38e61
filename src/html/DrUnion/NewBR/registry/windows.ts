import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewBR/AddPatientContainer': {
    title: '添加患者',
    frame: 'NewAddMyPatient',
    right: { image: 'icon-camera', click: page => page.send('chooseSFZ') }
  }
} satisfies Record<string, WindowDescription>
