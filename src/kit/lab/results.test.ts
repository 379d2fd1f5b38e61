import { expect, test } from 'vitest'
import type { LabResultRow } from '@/script/rows/labs'
import { createTrendChart } from './labTrend'
import { leadingNumber, readValue } from './numbers'
import { readResult } from './results'

test.each([
  ['5.6', 5.6],
  [' 12 ', 12],
  ['-1.5e2', -150],
  ['.5', 0.5],
  ['5.6 ↑', 5.6],
  ['1:160', 1],
  ['1,250', 1250],
  ['１２.５', 12.5],
  ['<0.1', undefined],
  ['阴性', undefined],
  ['', undefined],
  [undefined, undefined]
])('%s begins with the number %s', (text, number) => expect(leadingNumber(text)).toBe(number))

test.each([
  ['5.6', 5.6, undefined],
  ['>33.3', 33.3, '>33.3'],
  ['≤ 0.10', 0.1, '≤ 0.10'],
  ['≦0.10', 0.1, '≦0.10'],
  ['1:640', 640, '1:640'],
  ['>1:1280', 1280, '>1:1280'],
  ['8.2×10^2', 820, '8.2×10^2'],
  ['3.6 ↑', 3.6, undefined],
  ['5.36×10⁴', 53600, '5.36×10⁴'],
  ['＞250', 250, '＞250'],
  ['1,850 ml', 1850, undefined],
  ['38.9/37.8', 38.9, '38.9/37.8'],
  ['1800+引流200', 1800, '1800+引流200'],
  ['3+', 3, '3+'],
  ['HI', undefined, 'HI'],
  ['测不出', undefined, '测不出'],
  [null, undefined, undefined]
])('%s is drawn at %s as %s', (written, value, text) => {
  expect(readValue(written)).toEqual({ value, ...(text && { text }) })
})

const labResult = (row: Partial<LabResultRow>): LabResultRow => ({
  JianYanZBID: '1001',
  ZhongWenMC: '钾',
  JianYanJG: '4.0',
  ...row
})

function expectFinding(result: Partial<LabResultRow>, finding: string) {
  const row = labResult(result)
  expect(readResult(row).finding).toBe(finding)
  const [point] = createTrendChart([{ ...row, JianYanRQ: '' }], false).lines[0].points
  expect(point!.color).toBe({ high: '#e51c23', low: '#0b2a8f' }[finding])
}

const potassium = { CanKaoXX: '3.5', CanKaoSX: '5.3', DanWei: 'mmol/L' }

