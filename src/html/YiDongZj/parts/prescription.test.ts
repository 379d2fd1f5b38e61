import { expect, test } from 'vitest'
import { is, type Loose } from '@/script/loose'
import type { PrescriptionItem } from '@/script/rows/visit'
import {
  amountOf,
  decoctionOf,
  grouped,
  inProportion,
  mixtureOf,
  plain,
  withGroupNumbers
} from './prescription'

const inGroups = (...groups: Loose[]): PrescriptionItem[] =>
  groups.map((ChuFangZH, at) => ({ YaoPinID: at, YaoPinMC: String(at), ChuFangZH }))
const drug = (name: string, ChuFangZH?: Loose, more?: PrescriptionItem): PrescriptionItem => ({
  YaoPinMC: name,
  YaoPinID: name[0],
  YaoPinJGID: `${name}1`,
  ChuFangZH,
  ...more
})
const additive = (name: string, parent: string, ChuFangZH?: Loose): PrescriptionItem =>
  drug(name, ChuFangZH, { FuYiZID: parent && `${parent}1`, GeiYaoFSMC: '副药' })
const sameGroup = [
  drug('S250', 5),
  additive('S100', 'S250', 5),
  additive('Ka', 'S250', 5),
  additive('Kb', 'S250', 5)
]

/** Groups as "| bag additive | tablet". */
const shown = (lines: PrescriptionItem[]) =>
  lines.map(line => (is(line.MWeiZhi, 0, 1) ? '| ' : '') + line.YaoPinMC).join(' ')

test.each([
  ['numbered groups come first', inGroups(7, '', '7', 9, undefined), '| 0 2 | 3 | 1 | 4'],
  [
    'a missing number, "" and 0 are no group',
    inGroups('', '', 0, '0', undefined, undefined),
    '| 0 | 1 | 2 | 3 | 4 | 5'
  ],
  ['the same tablet twice', [drug('A', 5), drug('A', 5)], '| A | A'],
  ['one drug in two sizes, one of two makers', sameGroup, '| S250 S100 Ka Kb'],
  ['sorted backwards', [...sameGroup].reverse(), '| S250 Kb Ka S100'],
  [
    'two solvents and three additives, mixed up',
    [additive('K', 'S', 1), additive('V', 'G', 2), drug('G', 2), drug('S', 1), additive('B', 'S', 1)],
    '| S K B | G V'
  ],
  ['no numbers', [drug('S', ''), additive('K', 'S', '0'), drug('T'), additive('V', 'S')], '| S K V | T'],
  ['no numbers, equal bags', [drug('S'), additive('K', 'S'), drug('S'), additive('V', 'S')], '| S K | S V'],
  ['without its bag', [additive('K', 'S', 3), additive('V', 'S', 3), drug('T', 4)], '| K | V | T'],
  ['a voided bag', [drug('S', 3, { ZuoFeiBZ: '1' }), additive('K', 'S', 3)], '| S | K'],
  [
    'one of two equal bags voided',
    [drug('S', 1, { ZuoFeiBZ: '1' }), additive('K', 'S', 1), drug('S', 2), additive('V', 'S', 2)],
    '| S | K | S V'
  ]
])('%s', (_, YiShengJZMXList, groups) => {
  const lines = grouped({ YiShengJZMXList })
  expect(shown(lines)).toBe(groups)
  expect(grouped({ YiShengJZMXList: lines })).toEqual(lines)
  const numbers = lines.flatMap(line => (is(line.MWeiZhi, 0, 1) ? line.ChuFangZH : []))
  expect(numbers).not.toContain('')
  expect(new Set(numbers).size).toBe(numbers.length)
})

test('an additive whose bag has been removed joins no other by itself', () => {
  const [potassium] = grouped({ YiShengJZMXList: [additive('K', 'S', 3)] })
  expect(shown(grouped({ YiShengJZMXList: [potassium, drug('S', 'S1')] }))).toBe('| K | S')
})

test('equal bags are told apart by what is in them', () => {
  const potassium = (YiCiJL: string, group: number) => ({
    ...additive('K', 'S', group),
    YiCiJL,
    YiCiJLDW: 'ml'
  })
  const YiShengJZMXList = [drug('S', 1), potassium('10', 1), drug('S', 2), potassium('.5', 2), drug('S', 3)]
  const lines = grouped({ YiShengJZMXList })
  const bags = lines.filter(line => line.YaoPinMC === 'S')
  expect(bags.map(line => mixtureOf(line, lines))).toEqual(['S + K 10ml', 'S + K 0.5ml', 'S'])
})

