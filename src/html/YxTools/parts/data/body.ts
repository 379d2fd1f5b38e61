import type { Calculator, Quantity } from '../calculator'

const sexes = ['男', '女']
const height: Quantity = ['身高', 'CM', '1.70米填170']
const weight: Quantity = ['体重', 'KG']
const age: Quantity = ['年龄', '岁']
const symbolLegend = 'H：身高(cm)，W：体重(kg)，A：年龄(岁)'

// prettier-ignore
export const bodyCalculators: Calculator[] = [
  {
    code: 'BMI', title: '身体质量指数（BMI）', inputs: [height, weight], result: ['BMI指数值'],
    formula: ([H, W]) => W / (H / 100) ** 2,
    reference: ['BMI = 体重(kg) ÷ 身高(m)²'],
    ranges: {
      title: '不同性别成人体重指数(BMI)标准',
      rows: [
        ['分类', '男', '女'],
        ['偏轻', '低于20', '低于19'],
        ['正常', '20 - 25', '19 - 24'],
        ['偏重', '25 - 30', '24 - 29'],
        ['肥胖', '30 - 35', '29 - 34'],
        ['非常肥胖', '高于35', '高于34']
      ]
    },
    startsFocused: true
  },
  {
    code: 'BSA', title: '体表面积（BSA）', options: [...sexes, '儿童'], inputs: [height, weight],
    result: ['体表面积为', '㎡'], decimals: 4,
    formula: ([H, W], optionIndex) =>
      [0.00607 * H + 0.0127 * W - 0.0698, 0.00586 * H + 0.0126 * W - 0.0461, 0.0061 * H + 0.0128 * W - 0.1529][optionIndex],
    reference: [
      '男：0.00607×H + 0.0127×W − 0.0698',
      '女：0.00586×H + 0.0126×W − 0.0461',
      '儿童：0.0061×H + 0.0128×W − 0.1529',
      'BSA：体表面积(m²)，H：身高(cm)，W：体重(kg)'
    ]
  },
  {
    code: 'JXP', title: '静息能量消耗计算公式', options: sexes, inputs: [height, weight, age],
    result: ['静息能量消耗为'], decimals: 4,
    formula: ([H, W, A], sexIndex) => [66 + 5 * H + 13.7 * W - 6.8 * A, 655 + 9.6 * W + 1.7 * H - 4.7 * A][sexIndex],
    reference: [
      '男：REE(Kcal/d) = 66 + 5.0×H + 13.7×W − 6.8×A',
      '女：REE(Kcal/d) = 655 + 9.6×W + 1.7×H − 4.7×A',
      symbolLegend
    ]
  },
  {
    code: 'XRL', title: '血容量', options: [...sexes, '婴幼儿', '新生儿', '早产儿'], inputs: [weight],
    result: ['血容量为', 'ml'],
    formula: ([W], optionIndex) => W * [75, 65, 80, 85, 96][optionIndex],
    reference: ['血容量(ml) = 体重(kg) × 系数(ml/kg)', '系数：男75，女65，婴幼儿80，新生儿85，早产儿96']
  },
  {
    code: 'IBW', title: '标准体重（IBW）', options: sexes, inputs: [height], result: ['标准体重为', 'KG'],
    formula: ([H], sexIndex) => (H / 100) ** 2 * [23, 21.5][sexIndex],
    reference: ['标准体重(kg) = 身高(m)² × 性别系数', '性别系数：男23，女21.5']
  },
  {
    code: 'BEE', title: '基础能耗（BEE）', options: sexes, inputs: [height, weight, age],
    result: ['基础能耗为', '千卡/天'], decimals: 4,
    formula: ([H, W, A], sexIndex) =>
      [66.473 + 5.0033 * H + 13.7516 * W - 6.755 * A, 655.0955 + 1.8496 * H + 9.5643 * W - 4.6756 * A][sexIndex],
    reference: [
      '男：BEE(千卡/天) = 66.4730 + 5.0033×H + 13.7516×W − 6.7550×A',
      '女：BEE(千卡/天) = 655.0955 + 1.8496×H + 9.5643×W − 4.6756×A',
      symbolLegend
    ]
  }
]

/** What it takes to raise the sodium to 142 mmol/L; the factors, for men and for women, are per mmol/L and kg. */
const createSodiumCalculator = (
  code: string,
  title: string,
  unit: string,
  factorBySex: number[]
): Calculator => ({
  code,
  title,
  options: sexes,
  inputs: [['病人血Na+', 'mmol/L'], weight],
  result: [`${title}为`, unit],
  decimals: 4,
  formula: ([Na, W], sexIndex) => (142 - Na) * W * factorBySex[sexIndex],
  reference: [
    ...sexes.map(
      (sex, index) => `${sex}：${title}(${unit}) = (142 − 血Na+) × 体重(kg) × ${factorBySex[index]}`
    ),
    '结果是补至142 mmol/L所需的总量，不是一次或一日的用量；负数表示不缺钠。',
    '须分次补给并复查：血钠24小时内升高一般不超过8～10 mmol/L，过快可致渗透性脱髓鞘。'
  ]
})

export const sodiumCalculators = [
  createSodiumCalculator('BNZL', '应补钠总量', 'mmol', [0.6, 0.5]),
  createSodiumCalculator('YBLHN', '应补氯化钠总量', 'g', [0.035, 0.03]),
  createSodiumCalculator('YBSLYS', '应补生理盐水总量', 'ml', [3.888, 3.311]),
  createSodiumCalculator('YBLHN3', '应补3%氯化钠', 'ml', [1.1666, 0.993]),
  createSodiumCalculator('YBLHN5', '应补5%氯化钠', 'ml', [0.7, 0.596])
]

// prettier-ignore
export const fluidCalculators: Calculator[] = [
  {
    code: 'YBBYGS', title: '一般补液公式',
    inputs: [['累计损失量', 'ml'], ['当天额外损失量', 'ml'], ['每天正常需要量', 'ml']], result: ['补液量为', 'ml'],
    formula: ([lostVolume, extraLoss, dailyNeed]) => 0.5 * lostVolume + extraLoss + dailyNeed,
    reference: ['补液量 = 累计损失量 ÷ 2 + 当天额外损失量 + 每天正常需要量']
  },
  {
    code: 'XBBJPD', title: '根据血细胞比积判断输液量',
    inputs: [['正常血容量', 'ml'], ['正常红细胞比积', '%'], ['患者红细胞比积', '%']], result: ['输液量为', 'ml'],
    formula: ([normalBloodVolume, normalHaematocrit, patientHaematocrit]) => normalBloodVolume - normalBloodVolume * (normalHaematocrit / patientHaematocrit),
    reference: [
      '输液量 = 正常血容量 − 现有血容量',
      '现有血容量 = 正常血容量 × (正常红细胞比积 ÷ 患者红细胞比积)',
      '结果是缺少的血浆量，不是应输的生理盐水量。',
      '只适用于血液浓缩，不适用于失血或贫血；结果为负数即不适用。'
    ]
  },
  {
    code: 'MZDJZ', title: '某种电解质缺少的总量',
    inputs: [['正常', 'mmol/L'], ['测得', 'mmol/L'], weight], result: ['某种电解质缺少总量为', 'mmol'],
    formula: ([normalLevel, measuredLevel, W]) => (normalLevel - measuredLevel) * W * 0.6,
    reference: [
      '缺少总量(mmol) = (正常值 − 测得值) × 体重(kg) × 0.6',
      '0.6为体液占体重的比例。结果是估计的总量，不是一次用量；钾主要在细胞内，不能据此补钾。'
    ]
  }
]