test.each<[Partial<LabResultRow>, string, string, string]>([
  [{ ...potassium, JianYanJG: '6.1', JieGuoBZ: '偏高' }, '6.1 mmol/L', 'high', '偏高'],
  [{ ...potassium, JianYanJG: '3.0', JieGuoBZ: 'L' }, '3.0 mmol/L', 'low', 'L'],
  [{ ...potassium, JianYanJG: '5.3', JieGuoBZ: 'N' }, '5.3 mmol/L', '', ''],
  [{ ...potassium, JianYanJG: '6.1' }, '6.1 mmol/L', 'high', ''],
  [{ JianYanJG: 6.1, CanKaoXX: 0, CanKaoSX: 5, JieGuoBZ: 'H' }, '6.1', 'high', 'H'],
  [{ JianYanJG: 0, DanWei: '%', JieGuoBZ: null }, '0 %', '', ''],
  [{ JianYanJG: '1,250', CanKaoXX: '50', CanKaoSX: '310' }, '1,250', 'high', ''],
  [{ JianYanJG: '未检出', JieGuoBZ: '无异常' }, '未检出', '', ''],
  [{ ...potassium, JianYanJG: '<0.1' }, '<0.1 mmol/L', 'low', ''],
  [{ JianYanJG: '6.1', CanKaoSX: '<5' }, '6.1', 'high', ''],
  [{ JianYanJG: '8.2×10^2', CanKaoSX: '1.0×10^3', DanWei: 'IU/mL' }, '8.2×10^2 IU/mL', '', ''],
  [{ JianYanJG: '1:40', CanKaoXX: '1:20', CanKaoSX: '1:80' }, '1:40', '', ''],
  [{ JianYanJG: '>50', CanKaoSX: '<0.04' }, '>50', 'high', ''],
  [{ ...potassium, JianYanJG: '6.1(8:30复查)' }, '6.1(8:30复查) mmol/L', 'high', ''],
  // What the laboratory has marked stays marked, whatever the range can tell.
  [{ JianYanJG: '>50', DanWei: 'ng/mL', CanKaoSX: '0.04', JieGuoBZ: '↑' }, '>50 ng/mL', 'high', '↑'],
  [{ JianYanJG: '<0.10', CanKaoXX: '1.8', JieGuoBZ: '↓↓' }, '<0.10', 'low', '↓↓'],
  [{ JianYanJG: '3+', JieGuoBZ: '↑' }, '3+', 'high', '↑'],
  [{ JianYanJG: '1:640', CanKaoSX: '<1:80', JieGuoBZ: 'H' }, '1:640', 'high', 'H'],
  [{ JianYanJG: '12.5', CanKaoSX: '<10', JieGuoBZ: '危急偏高' }, '12.5', 'high', '危急偏高'],
  [{ ...potassium, JianYanJG: '5.2', JieGuoBZ: '*' }, '5.2 mmol/L', 'notable', '*'],
  [{ ...potassium, JianYanJG: '5.2↑' }, '5.2↑ mmol/L', 'high', ''],
  [{ JianYanJG: '>2000 H', DanWei: 'ng/mL' }, '>2000 H ng/mL', 'high', ''],
  [{ JianYanJG: '1.5L' }, '1.5L', '', ''],
  [{ ...potassium, JianYanJG: '4.6', JieGuoBZ: '溶血' }, '4.6 mmol/L', '', '溶血'],
  // A code would read as a digit of the value.
  [{ JianYanJG: '3.5', CanKaoSX: '1.2', JieGuoBZ: '1' }, '3.5', 'high', '↑'],
  [{ JianYanJG: '7.1', CanKaoXX: '7.35', JieGuoBZ: -1 }, '7.1', 'low', '↓'],
  [{ JianYanJG: '>33.3', JieGuoBZ: 1 }, '>33.3', 'high', '↑'],
  [{ JianYanJG: '弱阳性', DanWei: 'S/CO', JieGuoBZ: 'P' }, '弱阳性', 'notable', ''],
  [{ JianYanJG: '250.3 阳性', DanWei: 'S/CO' }, '250.3 阳性', 'notable', ''],
  [{ JianYanJG: '阴性', DanWei: 'S/CO' }, '阴性 S/CO', '', ''],
  [{ JianYanJG: '阳性', ZhongWenMC: 'RH(D)血型', JieGuoBZ: '+' }, '阳性', '', '+'],
  [{ JianYanJG: '阴性', ZhongWenMC: 'Rh(D)血型' }, '阴性', 'notable', ''],
  [{ JianYanJG: '阳性', ZhongWenMC: '抗Rh血型抗体筛查', JieGuoBZ: '阳性' }, '阳性', 'notable', ''],
  [{ JianYanJG: '阳性', ZhongWenMC: 'TRH兴奋试验' }, '阳性', 'notable', ''],
  [{ JianYanJG: '3', DanWei: '10^9/L', JieGuoBZ: '减少' }, '3 10^9/L', 'low', '减少'],
  [{ ZhongWenMC: '亚胺培南', JianYanJG: '27', DanWei: 'mm', JieGuoBZ: '高敏' }, '27 mm', '', '高敏'],
  [{ ZhongWenMC: '头孢他啶', JianYanJG: '15', DanWei: 'mm', JieGuoBZ: '低度敏感' }, '15 mm', '', '低度敏感'],
  [
    { ZhongWenMC: '头孢他啶', JianYanJG: '27', DanWei: 'mm', CanKaoFW: '18-20', JieGuoBZ: 'S' },
    '27 mm',
    '',
    'S'
  ],
  [
    { ZhongWenMC: '头孢他啶', JianYanJG: '≤4', CanKaoXX: '8', CanKaoSX: '32', JieGuoBZ: '敏感' },
    '≤4',
    '',
    '敏感'
  ],
  [{ JianYanJG: '', DanWei: 'mmol/L' }, '', '', '']
])('judged by its flag, range and words, %o reads %s %s %s', (row, text, finding, flag) => {
  const reading = readResult(labResult(row))
  expect(`${reading.value} ${reading.unit}`.trim()).toBe(text)
  expect(reading).toMatchObject({ finding, flag })
})

