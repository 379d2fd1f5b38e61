import { settings } from '@/script/settings'
import { callNumber } from '@/shell/media/apps'

export interface SamplePatient {
  name: string
  sex: string
  age: string
  /** The requested service. */
  wish: string
  detail: string
}

/** Invented patients: the pages only show what home visits could look like. */
export const waitingVisits: SamplePatient[] = [
  { name: '孙桂香', sex: '女', age: '82岁', wish: '更换导尿管', detail: '槐荫小区3幢 · 明天上午' },
  { name: '马德顺', sex: '男', age: '76岁', wish: '压力性损伤换药', detail: '溪口新村12号 · 明天下午' },
  { name: '许文丽', sex: '女', age: '58岁', wish: 'PICC导管维护', detail: '东门街45号 · 后天上午' }
]
export const acceptedVisits: SamplePatient[] = [
  { name: '高宝林', sex: '男', age: '79岁', wish: '更换鼻饲管', detail: '槐荫小区8幢 · 今天下午' }
]
export const familyPatients: SamplePatient[] = [
  { name: '韩玉梅', sex: '女', age: '67岁', wish: '图文咨询', detail: '¥20.00' },
  { name: '曹永康', sex: '男', age: '71岁', wish: '图文咨询', detail: '¥20.00' },
  { name: '邓小雨', sex: '女', age: '34岁', wish: '图文咨询', detail: '¥15.00' }
]

export const callPatient = () => callNumber(settings.homeVisitPhone)