test('a parent is numbered before what is given with it', () => {
  const numbered = sameGroup.map((line, at) => ({ ...line, ShunXuHao: ['9', 3, 4, 10][at] }))
  const lines = grouped({ YiShengJZMXList: [...numbered, drug('T', 6, { ShunXuHao: 1 })] })
  expect(lines.map(line => line.ShunXuHao)).toEqual([3, 4, '9', 10, 1])
})

test.each([
  ['1', inGroups('a', 'b', 'b', 'b', 'c', 'd', 'd'), '0123013', [1, 2, 2, 2, 3, 4, 4]],
  ['4', inGroups('', 1, 0), '123', [1, 1, 1]],
  ['4', [drug('A'), drug('A'), drug('B')], '013', [1, 2, 2]]
])('groups are numbered for the save: type %s', (ChuFangLX, YiShengJZMXList, places, numbers) => {
  const before = structuredClone(YiShengJZMXList)
  const saved = withGroupNumbers({ ChuFangLX, YiShengJZMXList }).YiShengJZMXList
  expect(saved.map(line => line.MWeiZhi).join('')).toBe(places)
  expect(saved.map(line => line.ChuFangZH)).toEqual(numbers)
  expect(YiShengJZMXList).toEqual(before)
})

test.each([
  ['.5', '0.5'],
  ['05.', '5'],
  ['1.50', '1.5'],
  ['.1250 ', '0.125'],
  ['007.0', '7'],
  ['100', '100'],
  ['00', '0'],
  ['', ''],
  ['1..5', '1..5'],
  [0.125, 0.125],
  [null, null]
])('%j is written as %j', (value, text) => {
  expect(plain(value)).toBe(text)
  const [line] = grouped({ YiShengJZMXList: [{ YiCiJL: value, ShuLiang: value, YongYaoTS: value }] })
  expect([line.YiCiJL, line.ShuLiang, line.YongYaoTS]).toEqual([text, text, text])
})

test.each([
  ['210', '7', '14', '420'],
  [10.5, 3, '5', '17.5'],
  ['210', 7, '7', '210'],
  ['', '7', '14', ''],
  ['210', '', '14', ''],
  ['210', '7', '', '']
])('a quantity of %j for %j becomes, for %j, %j', (quantity, from, to, result) => {
  expect(inProportion(quantity, from, to)).toBe(result)
})

test.each([
  [{ DaiJianBZ: 0, DaiJianTS: 0 }, '0'],
  [{ DaiJianBZ: '1', DaiJianTS: '' }, '1'],
  [{ DaiJianTS: '7' }, '1'],
  [{ DaiJianBZ: '', DaiJianTS: null }, '']
])('decoction of %o', (prescription, answer) => {
  expect(decoctionOf({ ...prescription, YiShengJZMXList: [] })).toBe(answer)
})

const tiny = { YaoPinJG: 0.004, ShuLiang: '1' }
const herb = { YaoPinJG: 0.5, YiCiJL: '10', YiCiJLDW: '克', BaoZhuangDW: '克', BaoZhuangLiang: 5 }

test.each([
  [{ ChuFangLX: '1' }, [tiny, tiny], '0.00'],
  [{ ChuFangLX: 2 }, [{ YaoPinJG: '6.6', ShuLiang: 4 }, { YaoPinJG: 3 }], '26.40'],
  [{ ChuFangLX: '1' }, [{ YaoPinJG: 1.005, ShuLiang: 1 }], '1.01'],
  [{ ChuFangLX: '1' }, [{ YaoPinJG: 3, ShuLiang: 1, ZuoFeiBZ: 1 }], 0],
  [{ ChuFangLX: '1' }, [], 0],
  [{ ChuFangLX: '4', ZhongYaoTS: '7' }, [{ ...herb, YaoPinJG: 0.045, YiCiJL: 15 }], '4.73'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [herb, { ...herb, BaoZhuangLiang: 0 }], '15.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [{ ...herb, BaoZhuangDW: '包' }], '3.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '', ChuFangJE: '8.00' }, [herb], '8.00']
])('the amount of %o', (prescription, YiShengJZMXList, amount) => {
  expect(amountOf({ ...prescription, YiShengJZMXList })).toBe(amount)
})
