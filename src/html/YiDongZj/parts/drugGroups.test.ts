import { expect, test } from 'vitest'
import { equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem } from '@/script/rows/visit'
import { groupedLinesOf, mixtureText, withGroupNumbers } from './drugGroups'

const linesInGroups = (...groups: ServiceValue[]): PrescriptionItem[] =>
  groups.map((ChuFangZH, index) => ({ YaoPinID: index, YaoPinMC: String(index), ChuFangZH }))
const drug = (name: string, ChuFangZH?: ServiceValue, lineFields?: PrescriptionItem): PrescriptionItem => ({
  YaoPinMC: name,
  YaoPinID: name[0],
  YaoPinJGID: `${name}1`,
  ChuFangZH,
  ...lineFields
})
const additive = (name: string, parent: string, ChuFangZH?: ServiceValue): PrescriptionItem =>
  drug(name, ChuFangZH, { FuYiZID: parent && `${parent}1`, GeiYaoFSMC: '副药' })
const sameGroupLines = [
  drug('S250', 5),
  additive('S100', 'S250', 5),
  additive('Ka', 'S250', 5),
  additive('Kb', 'S250', 5)
]

/** Groups as "| bag additive | tablet". */
const groupsText = (lines: PrescriptionItem[]) =>
  lines.map(line => (equals(line.MWeiZhi, 0, 1) ? '| ' : '') + line.YaoPinMC).join(' ')

test.each([
  ['numbered groups come first', linesInGroups(7, '', '7', 9, undefined), '| 0 2 | 3 | 1 | 4'],
  [
    'a missing number, "" and 0 are no group',
    linesInGroups('', '', 0, '0', undefined, undefined),
    '| 0 | 1 | 2 | 3 | 4 | 5'
  ],
  ['the same tablet twice', [drug('A', 5), drug('A', 5)], '| A | A'],
  ['one drug in two sizes, one of two makers', sameGroupLines, '| S250 S100 Ka Kb'],
  ['sorted backwards', [...sameGroupLines].reverse(), '| S250 Kb Ka S100'],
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
])('%s', (_, YiShengJZMXList, expectedGroups) => {
  const lines = groupedLinesOf({ YiShengJZMXList })
  expect(groupsText(lines)).toBe(expectedGroups)
  expect(groupedLinesOf({ YiShengJZMXList: lines })).toEqual(lines)
  const numbers = lines.flatMap(line => (equals(line.MWeiZhi, 0, 1) ? line.ChuFangZH : []))
  expect(numbers).not.toContain('')
  expect(new Set(numbers).size).toBe(numbers.length)
})

test('an additive whose bag has been removed joins no other by itself', () => {
  const [potassium] = groupedLinesOf({ YiShengJZMXList: [additive('K', 'S', 3)] })
  expect(groupsText(groupedLinesOf({ YiShengJZMXList: [potassium, drug('S', 'S1')] }))).toBe('| K | S')
})

test('equal bags are told apart by what is in them', () => {
  const potassium = (YiCiJL: string, group: number) => ({
    ...additive('K', 'S', group),
    YiCiJL,
    YiCiJLDW: 'ml'
  })
  const YiShengJZMXList = [drug('S', 1), potassium('10', 1), drug('S', 2), potassium('.5', 2), drug('S', 3)]
  const lines = groupedLinesOf({ YiShengJZMXList })
  const infusions = lines.filter(line => line.YaoPinMC === 'S')
  expect(infusions.map(line => mixtureText(line, lines))).toEqual(['S + K 10ml', 'S + K 0.5ml', 'S'])
})

test('a parent is numbered before what is given with it', () => {
  const numberedLines = sameGroupLines.map((line, index) => ({ ...line, ShunXuHao: ['9', 3, 4, 10][index] }))
  const lines = groupedLinesOf({ YiShengJZMXList: [...numberedLines, drug('T', 6, { ShunXuHao: 1 })] })
  expect(lines.map(line => line.ShunXuHao)).toEqual([3, 4, '9', 10, 1])
})

test.each([
  ['1', linesInGroups('a', 'b', 'b', 'b', 'c', 'd', 'd'), '0123013', [1, 2, 2, 2, 3, 4, 4]],
  ['4', linesInGroups('', 1, 0), '123', [1, 1, 1]],
  ['4', [drug('A'), drug('A'), drug('B')], '013', [1, 2, 2]]
])(
  'groups are numbered for the save: type %s',
  (ChuFangLX, YiShengJZMXList, expectedPositions, expectedNumbers) => {
    const originalLines = structuredClone(YiShengJZMXList)
    const savedLines = withGroupNumbers({ ChuFangLX, YiShengJZMXList }).YiShengJZMXList
    expect(savedLines.map(line => line.MWeiZhi).join('')).toBe(expectedPositions)
    expect(savedLines.map(line => line.ChuFangZH)).toEqual(expectedNumbers)
    expect(YiShengJZMXList).toEqual(originalLines)
  }
)
