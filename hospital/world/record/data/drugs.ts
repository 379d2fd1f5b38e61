import type { IllnessName } from '../../illness'

export type Drug = [name: string, dose: number, unit: string]

/** Drugs that are given together, how, and how often. */
export interface Medication {
  drugs: Drug[]
  route: string
  frequency: string
  /** After how many days the drugs are stopped. */
  days?: number
}

const saline: Drug = ['0.9%氯化钠注射液', 100, 'mL']
const glucose: Drug = ['5%葡萄糖注射液', 250, 'mL']

const drugByRoute =
  (route: string) =>
  (frequency: string, ...drug: Drug): Medication => ({ route, frequency, drugs: [drug] })
const oralDrug = drugByRoute('口服')
const subcutaneousDrug = drugByRoute('皮下注射')
const infusedDrugs = (frequency: string, days: number, ...drugs: Drug[]): Medication => ({
  route: '静脉滴注',
  frequency,
  days,
  drugs
})

export const medications = {
  阿司匹林: oralDrug('qd', '阿司匹林肠溶片', 100, 'mg'),
  替格瑞洛: oralDrug('bid', '替格瑞洛片', 90, 'mg'),
  氯吡格雷: oralDrug('qd', '硫酸氢氯吡格雷片', 75, 'mg'),
  他汀: oralDrug('qn', '阿托伐他汀钙片', 20, 'mg'),
  美托洛尔: oralDrug('qd', '琥珀酸美托洛尔缓释片', 23.75, 'mg'),
  氨氯地平: oralDrug('qd', '苯磺酸氨氯地平片', 5, 'mg'),
  沙库巴曲: oralDrug('bid', '沙库巴曲缬沙坦钠片', 50, 'mg'),
  螺内酯: oralDrug('qd', '螺内酯片', 20, 'mg'),
  利伐沙班: oralDrug('qd', '利伐沙班片', 15, 'mg'),
  非布司他: oralDrug('qd', '非布司他片', 40, 'mg'),
  多巴丝肼: oralDrug('tid', '多巴丝肼片', 0.125, 'g'),
  甲巯咪唑: oralDrug('bid', '甲巯咪唑片', 10, 'mg'),
  泼尼松: oralDrug('qd', '醋酸泼尼松片', 40, 'mg'),
  恩替卡韦: oralDrug('qn', '恩替卡韦分散片', 0.5, 'mg'),
  异烟肼: oralDrug('qd', '异烟肼片', 0.3, 'g'),
  利福平: oralDrug('qd', '利福平胶囊', 0.45, 'g'),
  止痛: oralDrug('q8h', '对乙酰氨基酚片', 0.5, 'g'),
  钙剂: oralDrug('qd', '碳酸钙D3片', 0.6, 'g'),
  坦索罗辛: oralDrug('qn', '盐酸坦索罗辛缓释胶囊', 0.2, 'mg'),
  甲钴胺: oralDrug('tid', '甲钴胺片', 0.5, 'mg'),
  护胃: oralDrug('tid', '瑞巴派特片', 0.1, 'g'),
  补液盐: oralDrug('tid', '口服补液盐Ⅲ', 5.125, 'g'),
  肝素: { ...subcutaneousDrug('q12h', '依诺肝素钠注射液', 0.4, 'mL'), days: 2 },
  胰岛素: subcutaneousDrug('qn', '甘精胰岛素注射液', 12, 'IU'),
  促红素: subcutaneousDrug('tiw', '人促红素注射液', 3000, 'IU'),
  呋塞米: { ...drugByRoute('静脉注射')('bid', '呋塞米注射液', 20, 'mg'), days: 5 },
  雾化: drugByRoute('雾化吸入')('bid', '吸入用布地奈德混悬液', 1, 'mg'),
  补钾: infusedDrugs('qd', 3, glucose, ['10%氯化钾注射液', 7.5, 'mL'], ['25%硫酸镁注射液', 5, 'mL']),
  头孢曲松: infusedDrugs('qd', 7, saline, ['注射用头孢曲松钠', 2, 'g']),
  左氧氟沙星: infusedDrugs('qd', 7, ['左氧氟沙星氯化钠注射液', 0.5, 'g']),
  阿奇霉素: infusedDrugs('qd', 3, glucose, ['注射用阿奇霉素', 0.125, 'g']),
  美罗培南: infusedDrugs('q8h', 10, saline, ['注射用美罗培南', 1, 'g']),
  抑酸: infusedDrugs('q12h', 4, saline, ['注射用奥美拉唑钠', 40, 'mg']),
  激素: infusedDrugs('qd', 5, saline, ['注射用甲泼尼龙琥珀酸钠', 40, 'mg']),
  甘露醇: infusedDrugs('q8h', 5, ['20%甘露醇注射液', 125, 'mL']),
  止吐: infusedDrugs('qd', 3, saline, ['盐酸昂丹司琼注射液', 8, 'mg']),
  硫酸镁: infusedDrugs('qd', 2, glucose, ['25%硫酸镁注射液', 30, 'mL']),
  补液: infusedDrugs('bid', 3, ['乳酸钠林格注射液', 500, 'mL'])
} satisfies Record<string, Medication>

