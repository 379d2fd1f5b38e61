import type { Calculator, Quantity } from '../calculator'

const FiO2: Quantity = ['吸入氧气分率', '%']
const PAO2: Quantity = ['肺泡氧气压力', 'mmHg']
const PaO2: Quantity = ['动脉氧气压力', 'mmHg']
const haemoglobin: Quantity = ['血红蛋白含量', 'g/dl']
const CaO2: Quantity = ['动脉氧气含量', 'ml/dl']
const CvO2: Quantity = ['混合静脉氧气含量', 'ml/dl']
const cardiacIndex: Quantity = ['心搏指数', 'L/min*(m2)']
const ERV: Quantity = ['补呼气量', 'L']
const RV: Quantity = ['余气量', 'L']
const VC: Quantity = ['肺活量', 'L']
const CV: Quantity = ['闭合气量', 'L']
const TLC: Quantity = ['肺总量', 'L']

const divideValues = ([a, b]: number[]) => a / b
const sumValues = (values: number[]) => values.reduce((a, b) => a + b)
const oxygenContentOf = ([Hb, saturation, oxygenPressure]: number[]) =>
  Hb * (saturation / 100) * 1.34 + oxygenPressure * 0.0031
/** A hint, because laboratories report haemoglobin in g/L. */
const haemoglobinUnitNote = '血红蛋白按g/dl填写：150 g/L即15 g/dl。'

