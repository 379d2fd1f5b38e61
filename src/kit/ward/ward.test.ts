import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { hasCareLevel } from './careLevels'
import { offeredQueryTypes } from './queryTypes'
import { dayCountText } from './rowTexts'
import { chooseDepartment, storedDepartmentOf } from './selection'
import { startedDays } from './startedDays'
import { careLevelTagOf } from './tags'

beforeEach(() => storage.keys().forEach(storage.remove))

test.each([
  ['2026-12-26 09:00:00', 1],
  ['2026/12/25 09:00:01', 1],
  ['2026-12-25 09:00:00', 2],
  [`/Date(${new Date(2026, 11, 25, 3).getTime()}+0800)/`, 2],
  ['', 0],
  [undefined, 0],
  ['unknown', 0]
])('admitted %s: day %i of the stay', (admitted, days) => {
  expect(startedDays(admitted, new Date(2026, 11, 26, 9))).toBe(days)
})

test.each([
  [12, '12天'],
  ['12天', '12天'],
  ['3天5小时', '3天5小时'],
  [null, '']
])('%j days in hospital read %j', (days, text) => expect(dayCountText(days)).toBe(text))

test.each([
  [0, '特级'],
  ['0', '特级'],
  [3, '三级'],
  ['', undefined],
  [null, undefined],
  [4, undefined]
])('care level %j is %s', (HuLiJB, text) => expect(careLevelTagOf(HuLiJB)?.text).toBe(text))

test('every tag of a colour counts for its care level', () => {
  const herbs = [{ text: '草药', colour: 'tagDivGreen' as const }]
  expect(['全部', '', '二级护理', '一级护理', '病危'].filter(level => hasCareLevel(herbs, level))).toEqual([
    '全部',
    '',
    '二级护理'
  ])
  const critical = [{ text: '病危', colour: 'tagDivRed2' as const, tagCode: 'bingwei' as const }]
  expect(['特级护理', '病危', '病重'].filter(level => hasCareLevel(critical, level))).toEqual(['病危'])
})

test.each([
  ['0020', { 住院病人按管床医生查看: 1 }, 1, [3, 2, 4]],
  ['0003', {}, 1, [3, 2, 10]],
  ['1021', {}, 1, [3, 2, 5]],
  ['2039', {}, 1, [3]],
  ['8002', {}, '1', [3, 2, 11]],
  ['8002', {}, 0, [3, 2]]
])('hospital %s offers its query types', (hospital, parameters, ShiFouCKQB, types) => {
  storage.set('CS_HospitalID', hospital)
  storage.set('YiYuanDZCS', JSON.stringify(parameters))
  storage.set('ShiFouCKQB', ShiFouCKQB)
  expect(offeredQueryTypes()).toEqual(types)
})

test('each list and campus of hospital 0009 keeps a department; other hospitals have one for all', () => {
  const heart = { KeShiID: '1', KeShiMC: '心内科' }
  storage.set('CS_HospitalID', '0009')
  storage.set('lanXiChuYuanBRYuanQu', 2)
  chooseDepartment('chuYuan', heart)
  expect(storage.get('lanXiChuYuanBRDangQianKsMC2')).toBe('心内科')
  expect(storedDepartmentOf('zhuYuan').KeShiID).toBe('')
  expect(storage.get('dangQianKsId')).toBeUndefined()

  storage.set('CS_HospitalID', '0020')
  chooseDepartment('chuYuan', heart)
  expect(storedDepartmentOf('zhuYuan')).toEqual(heart)
})
