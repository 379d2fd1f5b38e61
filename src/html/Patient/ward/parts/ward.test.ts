import { beforeEach, expect, test } from 'vitest'
import { splitCounts } from '@/kit/ward/counts'
import type { InfectionRecord, WardPatient } from '@/script/rows/ward'
import { storage } from '@/shell/storage'
import { toCountLineTexts } from './countLineTexts'
import { clinicalStateText, sortInfections } from './infections'
import { countOfLevel, countPatients } from './wardCounts'
import { toWardEntry } from './wardEntry'

beforeEach(() => storage.keys().forEach(storage.remove))
const setHospital = (hospitalId: string) => storage.set('CS_HospitalID', hospitalId)

const createRow = (BingRenID: string, BingRenXM: string, otherFields: Partial<WardPatient> = {}) => ({
  BingRenID,
  BingRenXM,
  ...otherFields
})
const patient = createRow('1', '周建国')

test.each<[string, WardPatient[], WardPatient[], object]>([
  [
    'beds, then dialysis',
    [patient, createRow('CW', '45'), createRow('XT', '7')],
    [patient],
    { CW: 45, XT: 7 }
  ],
  ['dialysis among patients', [createRow('XT', '7'), patient], [patient], { XT: 7 }],
  [
    'only the last of the three totals',
    [patient, createRow('QY', '650'), createRow('CW', '45')],
    [patient, createRow('QY', '650')],
    { CW: 45 }
  ],
  [
    'total and admissions anywhere',
    [createRow('ZongShu', '120'), patient, createRow('JinRiRY', '6')],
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
])('hospital %s marks %j with %j', (hospitalId, fields, texts) => {
  setHospital(hospitalId)
  const { tags } = toWardEntry(createRow('1', '周建国', { ZhuYuanTS: 3, ...fields }))
  expect(tags.map(({ text }) => text)).toEqual(texts)
})

test('the first level of care is red at hospital 1021 alone', () => {
  const firstTagColour = () =>
    toWardEntry(createRow('1', '周建国', { HuLiJB: 1, ZhuYuanTS: 3 })).tags[0]?.colour
  expect(firstTagColour()).toBe('tagDivBlue')
  setHospital('1021')
  expect(firstTagColour()).toBe('tagDivRed')
})

test('a patient admitted today counts as new, also without a number of days', () => {
  const now = new Date(2026, 11, 26, 9)
  const { daysInHospital, tags } = toWardEntry(
    createRow('1', '周建国', { RuYuanRQ: '2026-12-26 07:30:00' }),
    1,
    now
  )
  expect([daysInHospital, tags[0]?.tagCode]).toEqual([1, 'newbr'])
})

const createQuery = (name: string, ChaXunLX = 1, KeShiID = '') => ({
  ChaXunLX,
  department: { KeShiID, KeShiMC: name },
  heading: name
})
const createListState = (patients: WardPatient[], changes = {}) => {
  const entries = patients.map(item => toWardEntry(item))
  return {
    entries,
    visibleEntries: entries,
    careLevel: '',
    query: createQuery(''),
    excludesNewborns: false,
    ...changes
  }
}

test('newborns are counted by the rules of the hospital', () => {
  const patients = [
    createRow('1', '秦诗琪', { YingErID: '0' }),
    createRow('2', '秦诗琪之女', { YingErID: '7' }),
    createRow('3', '史雅楠', { YingErID: '0' })
  ]
  const countWith = (changes = {}) => countPatients(createListState(patients, changes)).Num
  expect(countWith()).toBe(3)
  expect(countWith({ excludesNewborns: true })).toBe(2)
  expect(
    countWith({ excludesNewborns: true, visibleEntries: [toWardEntry(patients[0])], careLevel: '病危' })
  ).toBe(1)
  setHospital('6001')
  const maternityQuery = createQuery('产科', 1, '10050402')
  expect(countWith({ query: maternityQuery })).toBe(2)
  expect(countWith({ query: maternityQuery, careLevel: '二级护理' })).toBe(3)
})

test('the count line of hospital 0009 shows beds, patients and Y beds', () => {
  setHospital('0009')
  const patients = Array.from({ length: 40 }, (_, index) =>
    createRow(String(index), '王芳', { ChuangHao: index < 3 ? `Y${index}` : '12' })
  )
  const cardiology = { whose: createQuery('心血管内科'), careLevel: '全部' }
  const counts = { ...cardiology, ...countPatients(createListState(patients)), CWNum: 45 }
  expect(toCountLineTexts(counts).join('')).toBe('心血管内科：床位45张，在院37人，Y床3人')
  expect(toCountLineTexts({ ...cardiology, careLevel: '一级护理', Num: 0 }).join('')).toBe(
    '心血管内科 一级护理：0人'
  )
})

test('hospital 8002 sends counts by care level, but not of the critically ill', () => {
  setHospital('8002')
  const countsRow = createRow('ZongShu', '650', { KeShiMC: '230' })
  const countLineFor = (careLevel: string) =>
    toCountLineTexts({
      whose: createQuery('全部病人', 11),
      careLevel,
      Num: 9,
      xiPuZongShu: countOfLevel(countsRow, careLevel)
    }).join('')
  expect(['全部', '二级护理', '病危'].map(countLineFor)).toEqual([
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
  expect(clinicalStateText({ REPORT_CONTENT } as InfectionRecord)).toBe(text)
})

test('infections in the marked state come first, then the newest', () => {
  const createRecord = (STATE: string, day: string) =>
    ({ STATE, INFECTED_TIME: `/Date(${new Date(`${day}T08:00`).getTime()})/` }) as InfectionRecord
  const records = [
    createRecord('确认', '2024-03-01'),
    createRecord('疑似', '2024-02-01'),
    createRecord('疑似', '2024-03-05')
  ]
  expect(sortInfections(records, '疑似').map(infection => infection.INFECTED_TIME)).toEqual([
    '2024-03-05',
    '2024-02-01',
    '2024-03-01'
  ])
})
