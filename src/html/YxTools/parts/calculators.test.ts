import { expect, test } from 'vitest'
import { checkValue, calculateResult } from './calculator'
import { findCalculatorByCode, calculators, searchCalculators } from './catalogue'

/** Code, an ordinary patient's values in the units that the page asks for, and the result for each option. */
// prettier-ignore
const examples: [code: string, values: string, shown: string][] = [
  ['BMI', '170 65', '22.49'],
  ['BSA', '170 65', '1.7876 1.7691 1.7161 ㎡'],
  ['JXP', '170 65 40', '1534.5000 1380.0000'],
  ['XRL', '2', '150.00 130.00 160.00 170.00 192.00 ml'],
  ['IBW', '170', '66.47 62.13 KG'],
  ['BEE', '170 65 40', '1540.6880 1404.1830 千卡/天'],
  ['BNZL', '130 60', '432.0000 360.0000 mmol'],
  ['YBLHN', '130 60', '25.2000 21.6000 g'],
  ['YBSLYS', '130 60', '2799.3600 2383.9200 ml'],
  ['YBLHN3', '130 60', '839.9520 714.9600 ml'],
  ['YBLHN5', '130 60', '504.0000 429.1200 ml'],
  ['YBBYGS', '2000 500 2000', '3500.00 ml'],
  ['XBBJPD', '5000 45 50', '500.00 ml'],
  ['MZDJZ', '142 130 60', '432.00 mmol'],
  ['XRYQYL', '21', '149.73 mmHg'],
  ['FPYQYL', '149.73', '102.67 mmHg'],
  ['YHZS', '50 10 80', '6.25'],
  ['FPMY', '102 90', '12.00 mmHg'],
  ['DMFPYQFL', '90 100', '0.90'],
  ['HXZS', '100 80', '0.25'],
  ['DMYQHL', '15 98 100', '20.01 ml/dl'],
  ['HHJMYQHL', '15 75 40', '15.20 ml/dl'],
  ['FWXGYQHL', '15 100', '20.41 ml/dl'],
  ['FNFL', '100', '5.8380 %'],
  ['YQSCL', '20 3', '600.00 ml/min*(m2)'],
  ['DJMYQHLC', '20 15', '5.0000 ml/dl'],
  ['YQXHL', '20 15 3', '150.00 ml/min*(m2)'],
  ['YQSYFL', '150 600', '0.25'],
  ['EYHTSCL', '6 4.5 0.04', '0.27 L/min'],
  ['HXS', '200 250', '0.80'],
  ['FHL', '2 0.5 1.2', '3.70 L'],
  ['YLFHL', '3.2 4', '0.80'],
  ['FZL', '4 1.5', '5.50 L'],
  ['FBHRL', '0.5 1.5', '2.00 L'],
  ['GNYQL', '1.2 1.5', '2.70 L'],
  ['BHRLFRLB', '2 5.5', '0.36'],
  ['YQLFZLB', '1.5 5.5', '0.27'],
  ['BHQLFHLB', '0.6 4', '0.15'],
  ['TQCB', '100 25', '0.75'],
  ['XSCL', '250 20 15', '5.00 L/min'],
  ['XZZS', '5 1.7', '2.94 L/min*(m2)'],
  ['MBSCZS', '70 1.7', '41.18 ml/m2'],
  ['XZSXFS', '120 50', '58.33 %'],
  ['TXHZL', '90 5 5', '1360.00 dyn·s/cm⁵'],
  ['FXHZL', '15 8 5', '112.00 dyn·s/cm⁵'],
  ['PJHXBRJ', '45 4.5', '100.00 fl'],
  ['PJHXBXHDBRL', '135 4.5', '30.00 pg'],
  ['PJHXBXHDBND', '150 45', '333.33 g/L'],
  ['PJXY', '80 120', '93.33 mmHg'],
  ['MDRD', '88.4 50', '84.07 62.38 ml/min1.73m2'],
  ['BZ24LN', '8000 1500 80', '104.17 ml/min'],
  ['JZNSJGQCL', '90 1.5', '103.80 ml/min'],
  ['DBZSRL', '8 1.5 60', '86.62 g/24h'],
  ['NDBXZXZS', '20 2500 10000 50', '0.10'],
  ['NDBPXGJZ', '150 100', '1.50'],
  ['NSQCL', '70 21', '0.70'],
  ['SSZS', '40 100 2', '0.80'],
  ['GLNPXFS', '40 140 100 1', '0.29 %'],
  ['DFMJGQCBZ', '400 300 1 100', '1.33 %'],
  ['NSPXFS', '400 300 1 100', '1.33 %'],
  ['DMDZDB', '5.2 1.3 1.5', '3.22 mmol/L'],
  ['DMDZDB2', '200 50 150', '120.00 mg/dl'],
  ['PJXT', '7', '8.56 mmol/L'],
  ['PJXT2', '7', '155.70 mg/dl'],
  ['YDSDKZS', '5 10', '2.22'],
  ['NXMBL', '15 12 1.2', '1.31'],
  ['ZTDBBHD', '100 300', '33.33 %'],
  ['XDJLFY', '50 45', '10.00 %'],
  ['DHSBDBBZ', '15 3', '5.00']
]

