import type { Loose } from '../loose'

/** Figures by the names of their fields. Money is in 万元; names that end in ZZL are growths in percent. */
export type Figures = Record<string, Loose>

type Paid = `${'MZRenCi' | `${'MZ' | 'ZY'}${'ZongShouR' | 'YouXiaoSR' | 'YaoPinSR'}`}${'YB' | 'ZF'}`

/** MZ: outpatients, ZY: inpatients. YB: paid by the insurance, ZF: by the patient. */
export type DirectorDailySummary = Partial<
  Record<Paid | 'MZCaoYaoSR' | 'ZYCaoYaoSR' | 'ZYEDingCW' | 'ZYShiYongCW', Loose>
>

export type DepartmentDailySummary = Partial<
  Record<
    'KeShiMC' | `${'MZ' | 'ZY'}${'ZongShouR' | 'YaoZhanB' | 'YouXiaoSRB'}` | 'MZJieZhenRC' | 'ZYShiYongQD',
    Loose
  >
>

/** A period and the same one a year before. Each action adds figures of the report day. */
export interface ReportTrendAnswer {
  Total: Loose
  LastYearTotal: Loose
  XData: Loose[] | null
  YearData: Loose[] | null
  LastYearData: Loose[] | null
  [figure: string]: Loose | Loose[]
}

export interface Bed {
  ChuangWeiHao: Loose
  /** 0: free, 1: in use. */
  ShiYongZT: Loose
}

export interface DynamicsCategory {
  DongTaiID: Loose
  DongTaiMC: string
  DongTaiRS: Loose
}

export interface DepartmentOverview {
  ShuJuList?: { XiangMuMC: Loose; XiangMuZhi: Loose }[] | null
  /** A name with "比例" has a fraction, any other an amount in 元. */
  FeiYongHZList?: { XiangMuMC: Loose; FeiYongJE: Loose }[] | null
}

export interface WorkloadQuery {
  KaiShiRQ: string
  JieShuRQ: string
  /** '' for all kinds of exams. */
  JianChaLX: string
  /** One row for each "1" doctor, "2" exam, "3" device. */
  LeiXing: string
}

export interface BiContentItem {
  Data?: { GongNengMC: string; Url: string }
}
