import type { ServiceValue } from '../serviceValue'

/** Figures by the names of their fields. Money is in 万元; names that end in ZZL are growths in percent. */
export type ReportFigures = Record<string, ServiceValue>

type PaidFigureName = `${'MZRenCi' | `${'MZ' | 'ZY'}${'ZongShouR' | 'YouXiaoSR' | 'YaoPinSR'}`}${'YB' | 'ZF'}`

/** MZ: outpatients, ZY: inpatients. YB: paid by the insurance, ZF: by the patient. */
export type DirectorDailySummary = Partial<
  Record<PaidFigureName | 'MZCaoYaoSR' | 'ZYCaoYaoSR' | 'ZYEDingCW' | 'ZYShiYongCW', ServiceValue>
>

export type DepartmentDailySummary = Partial<
  Record<
    'KeShiMC' | `${'MZ' | 'ZY'}${'ZongShouR' | 'YaoZhanB' | 'YouXiaoSRB'}` | 'MZJieZhenRC' | 'ZYShiYongQD',
    ServiceValue
  >
>

/** A period and the same one a year before. Each action adds figures of the report day. */
export interface ReportTrendAnswer {
  Total: ServiceValue
  LastYearTotal: ServiceValue
  XData: ServiceValue[] | null
  YearData: ServiceValue[] | null
  LastYearData: ServiceValue[] | null
  [figure: string]: ServiceValue | ServiceValue[]
}

export interface Bed {
  ChuangWeiHao: ServiceValue
  /** 0: free, 1: in use. */
  ShiYongZT: ServiceValue
}

export interface DynamicsCategory {
  DongTaiID: ServiceValue
  DongTaiMC: string
  DongTaiRS: ServiceValue
}

/** One of the people whom a `DynamicsCategory` counts. The fields depend on the category. */
export type DynamicsPersonRow = Record<string, ServiceValue>

export interface DepartmentOverview {
  ShuJuList?: { XiangMuMC: ServiceValue; XiangMuZhi: ServiceValue }[] | null
  /** A name with "比例" has a fraction, any other an amount in 元. */
  FeiYongHZList?: { XiangMuMC: ServiceValue; FeiYongJE: ServiceValue }[] | null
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
