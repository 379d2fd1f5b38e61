import type { OrdersSectionRecord } from './rows/ordering'
import type {
  Diagnosis,
  ObjectiveSection,
  PlanSection,
  PrescriptionRecord,
  SubjectiveSection
} from './rows/visit'

// The empty sections of a clinic visit.

export const entity_yiShengJZS: SubjectiveSection = {
  HospitalID: null,
  ID: null,
  GeRenXG: null,
  GuoMinShi: null,
  HuXi: null,
  HunYuShi: null,
  JiWangShi: null,
  JiaZuShi: null,
  JieZhenUID: null,
  MaiBo: null,
  ShouSuoYa: null,
  ShuZhangYa: null,
  TiWen: null,
  TiZhong: null,
  TuPianDZ: null,
  XinLv: null,
  YiShengJZSID: null,
  ZhiMaiYang: null,
  ZhuSu: null
}

export const entity_yiShengJZO: ObjectiveSection = {
  HospitalID: null,
  ID: null,
  JieZhenUID: null,
  TiZheng: null,
  XianBingShi: null,
  YiShengJZOID: null,
  ZhengXing: null
}

export const entity_yiShengJZAList: Diagnosis[] = [
  {
    HospitalID: null,
    ID: null,
    ICD10: null,
    JieZhenUID: null,
    ShunXuHao: null,
    YiShengJZAID: null,
    ZhenDuanID: null,
    ZhenDuanLX: null,
    ZhenDuanMC: null,
    ZhenDuanSM: null,
    ZhongXiYBZ: '0',
    ZuoFeiBZ: null
  }
]

export const entity_yiShengJZP: PlanSection = {
  HospitalID: null,
  ID: null,
  ChuLiYJ: null,
  JieZhenUID: null,
  YiShengJZPID: null
}

export const entity_yiShengJZMList: PrescriptionRecord[] = []

export const entity_yiShengJZE: OrdersSectionRecord = {
  JianYanDList: [],
  JianChaD: { JianChaList: [] },
  ZhiLiaoDList: []
}
