import { divideOrNaN, type Calculator, type Quantity } from '../calculator'

const bodySurface: Quantity = ['体表面积', 'm2']
const cardiacOutput: Quantity = ['心排血量', 'L/min']
const haematocrit: Quantity = ['红细胞压积', '%']
const haemoglobin: Quantity = ['血红蛋白浓度', 'g/L']
const redCellCount: Quantity = ['红细胞计数', '10¹²/L']
const bloodCreatinineMicromol: Quantity = ['血肌酐浓度', 'µmol/L']
const bloodCreatinineMg: Quantity = ['血肌酐', 'mg/dl']
const urineCreatinine: Quantity = ['尿肌酐', 'mg/dl']
const urineSodium: Quantity = ['尿钠', 'mEq/L']
const HbA1c: Quantity = ['糖化血红蛋白', '%']

const vascularResistanceOf = ([inflowPressure, outflowPressure, CO]: number[]) =>
  (80 * (inflowPressure - outflowPressure)) / CO
const excretedPercentOf = (urineLevel: number, bloodLevel: number, Ucr: number, Scr: number) =>
  (urineLevel / bloodLevel / divideOrNaN(Ucr, Scr)) * 100
const sameUnitsNote = '同一物质在血和尿中的浓度须用相同单位：1 mmol/L即1000 µmol/L。'

// prettier-ignore
export const circulationCalculators: Calculator[] = [
  {
    code: 'XZZS', title: '心脏指数（CI）', inputs: [['心输出量', 'L/min'], bodySurface], result: ['心脏指数为', 'L/min*(m2)'],
    formula: ([CO, BSA]) => CO / BSA,
    reference: ['CI = 心输出量 ÷ 体表面积']
  },
  {
    code: 'MBSCZS', title: '每搏输出指数(SI)', inputs: [['每搏输出量', 'ml'], bodySurface], result: ['每搏输出指数为', 'ml/m2'],
    formula: ([SV, BSA]) => SV / BSA,
    reference: ['SI = 每搏输出量 ÷ 体表面积']
  },
  {
    code: 'XZSXFS', title: '心脏射血分数(EJ)', inputs: [['心室舒张期末容积', 'ml'], ['心室收缩期末容积', 'ml']],
    result: ['心脏射血分数为', '%'],
    formula: ([EDV, ESV]) => ((EDV - ESV) / EDV) * 100,
    reference: ['EJ = (舒张期末容积 − 收缩期末容积) ÷ 舒张期末容积']
  },
  {
    code: 'TXHZL', title: '体循环阻力(SVR)', inputs: [['平均动脉压', 'mmHg'], ['中心静脉压', 'mmHg'], cardiacOutput],
    result: ['体循环阻力为', 'dyn·s/cm⁵'],
    formula: vascularResistanceOf,
    reference: ['SVR = 80 × (平均动脉压 − 中心静脉压) ÷ 心排血量']
  },
  {
    code: 'FXHZL', title: '肺循环阻力(PVR)', inputs: [['肺动脉压', 'mmHg'], ['左心房压', 'mmHg'], cardiacOutput],
    result: ['肺循环阻力为', 'dyn·s/cm⁵'],
    formula: vascularResistanceOf,
    reference: ['PVR = 80 × (肺动脉压 − 左心房压) ÷ 心排血量', '肺动脉压填平均压。']
  },
  {
    code: 'PJHXBRJ', title: '平均红细胞容积(MVC)', inputs: [haematocrit, redCellCount], result: ['平均红细胞容积为', 'fl'],
    formula: ([Hct, cellCount]) => (Hct / 100 / cellCount) * 1000,
    reference: ['MVC(fl) = 红细胞压积(%) × 10 ÷ 红细胞计数', '红细胞计数4.5×10¹²/L填4.5。']
  },
  {
    code: 'PJHXBXHDBRL', title: '平均红细胞血红蛋白容量(MCH)', inputs: [haemoglobin, redCellCount],
    result: ['平均红细胞血红蛋白容量为', 'pg'],
    formula: ([Hb, cellCount]) => Hb / cellCount,
    reference: ['MCH(pg) = 血红蛋白浓度 ÷ 红细胞计数', '红细胞计数4.5×10¹²/L填4.5。']
  },
  {
    code: 'PJHXBXHDBND', title: '平均红细胞血红蛋白浓度(MCHC)', inputs: [haemoglobin, haematocrit],
    result: ['平均红细胞血红蛋白浓度为', 'g/L'],
    formula: ([Hb, Hct]) => (Hb / Hct) * 100,
    reference: ['MCHC = 血红蛋白浓度 ÷ 红细胞压积(%) × 100']
  },
  {
    code: 'PJXY', title: '平均血压（MVBP）', inputs: [['舒张期血压', 'mmHg', '低压：120/80填80'], ['收缩期血压', 'mmHg', '高压：120/80填120']],
    result: ['平均血压为', 'mmHg'],
    formula: ([diastolic, systolic]) => diastolic + (systolic - diastolic) / 3,
    reference: ['MVBP = 舒张期血压 + (收缩期血压 − 舒张期血压) ÷ 3']
  }
]