// prettier-ignore
export const breathingCalculators: Calculator[] = [
  {
    code: 'XRYQYL', title: '吸入氧气压力', inputs: [FiO2], result: ['吸入氧气压力为', 'mmHg'],
    formula: ([oxygenPercent]) => (oxygenPercent / 100) * (760 - 47),
    reference: ['PIO2 = 吸入氧气分率(%) ÷ 100 × (大气压 − 水蒸气压)', '大气压取760 mmHg，水蒸气压取47 mmHg。']
  },
  {
    code: 'FPYQYL', title: '肺泡氧气压力', inputs: [['吸入氧气压力', 'mmHg']], result: ['肺泡氧气压力为', 'mmHg'],
    formula: ([inspiredPO2]) => inspiredPO2 - 40 / 0.85,
    reference: ['PAO2 = 吸入氧气压力 − 动脉二氧化碳压力 ÷ 呼吸商', '呼吸商固定取0.85，动脉二氧化碳压力固定取40 mmHg。', '二氧化碳潴留的患者不适用：结果会偏高。'],
    resetsResult: true
  },
  {
    code: 'YHZS', title: '氧合指数', inputs: [FiO2, ['平均气道压力', 'cmH2O'], PaO2], result: ['氧合指数为'],
    formula: ([oxygenPercent, airwayPressure, arterialPO2]) => ((oxygenPercent / 100) * airwayPressure * 100) / arterialPO2,
    reference: ['OI = 吸入氧气分率(%) × 平均气道压力 ÷ 动脉氧气压力', '数值越大氧合越差；不是PaO2/FiO2。']
  },
  {
    code: 'FPMY', title: '肺泡-脉氧压力差', inputs: [PAO2, PaO2], result: ['肺泡-动脉痒压差为', 'mmHg'],
    formula: ([alveolarPO2, arterialPO2]) => alveolarPO2 - arterialPO2,
    reference: ['P(A-a)O2 = 肺泡氧气压力 − 动脉氧气压力']
  },
  {
    code: 'DMFPYQFL', title: '动脉-肺泡氧气分率', inputs: [PaO2, PAO2], result: ['动脉-肺泡氧气分率为'],
    formula: divideValues,
    reference: ['PaO2/PAO2 = 动脉氧气压力 ÷ 肺泡氧气压力']
  },
  {
    code: 'HXZS', title: '呼吸指数（RI）', inputs: [PAO2, PaO2], result: ['呼吸指数为'],
    formula: ([alveolarPO2, arterialPO2]) => (alveolarPO2 - arterialPO2) / arterialPO2,
    reference: ['RI = (肺泡氧气压力 − 动脉氧气压力) ÷ 动脉氧气压力']
  },
  {
    code: 'DMYQHL', title: '动脉氧气含量(CaO2)', inputs: [haemoglobin, ['动脉血氧饱和度', '%'], PaO2],
    result: ['动脉氧气含量为', 'ml/dl'],
    formula: oxygenContentOf,
    reference: ['CaO2 = 血红蛋白含量 × 动脉血氧饱和度 × 1.34 + 动脉氧气压力 × 0.0031', haemoglobinUnitNote]
  },
  {
    code: 'HHJMYQHL', title: '混合静脉氧气含量(CvO2)',
    inputs: [haemoglobin, ['静脉血氧饱和度', '%'], ['静脉氧气压力', 'mmHg']], result: ['混合静脉氧气含量为', 'ml/dl'],
    formula: oxygenContentOf,
    reference: ['CvO2 = 血红蛋白含量 × 静脉血氧饱和度 × 1.34 + 静脉氧气压力 × 0.0031', haemoglobinUnitNote]
  },
  {
    code: 'FWXGYQHL', title: '肺微血管氧气含量(CcO2)', inputs: [haemoglobin, PAO2], result: ['肺微血管氧气含量为', 'ml/dl'],
    formula: ([Hb, alveolarPO2]) => oxygenContentOf([Hb, 100, alveolarPO2]),
    reference: ['CcO2 = 血红蛋白含量 × 1.34 + 肺泡氧气压力 × 0.0031', haemoglobinUnitNote]
  },
  {
    code: 'FNFL', title: '肺内分流(Qsp/Qt)', inputs: [['肺泡-动脉氧压差']], result: ['肺内分流率为', '%'], decimals: 4,
    formula: ([pressureDifference]) => ((pressureDifference * 0.0031) / (pressureDifference * 0.0031 + 5)) * 100,
    reference: ['Qs/Qt = P(A-a)O2 × 0.0031 ÷ (P(A-a)O2 × 0.0031 + 5) × 100%', 'P(A-a)O2：肺泡-动脉氧压差(mmHg)，须在吸纯氧时测定。']
  },
  {
    code: 'YQSCL', title: '氧气输出量(DO2)', inputs: [CaO2, cardiacIndex], result: ['氧气输出量为', 'ml/min*(m2)'],
    formula: ([arterialContent, CI]) => arterialContent * CI * 10,
    reference: ['DO2 = 动脉氧气含量 × 心搏指数(CI) × 10']
  },
  {
    code: 'DJMYQHLC', title: '动脉-静脉氧气含量差(C(a-v)O2)', inputs: [CaO2, CvO2],
    result: ['动脉-静脉氧气含量差为', 'ml/dl'], decimals: 4,
    formula: ([arterialContent, venousContent]) => arterialContent - venousContent,
    reference: ['C(a-v)O2 = 动脉氧气含量 − 混合静脉氧气含量']
  },
  {
    code: 'YQXHL', title: '氧气消耗量(VO2)', inputs: [CaO2, CvO2, cardiacIndex], result: ['氧气消耗量为', 'ml/min*(m2)'],
    formula: ([arterialContent, venousContent, CI]) => (arterialContent - venousContent) * CI * 10,
    reference: ['VO2 = (动脉氧气含量 − 混合静脉氧气含量) × 心搏指数(CI) × 10']
  },
  {
    code: 'YQSYFL', title: '氧气使用分率(OUC)',
    inputs: [['氧气消耗量', 'ml/min*(m2)'], ['氧气输出量', 'ml/min*(m2)']], result: ['氧气使用分率为'],
    formula: divideValues,
    reference: ['OUC = 氧气消耗量 ÷ 氧气输出量']
  },
  {
    code: 'EYHTSCL', title: '二氧化碳生成量',
    inputs: [['每分钟呼出通气量', 'L/min'], ['呼出二氧化碳分律', '%'], ['吸入二氧化碳分律', '%']],
    result: ['二氧化碳生成量为', 'L/min'],
    formula: ([VE, FE, FI]) => VE * (FE / 100 - FI / 100),
    reference: ['VCO2(L/min) = 每分钟呼出通气量 × (呼出二氧化碳分率 − 吸入二氧化碳分率)']
  },
  {
    code: 'HXS', title: '呼吸商', inputs: [['二氧化碳生产量', 'ml/min'], ['氧气消耗量', 'ml/min']], result: ['呼吸商为'],
    formula: divideValues,
    reference: ['RQ = 二氧化碳生产量 ÷ 氧气消耗量', '两者单位须相同：0.2 L/min即200 ml/min。']
  },
  {
    code: 'FHL', title: '肺活量（FVC）', inputs: [['补吸气量', 'L'], ['潮气量', 'L'], ERV], result: ['肺活量为', 'L'],
    formula: sumValues,
    reference: ['FVC = 补吸气量 + 潮气量 + 补呼气量']
  },
  {
    code: 'YLFHL', title: '用力肺活量(FEV1/FVC)', inputs: [['第一秒用力呼出气量', 'L'], ['用力呼气量', 'L']],
    result: ['用力肺活量为'],
    formula: divideValues,
    reference: ['FEV1/FVC = 第一秒用力呼出气量 ÷ 用力呼气量', '结果是比值：0.80即80%。']
  },
  {
    code: 'FZL', title: '肺总量（TLC）', inputs: [VC, RV], result: ['肺总量为', 'L'],
    formula: sumValues,
    reference: ['TLC = 肺活量 + 余气量']
  },
  {
    code: 'FBHRL', title: '肺闭合容量(CC)', inputs: [CV, RV], result: ['肺闭合容量为', 'L'],
    formula: sumValues,
    reference: ['CC = 闭合气量(CV) + 余气量(RV)']
  },
  {
    code: 'GNYQL', title: '功能余气量(FRC)(VO2)', inputs: [ERV, RV], result: ['功能余气量为', 'L'],
    formula: sumValues,
    reference: ['FRC = 补呼气量(ERV) + 余气量(RV)']
  },
  {
    code: 'BHRLFRLB', title: '闭合容量肺容量比(CC/TLC)', inputs: [['肺闭合容量', 'L'], TLC], result: ['闭合容量肺容量比为'],
    formula: divideValues,
    reference: ['CC/TLC = 肺闭合容量 ÷ 肺总量']
  },
  {
    code: 'YQLFZLB', title: '余气量肺总量比(RV/TLC)', inputs: [RV, TLC], result: ['余气量肺总量比为'],
    formula: divideValues,
    reference: ['RV/TLC = 余气量 ÷ 肺总量']
  },
  {
    code: 'BHQLFHLB', title: '闭合气量肺活量比(CV/VC)', inputs: [CV, VC], result: ['闭合气量肺活量比为'],
    formula: divideValues,
    reference: ['CV/VC = 闭合气量 ÷ 肺活量']
  },
  {
    code: 'TQCB', title: '通气储备(BR)', inputs: [['最大通气量', 'L/min'], ['平静通气量', 'L/min']], result: ['通气储备为'],
    formula: ([MVV, VE]) => (MVV - VE) / MVV,
    reference: ['BR = (最大通气量 − 平静通气量) ÷ 最大通气量', '通气量按L/min计。结果是比值：0.93即93%。']
  },
  {
    code: 'XSCL', title: '心输出量(CO)',
    inputs: [['氧消耗量', 'ml/min'], ['动脉血氧含量', 'ml/dl'], ['混合静脉氧含量', 'ml/dl']], result: ['心输出量为', 'L/min'],
    formula: ([VO2, arterialContent, venousContent]) => VO2 / ((arterialContent - venousContent) * 10),
    reference: ['CO(L/min) = 氧消耗量 ÷ [(动脉血氧含量 − 混合静脉氧含量) × 10]', '乘10是把ml/dl换算为ml/L。']
  }
]
