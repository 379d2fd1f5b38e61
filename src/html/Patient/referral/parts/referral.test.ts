import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import type { SavedReferral } from '@/script/rows/referral'
import {
  createEmptyForm,
  toReferralForm,
  formModeOf,
  toAdmissionApplication,
  toReviewConfirmation,
  sentFieldTitles,
  toSubmission,
  fieldTitles
} from './referral'

const patient = { 病人ID: '1', 科室ID: '2' }
const savedReferral: SavedReferral = {
  ID: 7,
  BingRenXM: '周建国',
  ZhuYuanKSID: 2,
  ZhuYuanKSMC: null,
  BingRenXX: '{"DianHuaHao":16100000001,"ShenFenZhen":"990101198003050011","YiBaoKH":"Y1"}',
  ZhuanSongXX: '{"ZhuanSongGJ":1}',
  JieZhenXX: null,
  BingQingGK: '{broken'
}

test('every field of a saved form comes back and goes out under its own name', () => {
  const fieldsByGroup = {
    BingRenXX: [
      'NianLing',
      'DianHuaHao',
      'ShenFenZhen',
      'JuZhuDZ',
      'JiaShuXM',
      'JiaShuDH',
      'GongZuoDW',
      'ShiMinKa',
      'YiBaoKH'
    ],
    ZhuanSongXX: [
      'ZhuanSongYY',
      'ZhuanSongPG',
      'ZhuanSongGJ',
      'ZhuanSongYS',
      'ZhuanSongDH',
      'ZhuanSongMS',
      'QiWangZYSJ'
    ],
    JieZhenXX: ['JieZhenKS', 'JieZhenLX'],
    BingQingGK: ['ChuBuZD', 'BingQingMS', 'BingRenZS', 'BingRenTZ', 'JianChaJY']
  }
  const groupTexts = Object.entries(fieldsByGroup).map(([group, fields]) => [
    group,
    JSON.stringify(fieldsAsValues(...fields))
  ])
  const form = toReferralForm({
    ...Object.fromEntries(groupTexts),
    ...fieldsAsValues('ID', 'BingRenXM', 'ZhuYuanKSID', 'ZhuYuanKSMC')
  })
  expect(toSubmission(form, { shequId: 'SheQuID' }, { 病人ID: 'BingRenID', 科室ID: 'ZhuYuanKSID' })).toEqual({
    ...fieldsAsValues(
      'BingRenID',
      'BingRenXM',
      'SheQuID',
      'ZhuYuanKSID',
      'ZhuYuanKSMC',
      ...Object.values(fieldsByGroup).flat()
    ),
    ZhenDuan: '',
    ShouJiHao: 'DianHuaHao',
    JieZhenYY: 'ZhuanSongYY',
    ChuShengRQ: undefined
  })
})

test('a submission sends the edited phone beside the loaded one, a review only the loaded one', () => {
  const form = { ...toReferralForm(savedReferral), DianHuaHao: '16100000002' }
  expect(toSubmission(form, { zhuanZhenLX: 'up' }, patient)).toMatchObject({
    DianHuaHao: '16100000002',
    ShouJiHao: '16100000001',
    ZhuanSongGJ: '1',
    ChuShengRQ: '1980-03-05 00:00:00',
    YiBaoKH: 'Y1'
  })
  expect(toReviewConfirmation(form, { zhuanZhenLX: 'down', shequId: '9101' }, '')).toMatchObject({
    RuYuanSQID: '7',
    RuYuanKSID: '2',
    LianXiDH: '16100000001',
    RuYuanBQID: '9101'
  })
  expect(toAdmissionApplication(form, {}, '1', '0009')).toMatchObject({
    ShouJiHao: '16100000001',
    XingBie: '男',
    JiuZhenKH: 'Y1'
  })
  expect(toAdmissionApplication(form, {}, '1', '0020').JiuZhenKH).toBe('')
})

test.each([
  ['submit', '0020'],
  ['review', '0020'],
  ['review', '0009']
] as const)(
  'the form to %s at hospital %s asks about changes to exactly the fields that it sends',
  (mode, hospitalId) => {
    const sentTextWith = (change: object) => {
      const form = { ...toReferralForm(savedReferral), ...change }
      return JSON.stringify(
        mode === 'submit'
          ? toSubmission(form, {}, patient)
          : [toAdmissionApplication(form, {}, '1', hospitalId), toReviewConfirmation(form, {}, '')]
      )
    }
    const sentFields = Object.entries(fieldTitles).filter(
      ([field]) => sentTextWith({ [field]: '新' }) !== sentTextWith({})
    )
    expect(sentFieldTitles(mode, hospitalId)).toEqual(Object.fromEntries(sentFields))
  }
)

test('what was never filled in is left out, also the birth date without an identity number', () => {
  const sentFields = JSON.parse(
    JSON.stringify(toSubmission(createEmptyForm('周建国'), { zhuanZhenLX: 'up' }, patient))
  )
  for (const field of ['ChuShengRQ', 'ZhuanSongGJ', 'YiBaoKH']) expect(sentFields).not.toHaveProperty(field)
})

test.each([
  ['null', 'review'],
  ['', 'review'],
  ['0', 'review'],
  ['false', 'review'],
  ['1', 'reviewed']
])('a case with the mark "%s": %s', (ShiFouSH, mode) => {
  expect(formModeOf({ laiyuan: 'ShenHe', ShiFouSH })).toBe(mode)
})
