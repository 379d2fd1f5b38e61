import type { ServiceValue } from '../serviceValue'
import type { ListedPatient } from './patientLists'

/** What the summary of a patient's record shows of the stay. */
export interface StaySummary {
  XingBie: string
  NianLing: string
  ZhuYuanHao: string
  ZhuYuanTS: string | number
  RuYuanZD: string
  ZhuZhiYS: string
  FeiYongLB: string
  /** Operation. */
  Shoushu: string
  LianXiDH: string
  ZongFeiYong: string | number
  YiBaoXX: string
  BaoXiao: string | number
  JianKangShi: string
}

/** One of a person's stays. */
export interface StayRecord extends ListedPatient {
  /** "yyyy/MM/dd ..."; empty while in hospital. */
  ChuYuanRQ?: string | null
  ZhuYuanTS?: ServiceValue
  ZhuZhiYS?: string | null
}
