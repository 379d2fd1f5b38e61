import { settings } from '@/script/settings'
import { callNumber } from '@/shell/media/apps'

export interface SamplePatient {
  name: string
  sex: string
  age: string
  requestedService: string
  detail: string
}

/** Invented patients: the pages only show what home visits could look like. */
export const waitingPatients: SamplePatient[] = [
  {
    name: '孙桂香',
    sex: '女',
    age: '82岁',
    requestedService: '更换导尿管',
    detail: '槐荫小区3幢 · 明天上午'
  },
  {
    name: '马德顺',
    sex: '男',
    age: '76岁',
    requestedService: '压力性损伤换药',
    detail: '溪口新村12号 · 明天下午'
  },
  {
    name: '许文丽',
    sex: '女',
    age: '58岁',
    requestedService: 'PICC导管维护',
    detail: '东门街45号 · 后天上午'
  }
]
export const acceptedPatients: SamplePatient[] = [
  { name: '高宝林', sex: '男', age: '79岁', requestedService: '更换鼻饲管', detail: '槐荫小区8幢 · 今天下午' }
]
export const homeServicePatients: SamplePatient[] = [
  { name: '韩玉梅', sex: '女', age: '67岁', requestedService: '图文咨询', detail: '¥20.00' },
  { name: '曹永康', sex: '男', age: '71岁', requestedService: '图文咨询', detail: '¥20.00' },
  { name: '邓小雨', sex: '女', age: '34岁', requestedService: '图文咨询', detail: '¥15.00' }
]

export const callHomeVisitPhone = () => callNumber(settings.homeVisitPhone)
