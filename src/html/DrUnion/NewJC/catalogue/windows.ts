import type { WindowRow } from '@/kit/windows/pageWindow'
import type { EventWith } from '@/shell/events'
import { examBooking } from '../parts/examBooking'

const templateItems =
  (frame: string, event: EventWith<{ inputString: string }>): WindowRow =>
  () => ({
    title: examBooking().JCTitle,
    frame,
    search: { placeholder: '请输入检查项目名称', event, field: 'inputString' }
  })

export default {
  'html/DrUnion/NewJC/JianChaKdContainer': { title: '检查开单', frame: 'JianChaKd' },
  'html/DrUnion/NewJC/JianChaBwContainer': () => ({
    title: examBooking().检查预约_检查类型名称,
    frame: 'JianChaBw'
  }),
  'html/DrUnion/NewJC/JianChaBwChildContainer': {
    title: '检查部位',
    frame: 'JianChaBwChild',
    right: { text: '确定', click: page => page.send('goAddDbwWin') }
  },
  'html/DrUnion/NewJC/JianChaFxContainer': () => ({
    title: examBooking().检查预约_检查项目名称,
    frame: 'JianChaFx'
  }),
  'html/DrUnion/NewJC/BwAddContainer': {
    title: '检查项目信息',
    frame: 'BwAdd',
    right: { text: '添加', click: page => page.send('goAddBwWin') }
  },
  'html/DrUnion/NewJC/LanXiJianChaKdContainer': { title: '检查开单', frame: 'LanXiJianChaKd' },
  'html/DrUnion/NewJC/LanXiJCBWContainer': templateItems('LanXiJCBW', 'listenJianChaXMMC'),
  'html/DrUnion/NewJC/LanXiJCFXContainer': templateItems('LanXiJCFX', 'listenJianChaXMFXMC')
} satisfies Record<string, WindowRow>
