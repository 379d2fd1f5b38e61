/** Results in numbers have a range and a unit, results in words a `normal` text. */
export interface LabItem {
  unit?: string
  /** With as many decimals as the results have. */
  range?: string
  /** The range for women, where it differs. */
  women?: string
  /** Smaller values cannot be measured: the result is "<0.05". */
  limit?: number
  /** Bounds beyond which the laboratory calls the ward. */
  critical?: [number, number]
  normal?: string
  /** Computed from another item. */
  follows?: [item: string, value: (other: number) => number]
}

const defineLabItems = <T extends Record<string, LabItem>>(items: T): Record<keyof T, LabItem> => items

export const labItems = defineLabItems({
  白细胞计数: { range: '3.5-9.5', unit: '10^9/L', critical: [1.5, 30] },
  中性粒细胞百分比: { range: '40.0-75.0', unit: '%' },
  淋巴细胞百分比: {
    range: '20.0-50.0',
    unit: '%',
    follows: ['中性粒细胞百分比', other => (100 - other) * 0.86]
  },
  红细胞计数: {
    range: '4.30-5.80',
    women: '3.80-5.10',
    unit: '10^12/L',
    follows: ['血红蛋白', other => other / 30.2]
  },
  血红蛋白: { range: '130-175', women: '115-150', unit: 'g/L', critical: [60, 200] },
  血小板计数: { range: '125-350', unit: '10^9/L', critical: [30, 1000] },
  C反应蛋白: { range: '0.0-10.0', unit: 'mg/L', limit: 0.5 },

  尿蛋白: { normal: '阴性' },
  尿葡萄糖: { normal: '阴性' },
  尿酮体: { normal: '阴性' },
  尿潜血: { normal: '阴性' },
  尿白细胞: { normal: '阴性' },
  尿比重: { range: '1.003-1.030' },

  粪便性状: { normal: '黄色软便' },
  粪便隐血: { normal: '阴性' },

  丙氨酸氨基转移酶: { range: '9-50', women: '7-40', unit: 'U/L', critical: [0, 1000] },
  天门冬氨酸氨基转移酶: { range: '15-40', women: '13-35', unit: 'U/L' },
  总胆红素: { range: '3.4-20.5', unit: 'μmol/L', critical: [0, 340] },
  直接胆红素: { range: '0.1-6.8', unit: 'μmol/L', follows: ['总胆红素', other => other * 0.32] },
  白蛋白: { range: '40.0-55.0', unit: 'g/L' },
  碱性磷酸酶: { range: '45-125', women: '35-100', unit: 'U/L' },
  'γ-谷氨酰转移酶': { range: '10-60', women: '7-45', unit: 'U/L' },

  肌酐: { range: '57-97', women: '41-73', unit: 'μmol/L', critical: [0, 650] },
  尿素: { range: '3.1-8.0', women: '2.6-7.5', unit: 'mmol/L', critical: [0, 36] },
  尿酸: { range: '208-428', women: '155-357', unit: 'μmol/L' },

  钾: { range: '3.5-5.3', unit: 'mmol/L', critical: [2.8, 6.2] },
  钠: { range: '137-147', unit: 'mmol/L', critical: [120, 160] },
  氯: { range: '99-110', unit: 'mmol/L' },
  钙: { range: '2.11-2.52', unit: 'mmol/L', critical: [1.6, 3.5] },

  葡萄糖: { range: '3.9-6.1', unit: 'mmol/L', critical: [2.5, 25] },
  糖化血红蛋白: { range: '4.0-6.0', unit: '%' },

  总胆固醇: { range: '2.80-5.18', unit: 'mmol/L', follows: ['低密度脂蛋白胆固醇', other => other + 1.86] },
  甘油三酯: { range: '0.30-1.70', unit: 'mmol/L' },
  高密度脂蛋白胆固醇: { range: '1.04-1.55', unit: 'mmol/L' },
  低密度脂蛋白胆固醇: { range: '1.50-3.37', unit: 'mmol/L' },

  凝血酶原时间: { range: '9.4-12.5', unit: 's', critical: [0, 30] },
  国际标准化比值: {
    range: '0.80-1.20',
    critical: [0, 4.5],
    follows: ['凝血酶原时间', other => other / 11.2]
  },
  活化部分凝血活酶时间: { range: '25.1-36.5', unit: 's', critical: [0, 80] },
  纤维蛋白原: { range: '2.00-4.00', unit: 'g/L', critical: [1, 10] },
  'D-二聚体': { range: '0.00-0.50', unit: 'mg/L', limit: 0.1 },

  肌钙蛋白I: { range: '0.00-0.04', unit: 'ng/mL', limit: 0.01, critical: [0, 0.5] },
  肌酸激酶同工酶: { range: '0.0-5.0', unit: 'ng/mL', limit: 0.5 },
  N端脑钠肽前体: { range: '0-300', unit: 'pg/mL' },

  降钙素原: { range: '0.00-0.05', unit: 'ng/mL', limit: 0.02, critical: [0, 10] },
  '白介素-6': { range: '0.0-7.0', unit: 'pg/mL', limit: 1.5 },
  红细胞沉降率: { range: '0-15', women: '0-20', unit: 'mm/h' },

  促甲状腺激素: { range: '0.27-4.20', unit: 'mIU/L', limit: 0.01 },
  游离三碘甲状腺原氨酸: { range: '3.1-6.8', unit: 'pmol/L' },
  游离甲状腺素: { range: '12.0-22.0', unit: 'pmol/L' },

  酸碱度: { range: '7.35-7.45', critical: [7.2, 7.55] },
  氧分压: { range: '80-100', unit: 'mmHg', critical: [45, 600] },
  二氧化碳分压: { range: '35-45', unit: 'mmHg', critical: [20, 70] },
  乳酸: { range: '0.5-1.6', unit: 'mmol/L', critical: [0, 5] },

  血淀粉酶: { range: '35-135', unit: 'U/L' },
  脂肪酶: { range: '13-60', unit: 'U/L' },

  癌胚抗原: { range: '0.00-5.00', unit: 'ng/mL' },
  甲胎蛋白: { range: '0.00-7.00', unit: 'ng/mL' },
  糖类抗原199: { range: '0.0-37.0', unit: 'U/mL', limit: 0.6 },
  糖类抗原125: { range: '0.0-35.0', unit: 'U/mL' },
  总前列腺特异性抗原: { range: '0.00-4.00', unit: 'ng/mL', limit: 0.1 },
  人绒毛膜促性腺激素: { range: '0.0-5.0', unit: 'mIU/mL', limit: 0.1 },

  乙肝表面抗原: { normal: '阴性' },
  丙肝抗体: { normal: '阴性' },
  梅毒螺旋体抗体: { normal: '阴性' },
  人免疫缺陷病毒抗体: { normal: '阴性' },

  ABO血型: { normal: 'O型' },
  'Rh(D)血型': { normal: '阳性' },

  痰涂片: { normal: '未见抗酸杆菌' },
  细菌培养: { normal: '未见致病菌生长' }
})