// prettier-ignore
export const kidneyCalculators: Calculator[] = [
  {
    code: 'MDRD', title: 'MDRD公式', options: ['男', '女'], inputs: [bloodCreatinineMicromol, ['年龄', '岁']],
    result: ['肾小球滤过率为', 'ml/min1.73m2'],
    formula: ([Scr, age], sexIndex) => 186 * (Scr / 88.4) ** -1.154 * age ** -0.203 * [1, 0.742][sexIndex],
    reference: ['GFR = 186 × (血肌酐 ÷ 88.4)^−1.154 × 年龄^−0.203', '女性再乘0.742。血肌酐按µmol/L计，适用于肾功能稳定的成人。']
  },
  {
    code: 'BZ24LN', title: '标准24小时留尿计算法', inputs: [['尿肌酐浓度', 'µmol/L'], ['24h尿量', 'ml'], bloodCreatinineMicromol],
    result: ['24h内生肌酐清除率为', 'ml/min'],
    formula: ([Ucr, urineVolume, Scr]) => (Ucr * urineVolume) / Scr / (24 * 60),
    reference: ['Ccr(ml/min) = 尿肌酐浓度 × 24h尿量 ÷ 血肌酐浓度 ÷ (24 × 60)', '尿肌酐按µmol/L填写：8 mmol/L即8000 µmol/L。']
  },
  {
    code: 'JZNSJGQCL', title: '校正内生肌酐清除率', inputs: [['24h内生肌酐清除率', 'ml/min'], bodySurface],
    result: ['校正内生肌酐清除率为', 'ml/min'],
    formula: ([Ccr, BSA]) => (Ccr * 1.73) / BSA,
    reference: ['校正Ccr = 24h内生肌酐清除率 × 1.73 ÷ 体表面积', '1.73 m2为标准体表面积。']
  },
  {
    code: 'DBZSRL', title: '蛋白质摄入量(DPI)', inputs: [['尿素氮浓度', 'g/L'], ['24h尿量', 'L'], ['体重', 'KG']],
    result: ['蛋白质摄入量为', 'g/24h'],
    formula: ([ureaNitrogen, urineVolume, weight]) => 6.25 * (ureaNitrogen * urineVolume + 0.031 * weight),
    reference: ['DPI = 6.25 × (尿素氮浓度 × 24h尿量 + 0.031 × 体重)', '尿素氮浓度指24小时尿中的浓度：尿素(mmol/L) × 0.028即尿素氮(g/L)。']
  },
  {
    code: 'NDBXZXZS', title: '尿蛋白选择性指数(SPI)', inputs: [['尿IgG'], ['血转铁蛋白'], ['血IgG'], ['尿转铁蛋白']],
    result: ['尿蛋白选择性指数为'],
    formula: ([urineIgG, bloodTransferrin, bloodIgG, urineTransferrin]) => (urineIgG * bloodTransferrin) / (bloodIgG * urineTransferrin),
    reference: ['SPI = (尿IgG × 血转铁蛋白) ÷ (血IgG × 尿转铁蛋白)', sameUnitsNote]
  },
  {
    code: 'NDBPXGJZ', title: '尿蛋白排泄估计值', inputs: [['随机尿蛋白', 'mg/dl'], ['随机尿肌酐', 'mg/dl']],
    result: ['尿蛋白排泄估计值为'],
    formula: ([protein, Ucr]) => protein / Ucr,
    reference: ['尿蛋白排泄估计值 = 随机尿蛋白 ÷ 随机尿肌酐', '数值约等于24小时尿蛋白的克数。', '尿蛋白1 g/L即100 mg/dl；尿肌酐1 mmol/L即11.3 mg/dl。']
  },
  {
    code: 'NSQCL', title: '尿素清除率(PRU)', inputs: [['透析前血尿素浓度', 'mg/dl'], ['透析后血尿素浓度', 'mg/dl']],
    result: ['尿素清除率为'],
    formula: ([ureaBefore, ureaAfter]) => (ureaBefore - ureaAfter) / ureaBefore,
    reference: ['PRU = (透析前血尿素 − 透析后血尿素) ÷ 透析前血尿素', '结果是比值：0.65即65%。']
  },
  {
    code: 'SSZS', title: '肾衰指数', inputs: [urineSodium, urineCreatinine, bloodCreatinineMg], result: ['肾衰指数为'],
    formula: ([UNa, Ucr, Scr]) => UNa / divideOrNaN(Ucr, Scr),
    reference: ['RFI = 尿钠 ÷ (尿肌酐 ÷ 血肌酐)', sameUnitsNote]
  },
  {
    code: 'GLNPXFS', title: '滤过钠排泄分数', inputs: [urineSodium, ['血钠', 'mEq/L'], ['尿肌酐', 'mEq/L'], ['血肌酐', 'mEq/L']],
    result: ['滤过钠排泄分数为', '%'],
    formula: ([UNa, SNa, Ucr, Scr]) => excretedPercentOf(UNa, SNa, Ucr, Scr),
    reference: ['FeNa = (尿钠 ÷ 血钠) ÷ (尿肌酐 ÷ 血肌酐) × 100%', sameUnitsNote]
  }
]