test('every calculator has its patient, in the order of the catalogue', () => {
  expect(calculators.map(({ code }) => code)).toEqual(examples.map(([code]) => code))
})

test.each(examples)('%s with %s shows %s', (code, values, expectedText) => {
  const calculator = findCalculatorByCode(code)!
  const texts = values.split(' ')
  expect(calculator.inputs).toHaveLength(texts.length)
  const results = (calculator.options ?? ['']).map((_, optionIndex) =>
    calculateResult(calculator, texts, optionIndex)
  )
  expect([...results, calculator.result[1]].join(' ').trim()).toBe(expectedText)
})

test.each([
  ['MDRD', '176.8 50', '37.78'],
  ['NXMBL', '12 12 1.2', '1.00'],
  ['XBBJPD', '5000 45 45', '0.00'],
  ['BNZL', '150 60', '-288.0000'],
  ['FPMY', '90 90.001', '0.00'],
  ['FNFL', '1e2', '5.8380'],
  ['BMI', '0 65', undefined],
  ['XSCL', '250 20 20', undefined],
  ['SSZS', '40 100 0', undefined],
  ['GLNPXFS', '40 140 100 0', undefined],
  ['MDRD', '-1 50', undefined]
])('%s with %s gives %s', (code, values, expectedText) => {
  expect(calculateResult(findCalculatorByCode(code)!, values.split(' '))).toBe(expectedText)
})

test.each([
  ['HXS', ['ml/min', 'ml/min']],
  ['MBSCZS', ['ml', 'm2']],
  ['PJHXBRJ', ['%', '10¹²/L']],
  ['XBBJPD', ['ml', '%', '%']],
  ['PJHXBXHDBRL', ['g/L', '10¹²/L']]
])('%s asks for the units that its formula needs', (code, units) => {
  expect(findCalculatorByCode(code)!.inputs.map(([, unit]) => unit)).toEqual(units)
})

test.each([
  [['', ''], '请填写身高。'],
  [['170', ' '], '请填写体重。'],
  [['1,7', ''], '身高格式错误！'],
  [['0x10', '65'], '身高格式错误！'],
  [['170', '1e999'], '体重格式错误！'],
  [[' 170 ', '.65e2'], undefined]
])('the inputs %j give the message %s', (texts, message) => {
  expect(checkValue(findCalculatorByCode('BMI')!, texts)?.message).toBe(message)
})

test.each([
  ['呼吸商', ['HXS']],
  ['PJXT', ['PJXT', 'PJXT2']],
  ['bmi', []]
])('a search for %s finds %j', (searchText, codes) => {
  expect(searchCalculators(searchText).map(({ code }) => code)).toEqual(codes)
})
