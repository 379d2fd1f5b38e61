import { beforeEach, expect, test } from 'vitest'
import { splitCounts } from '@/kit/ward/counts'
import type { InfectionRecord, WardPatient } from '@/script/rows/ward'
import { storage } from '@/shell/storage'
import { countText } from './countText'
import { clinicalState, sortInfections } from './infections'
import { countOfLevel, countPatients } from './wardCounts'
import { wardEntry } from './wardEntry'

beforeEach(() => storage.keys().forEach(storage.remove))
const at = (hospital: string) => storage.set('CS_HospitalID', hospital)

const row = (BingRenID: string, BingRenXM: string, more: Partial<WardPatient> = {}) => ({
  BingRenID,
  BingRenXM,
  ...more
})
const patient = row('1', '周建国')

test.each<[string, WardPatient[], WardPatient[], object]>([
  ['beds, then dialysis', [patient, row('CW', '45'), row('XT', '7')], [patient], { CW: 45, XT: 7 }],
  ['dialysis among patients', [row('XT', '7'), patient], [patient], { XT: 7 }],
  [
    'only the last of the three totals',
    [patient, row('QY', '650'), row('CW', '45')],
    [patient, row('QY', '650')],
    { CW: 45 }
  ],
  [
    'total and admissions anywhere',
    [row('ZongShu', '120'), patient, row('JinRiRY', '6')],
    [patient],
    { ZongShu: 120, JinRiRY: 6 }
  ],
  ['nothing', [], [], {}]
])('counts in an answer: %s', (_, answer, patients, counts) => {
  expect(splitCounts(answer)).toEqual({ patients, counts })
})

test.each<[string, Partial<WardPatient>, string[]]>([
  [
    '0020',
    { HuLiJB: '1', VTE: '中危', WeiZhongQK: '病重', ShouShuQK: '术后3天' },
    ['一级', 'VTE', '病重', '术后3天']
  ],
  ['0020', { HuLiJB: '', zry: 15, CaoYao: '1', GanRan: '有', ZhuanKeBZ: 1 }, ['草药', '15']],
  ['0020', { ZhuYuanTS: '1天' }, ['新入院']],
  ['0009', { GanRan: '有', BingLiSX: 2 }, ['有', '天数2']],
  ['0009', { BingLiSX: '0' }, []],
  ['3020', { ZhuanKeBZ: '1' }, ['新入科']]
])('hospital %s marks %j with %j', (hospital, fields, texts) => {
  at(hospital)
  const { tags } = wardEntry(row('1', '周建国', { ZhuYuanTS: 3, ...fields }))
  expect(tags.map(({ text }) => text)).toEqual(texts)
})

test('the first level of care is red at hospital 1021 alone', () => {
  const colour = () => wardEntry(row('1', '周建国', { HuLiJB: 1, ZhuYuanTS: 3 })).tags[0]?.colour
  expect(colour()).toBe('tagDivBlue')
  at('1021')
  expect(colour()).toBe('tagDivRed')
})

test('a patient admitted today counts as new, also without a number of days', () => {
  const now = new Date(2026, 11, 26, 9)
  const { days, tags } = wardEntry(row('1', '周建国', { RuYuanRQ: '2026-12-26 07:30:00' }), 1, now)
  expect([days, tags[0]?.mark]).toEqual([1, 'newbr'])
})

const whose = (name: string, ChaXunLX = 1, KeShiID = '') => ({
  ChaXunLX,
  department: { KeShiID, KeShiMC: name },
  name
})
const listed = (patients: WardPatient[], more = {}) => {
  const entries = patients.map(one => wardEntry(one))
  return { entries, shown: entries, careLevel: '', whose: whose(''), withoutNewborns: false, ...more }
}

test('newborns are counted by the rules of the hospital', () => {
  const family = [
    row('1', '秦诗琪', { YingErID: '0' }),
    row('2', '秦诗琪之女', { YingErID: '7' }),
    row('3', '史雅楠', { YingErID: '0' })
  ]
  const count = (more = {}) => countPatients(listed(family, more)).Num
  expect(count()).toBe(3)
  expect(count({ withoutNewborns: true })).toBe(2)
  expect(count({ withoutNewborns: true, shown: [wardEntry(family[0])], careLevel: '病危' })).toBe(1)
  at('6001')
  const maternity = whose('产科', 1, '10050402')
  expect(count({ whose: maternity })).toBe(2)
  expect(count({ whose: maternity, careLevel: '二级护理' })).toBe(3)
})

test('the count line of hospital 0009 shows beds, patients and Y beds', () => {
  at('0009')
  const beds = Array.from({ length: 40 }, (_, n) =>
    row(String(n), '王芳', { ChuangHao: n < 3 ? `Y${n}` : '12' })
  )
  const cardiology = { whose: whose('心血管内科'), careLevel: '全部' }
  const counts = { ...cardiology, ...countPatients(listed(beds)), CWNum: 45 }
  expect(countText(counts).join('')).toBe('心血管内科：床位45张，在院37人，Y床3人')
  expect(countText({ ...cardiology, careLevel: '一级护理', Num: 0 }).join('')).toBe(
    '心血管内科 一级护理：0人'
  )
})

test('hospital 8002 sends counts by care level, but not of the critically ill', () => {
  at('8002')
  const record = row('ZongShu', '650', { KeShiMC: '230' })
  const text = (careLevel: string) =>
    countText({
      whose: whose('全部病人', 11),
      careLevel,
      Num: 9,
      xiPuZongShu: countOfLevel(record, careLevel)
    }).join('')
  expect(['全部', '二级护理', '病危'].map(text)).toEqual([
    '全部病人：650人',
    '全部病人 二级护理：230人',
    '全部病人 病危：9人'
  ])
})

test.each([
  [null, '待处理'],
  ['', '待处理'],
  [0, '排除感染'],
  ['1', '确认感染']
])('the ward that has answered %o about an infection: %s', (REPORT_CONTENT, text) => {
  expect(clinicalState({ REPORT_CONTENT } as InfectionRecord)).toBe(text)
})

test('infections in the marked state come first, then the newest', () => {
  const record = (STATE: string, day: string) =>
    ({ STATE, INFECTED_TIME: `/Date(${new Date(`${day}T08:00`).getTime()})/` }) as InfectionRecord
  const records = [record('确认', '2024-03-01'), record('疑似', '2024-02-01'), record('疑似', '2024-03-05')]
  expect(sortInfections(records, '疑似').map(one => one.INFECTED_TIME)).toEqual([
    '2024-03-05',
    '2024-02-01',
    '2024-03-01'
  ])
})