/** The divisor turns triglycerides into the cholesterol that they carry. */
const createLdlCalculator = (
  code: string,
  unit: string,
  divisor: number,
  maxTriglycerides: number
): Calculator => ({
  code,
  title: `低密度脂蛋白(${unit})`,
  inputs: ['总胆固醇', '高密度脂蛋白', '甘油三酯'].map(label => [label, unit]),
  result: ['低密度脂蛋白', unit],
  formula: ([TC, HDL, TG]) => TC - HDL - TG / divisor,
  reference: [
    `LDL = 总胆固醇 − 高密度脂蛋白 − 甘油三酯 ÷ ${divisor}`,
    `甘油三酯高于${maxTriglycerides} ${unit}时不适用。`
  ]
})

// prettier-ignore
export const metabolismCalculators: Calculator[] = [
  {
    code: 'DFMJGQCBZ', title: '淀粉酶肌酐清除比值',
    inputs: [['尿淀粉酶', 'u/L'], ['血淀粉酶', 'u/L'], bloodCreatinineMg, urineCreatinine], result: ['淀粉酶肌酐清除比值', '%'],
    formula: ([urineAmylase, bloodAmylase, Scr, Ucr]) => (urineAmylase / bloodAmylase) * (Scr / Ucr) * 100,
    reference: ['FEAmylase = (尿淀粉酶 ÷ 血淀粉酶) × (血肌酐 ÷ 尿肌酐) × 100%', sameUnitsNote]
  },
  {
    code: 'NSPXFS', title: '尿酸排泄分数(FEUrate)',
    inputs: [['尿尿酸', 'u/L'], ['血尿酸', 'u/L'], bloodCreatinineMg, urineCreatinine], result: ['尿酸排泄分数', '%'],
    formula: ([urineUrate, bloodUrate, Scr, Ucr]) => excretedPercentOf(urineUrate, bloodUrate, Ucr, Scr),
    reference: ['FEUrate = (尿尿酸 ÷ 血尿酸) ÷ (尿肌酐 ÷ 血肌酐) × 100%', sameUnitsNote]
  },
  createLdlCalculator('DMDZDB', 'mmol/L', 2.2, 4.5),
  createLdlCalculator('DMDZDB2', 'mg/dl', 5, 400),
  {
    code: 'PJXT', title: '平均血糖(mmol/L)', inputs: [HbA1c], result: ['平均血糖为', 'mmol/L'],
    formula: ([A1c]) => (28.49 * A1c - 45.36) / 18,
    reference: ['MPG(mmol/L) = (28.49 × 糖化血红蛋白 − 45.36) ÷ 18', '糖化血红蛋白7%填7。']
  },
  {
    code: 'PJXT2', title: '平均血糖(mg/dl)', inputs: [HbA1c], result: ['平均血糖为', 'mg/dl'],
    formula: ([A1c]) => 30.9 * A1c - 60.6,
    reference: ['MPG(mg/dl) = 30.9 × 糖化血红蛋白 − 60.6', '糖化血红蛋白7%填7。']
  },
  {
    code: 'YDSDKZS', title: '胰岛素抵抗指数(HOMA.IR)', inputs: [['空腹血糖', 'mmol/L'], ['空腹胰岛素', 'µU/ml', '不是pmol/L']],
    result: ['胰岛素抵抗指数'],
    formula: ([glucose, insulin]) => (glucose * insulin) / 22.5,
    reference: ['HOMA.IR = 空腹血糖 × 空腹胰岛素 ÷ 22.5']
  },
  {
    code: 'NXMBL', title: '凝血酶原时间国际标准化比率', inputs: [['病人PT'], ['正常对照PT'], ['ISI']],
    result: ['凝血酶原时间国际标准化比率'],
    formula: ([patientTime, normalTime, ISI]) => (patientTime / normalTime) ** ISI,
    reference: ['INR = (病人PT ÷ 正常对照PT)^ISI', 'ISI：所用试剂的国际敏感度指数']
  },
  {
    code: 'ZTDBBHD', title: '转铁蛋白饱和度(TS)', inputs: [['血清铁', 'µg/dl'], ['总铁结合力', 'µg/dl']],
    result: ['转铁蛋白饱和度为', '%'],
    formula: ([iron, TIBC]) => (iron / TIBC) * 100,
    reference: ['TS = 血清铁 ÷ 总铁结合力']
  },
  {
    code: 'XDJLFY', title: '相对剂量反应(RDR)', inputs: [['口服5小时后血浆维生素A浓度'], ['空腹血浆维生素A浓度']],
    result: ['相对剂量反应为', '%'],
    formula: ([levelAfterDose, fastingLevel]) => ((levelAfterDose - fastingLevel) / levelAfterDose) * 100,
    reference: ['RDR = (口服5小时后浓度 − 空腹浓度) ÷ 口服5小时后浓度']
  },
  {
    code: 'DHSBDBBZ', title: '胆红素白蛋白比值(B/A)', inputs: [['血胆红素', 'mg/dl'], ['血白蛋白', 'g/dl']],
    result: ['胆红素白蛋白比值为'],
    formula: ([bilirubin, albumin]) => bilirubin / albumin,
    reference: ['B/A = 血胆红素(mg/dl) ÷ 血白蛋白(g/dl)', '胆红素17.1 µmol/L即1 mg/dl；白蛋白35 g/L即3.5 g/dl。']
  }
]