test.each([
  ['>33.3', '3.9', '6.1', 'high'],
  ['＞ 33.3', 3.9, 6.1, 'high'],
  ['>=33.3', '3.9', '6.1', 'high'],
  ['>6.1', '3.9', '6.1', 'high'],
  ['≥6.1', '3.9', '6.1', ''],
  ['>5', '3.9', '6.1', ''],
  ['>3', '3.9', '6.1', ''],
  ['<7', '3.9', '6.1', ''],
  ['<0.5', '3.9', '6.1', 'low'],
  ['≤3.9', '3.9', '6.1', ''],
  ['<0.01', '0', '0.04', ''],
  ['1:640', 20, 80, 'high'],
  ['>1:1280', '', 80, 'high'],
  ['1:40', 20, 80, ''],
  ['<1:20', '', 80, ''],
  ['2+', '3.4', '17', ''],
  ['+2', '3.4', '17', ''],
  ['2+', '0', '0.1', 'high']
])('%s of %s to %s is "%s", in its report and in its trend', (JianYanJG, CanKaoXX, CanKaoSX, finding) => {
  expectFinding({ JianYanJG, CanKaoXX, CanKaoSX }, finding)
})

test.each([
  ['12.5', '<0.04', 'ng/mL', 'high'],
  ['0.04', '<0.04', 'ng/mL', 'high'],
  ['0.04', '≤0.04', 'ng/mL', ''],
  ['<0.04', '<0.04', 'ng/mL', ''],
  ['22.5', '＜０.５ mg/L', 'mg/L', 'high'],
  ['0.3', '<=0.5mg/L', 'mg/L', ''],
  ['12.5', '﹤0.04', 'ng/mL', 'high'],
  ['22.5', '≦0.5', 'mg/L', 'high'],
  ['58', '﹥60', '', 'low'],
  ['58', '≧60', '', 'low'],
  ['58', '>60', '', 'low'],
  ['60', '≥60', '', ''],
  ['7.1', '3.5-5.5', 'mmol/L', 'high'],
  ['3.0', '3.5～5.5mmol/L', 'mmol/L', 'low'],
  ['4.0', '3.5~5.5 mmol/L', '', ''],
  ['7.1', '3.5--5.5', 'mmol/L', 'high'],
  ['7.1', '3.5―5.5', 'mmol/L', 'high'],
  ['7.1', '3.5∼5.5', 'mmol/L', 'high'],
  ['7.1', '３．５－５．５', 'mmol/L', 'high'],
  ['3.1', '0-8', 'mg/L', ''],
  ['5', '-3~3', 'mmol/L', 'high'],
  ['-2', '-3-3', 'mmol/L', ''],
  ['12.5', '4-10×10⁹/L', '10^9/L', 'high'],
  ['12.5', '4.0-10.0 10*9/L', '×10^9/L', 'high'],
  ['42', '20%-40%', '%', 'high'],
  ['18', '0-5个/HP', '个/HP', 'high'],
  ['25', '（11～14秒）', 's', 'high'],
  ['12.5', '（3.5～9.5）×10⁹/L', '10^9/L', 'high'],
  ['900', '7-40 IU/L', 'U/L', 'high'],
  ['1,250', '0-1,000', '', 'high'],
  ['1:640', '<1:80', '', 'high'],
  ['5.36×10^4', '<1.0×10^3', 'IU/mL', 'high'],
  ['820', '<1.0×10^3', 'IU/mL', ''],
  // Unmarked, because the range is uncertain.
  ['5.2×10^9', '3.5-9.5', '/L', ''],
  ['12.5', '<0.04 ng/mL', 'ng/L', ''],
  ['12.5', '4-10×10^9/L', '', ''],
  ['5', '0-0', '', ''],
  ['2', '-3--1', '', ''],
  ['125', '男:130-175 女:115-150', 'g/L', ''],
  ['125', '130-175(男)', 'g/L', ''],
  ['9', '0-5 10-20', '', ''],
  ['9', '<5岁:0-8', '', ''],
  ['9', '阴性', '', '']
])('%s beside %s, in %s, is "%s", whichever field has the range', (JianYanJG, range, DanWei, finding) => {
  for (const field of ['CanKaoXX', 'CanKaoSX', 'CanKaoFW'])
    expectFinding({ JianYanJG, DanWei, [field]: range }, finding)
})

