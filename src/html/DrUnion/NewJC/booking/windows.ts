import type { WindowDescription } from '@/kit/windows/defineWindow'
import { currentExamBooking } from '../parts/examBooking'

const defineFormWindow = (frame: string) => () => ({
  title: currentExamBooking().检查预约_检查设备名称,
  frame
})

export default {
  'html/DrUnion/NewJC/JianChaSbYyContainer': defineFormWindow('NewJianChaSbYy'),
  'html/DrUnion/NewJC/JianChaSbYy2Container': defineFormWindow('NewJianChaSbYy2'),
  'html/DrUnion/NewJC/JianChaSbYyQrContainer': { title: '预约成功', frame: 'NewJianChaSbYyQr' }
} satisfies Record<string, WindowDescription>
