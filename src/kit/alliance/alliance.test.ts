import { expect, test, vi } from 'vitest'
import type { FollowedPatientRow } from '@/script/rows/followUp'
import { storage } from '@/shell/storage'
import { firstPagePathOf, findHospitalId } from './flow'
import { passesFilter } from './ownPatients'
import { ageText, hasParentsNumber, withPresentAge, type AlliancePatient } from './patient'
import { letterSectionsOf } from './patientFilter'

test('a letter that comes again begins a section of its own', () => {
  expect(letterSectionsOf([...'AABA'].map(PinYinMa => ({ PinYinMa })))).toEqual([
    { letter: 'A', index: 0 },
    { letter: 'B', index: 2 },
    { letter: 'A', index: 3 }
  ])
})

test.each([
  [0, '0010', 'GuaHaoKsListContainer'],
  [1, '0020', 'JianChaKdContainer'],
  ['1', '0010', 'LanXiJianChaKdContainer'],
  [2, '0009', 'YuYueZyContainer'],
  [6, '0020', 'HuiZhenContainer'],
  [3, '0020', undefined],
  [undefined, '0020', undefined]
])('flow %s at %s begins with %s', (flow, hospitalId, page) => {
  expect(firstPagePathOf(flow, hospitalId)?.split('/').at(-1)).toBe(page)
})

test.each([
  ['桐川市人民医院', ''],
  [' 桐川市人民医院（松岗院区） ', ''],
  ['桐川市人民医院东院', ''],
  ['桐川市人民医院（北湖分院）', '0010'],
  ['桐川市人民医院北湖分院南院区', '0010'],
  ['槐荫社区卫生服务中心', '9101'],
  ['望江县中医院', '0008'],
  ['望江县中医院中心院区', '0008'],
  ['澄江县中心医院北院', '0016'],
  ['云溪市妇幼保健院北院', '0014'],
  ['云溪市妇幼保健院', undefined],
  ['桐川市人民医院西山分院', undefined],
  ['桐川市人民医院西山分院南院区', undefined],
  ['桐川市人民', undefined],
  ['北湖分院', undefined],
  ['澄江医院', undefined],
  ['', undefined],
  [null, undefined]
])('a record of "%s" belongs to hospital %s', (name, hospitalId) => {
  storage.set('CS_SheQuID', '9101')
  storage.set('SheQuMC', '槐荫社区卫生服务中心')
  storage.set('YiYuanListJSON', [
    { YiYuanID: '0010', YiYuanMC: '桐川市人民医院北湖分院' },
    { YiYuanID: '0008', YiYuanMC: '望江县中医院（东院）' },
    { YiYuanID: '0018', YiYuanMC: '澄江县中心医院南门诊部' },
    { YiYuanID: '0016', YiYuanMC: '澄江县中心医院' },
    { YiYuanID: '0013', YiYuanMC: '云溪市妇幼保健院南院' },
    { YiYuanID: '0014', YiYuanMC: '云溪市妇幼保健院北院' },
    { YiYuanID: '0011', YiYuanMC: null },
    { YiYuanID: null, YiYuanMC: '澄江医院' }
  ])
  for (const ownName of ['桐川市人民医院', '桐川市人民医院老院区']) {
    storage.set('YiYuanMC', ownName)
    expect(findHospitalId(name)).toBe(hospitalId)
  }
})

test.each([
  [{}, ['王一', '王二', null]],
  [{ key: '王' }, ['王一', '王二']],
  [{ check: true, biaoQian: null }, ['王一', null]],
  [{ biaoQian: '0' }, ['王一', '王二']],
  [{ check: true, biaoQian: '0' }, ['王一']]
])('own patients filtered by %j', (filter, names) => {
  const patients = [
    { XingMing: '王一', GuanZhu: '1', BiaoQianList: [{ BiaoQianID: 0 }] },
    { XingMing: '王二', GuanZhu: 0, BiaoQianList: [{ BiaoQianID: '0' }] },
    { XingMing: null, GuanZhu: 1, BiaoQianList: null }
  ] as FollowedPatientRow[]
  expect(patients.filter(one => passesFilter(one, filter)).map(one => one.XingMing)).toEqual(names)
})

test('an age has its unit once', () => {
  expect([45, '45岁', '8月', null].map(ageText)).toEqual(['45岁', '45岁', '8月', ''])
})

test.each([
  ['an infant of two years ago', '8月', '990101202403050021', '2岁'],
  ['a newborn of two years ago', '20天', '990101202403050021', '2岁'],
  ['an infant', '13个月', '990101202504200021', '13个月'],
  ['a child of three years ago', '2岁3月', '990101202102050021', '5岁'],
  ["a child with its mother's number", 9, '990101199803050021', 9],
  ['an adult', 45, '990101197803050021', '48'],
  ['an adult without a number', '45岁', null, '45岁'],
  ['somebody without an age', null, '990101202403050021', null]
])('%s, entered as %j with the number %s, is shown as %j', (_, NianLing, ShenFenZH, presentAge) => {
  vi.setSystemTime(new Date(2026, 5, 1))
  expect(withPresentAge({ NianLing, ShenFenZH }).NianLing).toBe(presentAge)
})

test('only a child can be registered with a parent’s number', () => {
  const seemsParents = (患者年龄: string) =>
    hasParentsNumber({ 患者年龄, 患者身份证号: '990101196003050021' } as AlliancePatient)
  expect(['8月', '9', '45岁', ''].map(seemsParents)).toEqual([true, true, false, false])
})