test.each([
  ['0', '0-8', '0-8', ''],
  ['0', '<3', '', 'high'],
  ['>1', '<3', '', 'high'],
  ['>3.1', '', '', 'low'],
  // If the bounds were never entered, the whole range counts.
  ['0', '0', '0-3', 'high'],
  [0, null, '1-3', 'high'],
  ['0', '', '<3', 'high'],
  // The field of the whole range adds the missing bound.
  ['0.5', '', '0.5-3', 'high'],
  ['', '8', '3.5～8 mmol/L', 'low'],
  ['0', '8', '3.5﹣8', 'low'],
  ['90', '0', '', 'low'],
  ['', '≤8', '3.5-8', 'low'],
  ['0.5', '', '1-3', ''],
  ['0.5', '', '0.5-3(男)', ''],
  ['0.5', '', '阴性', ''],
  ['', '<8', '3.5-8', ''],
  ['0.5', '8', '3.5-8', ''],
  // Two ranges, maybe for different patients.
  ['0-1', '0-2', '', ''],
  // The field of a single bound is about this patient, whatever is added to it.
  ['1', '3(成人)', '', 'high'],
  ['男:1-4', '3(成人)', '', '']
])('3.1 from %s to %s, or %s, is "%s"', (CanKaoXX, CanKaoSX, CanKaoFW, finding) => {
  expectFinding({ JianYanJG: '3.1', CanKaoXX, CanKaoSX, CanKaoFW }, finding)
})

test.each<[Partial<LabResultRow>, string, string]>([
  [{ JieGuoBZ: '1' }, 'high', '↑'],
  [{ JieGuoBZ: '-1' }, 'low', '↓'],
  [{ JieGuoBZ: '0', JianYanJG: '9.9' }, '', ''],
  [{ JieGuoBZ: 'N', JianYanJG: '9.9' }, '', ''],
  [{ JieGuoBZ: '', JianYanJG: '9.9' }, '', ''],
  // Codes of a hospital's own.
  [{ JieGuoBZ: '2', JianYanJG: '7.9' }, 'high', '↑'],
  [{ JieGuoBZ: -2, JianYanJG: '1.9' }, 'low', '↓'],
  [{ JieGuoBZ: '2', JianYanJG: '1.9' }, 'low', '↓'],
  [{ JianYanJG: '阳性' }, '', '']
])('judged by its flag alone, %o is %s %s', (row, finding, flag) => {
  const reading = readResult(labResult({ ...potassium, CanKaoFW: '3.5~5.3', ...row }), true)
  expect(reading).toMatchObject({ finding, flag, referenceText: '3.5~5.3' })
})

test.each([
  ['3.5', '5.3', '3.5-5.3'],
  [0, 5, '0-5'],
  ['3.5', '', '3.5'],
  ['', '5.3', ''],
  ['0', '0-8', '0-8'],
  ['', '<0.04', '<0.04'],
  ['>0.5', '<5', '>0.5-<5'],
  ['3.5～5.5', '3.5～5.5', '3.5～5.5'],
  ['男13-17', '女12-15', '男13-17-女12-15'],
  ['-3', '3', '-3-3'],
  [undefined, undefined, '']
])('the range from %s to %s reads %s', (CanKaoXX, CanKaoSX, reference) => {
  expect(readResult(labResult({ CanKaoXX, CanKaoSX })).referenceText).toBe(reference)
})

test.each([
  ['', '', '3.5~5.3', '3.5~5.3'],
  ['3.5', '5.3', '3.5~5.3', '3.5-5.3'],
  ['3.5', '', '3.5~5.3', '3.5~5.3'],
  ['', '5.3', '3.5~5.3', '3.5~5.3'],
  ['3.5', '', '4~6', '3.5'],
  ['0', '0', '3.5~5.3', '3.5~5.3'],
  ['3.5', '0', '3.5~5.3', '3.5~5.3'],
  [0, 0, '男:130-175 女:115-150', '男:130-175 女:115-150'],
  ['0', '0', '阴性', '阴性'],
  ['0', '0', '--', '0-0']
])('the range from %s to %s, or %s, reads %s', (CanKaoXX, CanKaoSX, CanKaoFW, reference) => {
  expect(readResult(labResult({ CanKaoXX, CanKaoSX, CanKaoFW })).referenceText).toBe(reference)
})