export type LabItemName = keyof typeof labItems

interface LabPanel {
  specimenName: string
  items: LabItemName[]
  /** Hours from the sample to the report. */
  turnaroundHours: number
  /** The least number of days before the tests are repeated. */
  daysBetweenTests?: number
}

const defineLabPanels = <T extends Record<string, LabPanel>>(panels: T): Record<keyof T, LabPanel> => panels

/** What one report of the laboratory holds. */
export const labPanels = defineLabPanels({
  血常规: {
    specimenName: '全血',
    turnaroundHours: 1,
    items: [
      '白细胞计数',
      '中性粒细胞百分比',
      '淋巴细胞百分比',
      '红细胞计数',
      '血红蛋白',
      '血小板计数',
      'C反应蛋白'
    ]
  },
  尿常规: {
    specimenName: '尿液',
    turnaroundHours: 1,
    items: ['尿蛋白', '尿葡萄糖', '尿酮体', '尿潜血', '尿白细胞', '尿比重']
  },
  粪便常规: { specimenName: '粪便', turnaroundHours: 1, items: ['粪便性状', '粪便隐血'] },
  肝功能: {
    specimenName: '血清',
    turnaroundHours: 3,
    items: [
      '丙氨酸氨基转移酶',
      '天门冬氨酸氨基转移酶',
      '总胆红素',
      '直接胆红素',
      '白蛋白',
      '碱性磷酸酶',
      'γ-谷氨酰转移酶'
    ]
  },
  肾功能: { specimenName: '血清', turnaroundHours: 3, items: ['肌酐', '尿素', '尿酸'] },
  电解质: { specimenName: '血清', turnaroundHours: 2, items: ['钾', '钠', '氯', '钙'] },
  血糖测定: { specimenName: '血浆', turnaroundHours: 2, items: ['葡萄糖', '糖化血红蛋白'] },
  血脂: {
    specimenName: '血清',
    turnaroundHours: 4,
    daysBetweenTests: 14,
    items: ['总胆固醇', '甘油三酯', '高密度脂蛋白胆固醇', '低密度脂蛋白胆固醇']
  },
  凝血功能: {
    specimenName: '血浆',
    turnaroundHours: 2,
    items: ['凝血酶原时间', '国际标准化比值', '活化部分凝血活酶时间', '纤维蛋白原', 'D-二聚体']
  },
  心肌标志物: {
    specimenName: '血清',
    turnaroundHours: 1,
    items: ['肌钙蛋白I', '肌酸激酶同工酶', 'N端脑钠肽前体']
  },
  炎症标志物: { specimenName: '血清', turnaroundHours: 2, items: ['降钙素原', '白介素-6', '红细胞沉降率'] },
  甲状腺功能: {
    specimenName: '血清',
    turnaroundHours: 5,
    daysBetweenTests: 14,
    items: ['促甲状腺激素', '游离三碘甲状腺原氨酸', '游离甲状腺素']
  },
  血气分析: {
    specimenName: '动脉血',
    turnaroundHours: 0.5,
    items: ['酸碱度', '氧分压', '二氧化碳分压', '乳酸']
  },
  胰腺酶测定: { specimenName: '血清', turnaroundHours: 2, items: ['血淀粉酶', '脂肪酶'] },
  肿瘤标志物: {
    specimenName: '血清',
    turnaroundHours: 24,
    daysBetweenTests: 14,
    items: ['癌胚抗原', '甲胎蛋白', '糖类抗原199', '糖类抗原125']
  },
  前列腺特异性抗原测定: {
    specimenName: '血清',
    turnaroundHours: 24,
    daysBetweenTests: 14,
    items: ['总前列腺特异性抗原']
  },
  人绒毛膜促性腺激素测定: { specimenName: '血清', turnaroundHours: 3, items: ['人绒毛膜促性腺激素'] },
  输血前检查: {
    specimenName: '血清',
    turnaroundHours: 6,
    items: ['乙肝表面抗原', '丙肝抗体', '梅毒螺旋体抗体', '人免疫缺陷病毒抗体']
  },
  血型鉴定: { specimenName: '全血', turnaroundHours: 2, items: ['ABO血型', 'Rh(D)血型'] },
  痰涂片检查: { specimenName: '痰', turnaroundHours: 48, daysBetweenTests: 7, items: ['痰涂片'] },
  痰培养: { specimenName: '痰', turnaroundHours: 48, daysBetweenTests: 7, items: ['细菌培养'] }
})

export type LabPanelName = keyof typeof labPanels
