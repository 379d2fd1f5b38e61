import type { IllnessName } from '../../illness'

export interface VitalSigns {
  temperature: number
  pulse: number
  breathing: number
  systolic: number
  diastolic: number
  glucose: number
}

export const healthySigns: VitalSigns = {
  temperature: 36.6,
  pulse: 74,
  breathing: 18,
  systolic: 122,
  diastolic: 76,
  glucose: 7
}

/** Values on admission. Within some days of treatment, they approach `healthySigns`. */
export const signsOfIllness: Partial<Record<IllnessName, Partial<VitalSigns>>> = {
  急性ST段抬高型心肌梗死: { temperature: 37.6, pulse: 98, breathing: 22 },
  慢性心力衰竭急性加重: { pulse: 108, breathing: 28 },
  心房颤动: { pulse: 126 },
  三度房室传导阻滞: { pulse: 36 },
  高血压病: { systolic: 176, diastolic: 102 },
  慢性阻塞性肺疾病急性加重: { temperature: 38, pulse: 104, breathing: 28 },
  社区获得性肺炎: { temperature: 39.1, pulse: 106, breathing: 24 },
  急性肺栓塞: { pulse: 116, breathing: 28 },
  支气管哮喘急性发作: { pulse: 110, breathing: 30 },
  急性胰腺炎: { temperature: 38.2, pulse: 104 },
  消化性溃疡伴出血: { pulse: 112, systolic: 94, diastolic: 58 },
  '2型糖尿病': { glucose: 14 },
  糖尿病酮症酸中毒: { pulse: 114, breathing: 28, glucose: 26 },
  甲状腺功能亢进症: { pulse: 112 },
  慢性肾脏病5期: { systolic: 168, diastolic: 96 },
  急性髓系白血病: { temperature: 38.6, pulse: 102 },
  肺结核: { temperature: 37.9 },
  急性结石性胆囊炎: { temperature: 38.4, pulse: 96 },
  急性阑尾炎: { temperature: 38.3, pulse: 98 },
  脑出血: { systolic: 192, diastolic: 108 },
  脓毒性休克: { temperature: 39.4, pulse: 128, breathing: 28, systolic: 82, diastolic: 48 },
  重症肺炎: { temperature: 39.5, pulse: 122, breathing: 32 },
  异位妊娠: { pulse: 110, systolic: 92, diastolic: 56 },
  子痫前期: { systolic: 168, diastolic: 108 },
  支气管肺炎: { temperature: 39, pulse: 130, breathing: 38 },
  急性胃肠炎: { temperature: 38.2, pulse: 124 },
  川崎病: { temperature: 39.8, pulse: 140 }
}
