import type { WindowRow } from '@/kit/windows/pageWindow'
import { examBooking } from '../parts/examBooking'

const form = (frame: string) => () => ({ title: examBooking().检查预约_检查设备名称, frame })

export default {
  'html/DrUnion/NewJC/JianChaSbYyContainer': form('NewJianChaSbYy'),
  'html/DrUnion/NewJC/JianChaSbYy2Container': form('NewJianChaSbYy2'),
  'html/DrUnion/NewJC/JianChaSbYyQrContainer': { title: '预约成功', frame: 'NewJianChaSbYyQr' }
} satisfies Record<string, WindowRow>
