import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { getActionUrl, isDevelopMode, type ActionKey } from './actions'
import { actionGroups, irregularPaths, irregularSecondPaths } from './actionTable'

beforeEach(() => {
  system.debug = true
  storage.keys().forEach(storage.remove)
  storage.set('CS_ServicerURL', 'https://main/')
})

test('no action is listed twice', () => {
  const keys = [
    ...actionGroups.flatMap(group => group.keys as readonly string[]),
    ...Object.keys(irregularPaths),
    ...Object.keys(irregularSecondPaths)
  ]
  expect(keys.filter((key, i) => keys.indexOf(key) !== i)).toEqual([])
})

test.each<[ActionKey, string]>([
  ['SaveGongGaoXX', 'https://main/API_YiDongZJ.svc/SaveGongGaoXX'],
  ['moduleClickedLog', 'https://main/API_YongHuGL.svc/SaveMoKuaiSY'],
  ['GetChuangWeiSYMX', 'https://main/API_BingRenYW.svc/GetChuangWeiSYMX'],
  ['GetHospitalRulesList', '/hospital/main/service2/HospitalRules/GetHospitalRulesList'],
  ['getPatientDetail', '/hospital/main/service2/Patient/GetPatientDetail']
])('%s', (key, address) => expect(getActionUrl()[key]).toBe(address))

test('a key that is not in the table has no address', () => {
  expect((getActionUrl() as Record<string, string>).toString).toBeUndefined()
})

test.each([
  ['true', 'https://test/', true, 'https://test/'],
  ['true', '', true, ''],
  ['', 'https://test/', true, 'https://main/'],
  // A debug build has run on this phone before.
  ['true', 'https://test/', false, 'https://main/']
])('developer mode %s with the test service %s, debug build %s: asks %s', (mode, test, debug, base) => {
  system.debug = debug
  storage.set('CS_DevelopMode', mode)
  storage.set('CS_ServicerTestURL', test)
  expect(isDevelopMode()).toBe(base !== 'https://main/')
  expect(getActionUrl().YongHuDL).toBe(`${base}API_YongHuGL.svc/YongHuDL`)
  expect(getActionUrl().GetInspectList).toBe('/hospital/main/service2/JianChaKd/GetInspectList')
})

test('without a stored address the built-in one is used', () => {
  storage.remove('CS_ServicerURL')
  expect(getActionUrl().YongHuDL).toBe('/hospital/main/service/API_YongHuGL.svc/YongHuDL')
})
