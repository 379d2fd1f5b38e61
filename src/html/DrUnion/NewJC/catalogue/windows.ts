import type { WindowDescription } from '@/kit/windows/defineWindow'
import type { EventNameWith } from '@/shell/events'
import { currentExamBooking } from '../parts/examBooking'

const defineTemplateWindow =
  (frame: string, searchEvent: EventNameWith<{ inputString: string }>): WindowDescription =>
  () => ({
    title: currentExamBooking().JCTitle,
    frame,
    search: { placeholder: '请输入检查项目名称', event: searchEvent, field: 'inputString' }
  })

export default {
  'html/DrUnion/NewJC/JianChaKdContainer': { title: '检查开单', frame: 'JianChaKd' },
  'html/DrUnion/NewJC/JianChaBwContainer': () => ({
    title: currentExamBooking().检查预约_检查类型名称,
    frame: 'JianChaBw'
  }),
  'html/DrUnion/NewJC/JianChaBwChildContainer': {
    title: '检查部位',
    frame: 'JianChaBwChild',
    right: { text: '确定', click: page => page.send('goAddDbwWin') }
  },
  'html/DrUnion/NewJC/JianChaFxContainer': () => ({
    title: currentExamBooking().检查预约_检查项目名称,
    frame: 'JianChaFx'
  }),
  'html/DrUnion/NewJC/BwAddContainer': {
    title: '检查项目信息',
    frame: 'BwAdd',
    right: { text: '添加', click: page => page.send('goAddBwWin') }
  },
  'html/DrUnion/NewJC/LanXiJianChaKdContainer': { title: '检查开单', frame: 'LanXiJianChaKd' },
  'html/DrUnion/NewJC/LanXiJCBWContainer': defineTemplateWindow('LanXiJCBW', 'listenJianChaXMMC'),
  'html/DrUnion/NewJC/LanXiJCFXContainer': defineTemplateWindow('LanXiJCFX', 'listenJianChaXMFXMC')
} satisfies Record<string, WindowDescription>