export type MedicationName = keyof typeof medications

export const medicationsOfIllness: Partial<Record<IllnessName, MedicationName[]>> = {
  急性ST段抬高型心肌梗死: ['阿司匹林', '替格瑞洛', '他汀', '美托洛尔', '肝素', '补钾', '抑酸'],
  不稳定型心绞痛: ['阿司匹林', '氯吡格雷', '他汀', '美托洛尔', '肝素'],
  慢性心力衰竭急性加重: ['呋塞米', '螺内酯', '沙库巴曲'],
  心房颤动: ['利伐沙班', '美托洛尔'],
  三度房室传导阻滞: ['头孢曲松'],
  高血压病: ['氨氯地平'],
  高脂血症: ['他汀'],
  冠心病: ['他汀'],
  高尿酸血症: ['非布司他'],
  慢性阻塞性肺疾病急性加重: ['头孢曲松', '激素', '雾化'],
  社区获得性肺炎: ['头孢曲松', '雾化'],
  急性肺栓塞: ['肝素', '利伐沙班'],
  支气管哮喘急性发作: ['激素', '雾化'],
  急性胰腺炎: ['补液', '抑酸', '补钾'],
  肝硬化失代偿期: ['呋塞米', '螺内酯'],
  消化性溃疡伴出血: ['抑酸', '补液'],
  急性脑梗死: ['阿司匹林', '他汀'],
  短暂性脑缺血发作: ['阿司匹林', '氯吡格雷', '他汀'],
  帕金森病: ['多巴丝肼'],
  '2型糖尿病': ['胰岛素'],
  糖尿病酮症酸中毒: ['补液', '补钾', '胰岛素'],
  甲状腺功能亢进症: ['甲巯咪唑', '美托洛尔'],
  慢性肾脏病5期: ['促红素', '氨氯地平'],
  肾病综合征: ['泼尼松', '呋塞米', '钙剂'],
  急性髓系白血病: ['止吐', '补液'],
  免疫性血小板减少症: ['激素', '抑酸'],
  多发性骨髓瘤: ['止吐', '止痛'],
  慢性乙型病毒性肝炎: ['恩替卡韦'],
  肺结核: ['异烟肼', '利福平'],
  急性结石性胆囊炎: ['头孢曲松', '补液'],
  急性阑尾炎: ['头孢曲松', '补液'],
  结肠恶性肿瘤: ['补液', '补钾'],
  股骨颈骨折: ['止痛', '肝素'],
  骨质疏松症: ['钙剂'],
  腰椎间盘突出症: ['止痛', '甘露醇', '甲钴胺'],
  膝关节骨性关节炎: ['止痛'],
  胫骨平台骨折: ['止痛', '甘露醇', '肝素'],
  脑出血: ['甘露醇', '抑酸'],
  慢性硬膜下血肿: ['他汀', '补液'],
  脑膜瘤: ['甘露醇'],
  前列腺增生: ['坦索罗辛'],
  输尿管结石: ['坦索罗辛', '止痛'],
  肺恶性肿瘤: ['雾化'],
  自发性气胸: ['止痛'],
  食管恶性肿瘤: ['抑酸', '补液'],
  乳腺恶性肿瘤: ['止吐'],
  胃恶性肿瘤: ['止吐', '抑酸'],
  晚期肺腺癌: ['止吐', '止痛'],
  鼻咽恶性肿瘤: ['止吐', '补液'],
  脓毒性休克: ['美罗培南', '补液', '抑酸'],
  重症肺炎: ['美罗培南', '雾化', '抑酸'],
  异位妊娠: ['补液'],
  子痫前期: ['硫酸镁'],
  支气管肺炎: ['阿奇霉素', '雾化'],
  急性胃肠炎: ['补液盐'],
  川崎病: ['阿司匹林'],
  脑梗死恢复期: ['阿司匹林', '他汀'],
  骨折术后康复: ['钙剂'],
  周围性面神经麻痹: ['甲钴胺'],
  慢性萎缩性胃炎: ['护胃']
}
