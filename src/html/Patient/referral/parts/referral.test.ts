import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import type { SavedReferral } from '@/script/rows/referral'
import {
  emptyForm,
  loadedForm,
  modeOf,
  reviewApplication,
  reviewConfirmation,
  sentTitles,
  submission,
  titles
} from './referral'

const patient = { 病人ID: '1', 科室ID: '2' }
const saved: SavedReferral = {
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
  const groups = {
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
  const texts = Object.entries(groups).map(([group, fields]) => [
    group,
    JSON.stringify(fieldsAsValues(...fields))
  ])
  const form = loadedForm({
    ...Object.fromEntries(texts),
    ...fieldsAsValues('ID', 'BingRenXM', 'ZhuYuanKSID', 'ZhuYuanKSMC')
  })
  expect(submission(form, { shequId: 'SheQuID' }, { 病人ID: 'BingRenID', 科室ID: 'ZhuYuanKSID' })).toEqual({
    ...fieldsAsValues(
      'BingRenID',
      'BingRenXM',
      'SheQuID',
      'ZhuYuanKSID',
      'ZhuYuanKSMC',
      ...Object.values(groups).flat()
    ),
    ZhenDuan: '',
    ShouJiHao: 'DianHuaHao',
    JieZhenYY: 'ZhuanSongYY',
    ChuShengRQ: undefined
  })
})

test('a submission sends the edited phone beside the loaded one, a review only the loaded one', () => {
  const form = { ...loadedForm(saved), DianHuaHao: '16100000002' }
  expect(submission(form, { zhuanZhenLX: 'up' }, patient)).toMatchObject({
    DianHuaHao: '16100000002',
    ShouJiHao: '16100000001',
    ZhuanSongGJ: '1',
    ChuShengRQ: '1980-03-05 00:00:00',
    YiBaoKH: 'Y1'
  })
  expect(reviewConfirmation(form, { zhuanZhenLX: 'down', shequId: '9101' }, '')).toMatchObject({
    RuYuanSQID: '7',
    RuYuanKSID: '2',
    LianXiDH: '16100000001',
    RuYuanBQID: '9101'
  })
  expect(reviewApplication(form, {}, '1', '0009')).toMatchObject({
    ShouJiHao: '16100000001',
    XingBie: '男',
    JiuZhenKH: 'Y1'
  })
  expect(reviewApplication(form, {}, '1', '0020').JiuZhenKH).toBe('')
})

test.each([
  ['submit', '0020'],
  ['review', '0020'],
  ['review', '0009']
] as const)(
  'the form to %s at hospital %s asks about changes to exactly the fields that it sends',
  (mode, hospital) => {
    const postedWith = (change: object) => {
      const form = { ...loadedForm(saved), ...change }
      return JSON.stringify(
        mode === 'submit'
          ? submission(form, {}, patient)
          : [reviewApplication(form, {}, '1', hospital), reviewConfirmation(form, {}, '')]
      )
    }
    const sent = Object.entries(titles).filter(([field]) => postedWith({ [field]: '新' }) !== postedWith({}))
    expect(sentTitles(mode, hospital)).toEqual(Object.fromEntries(sent))
  }
)

test('what was never filled in is left out, also the birth date without an identity number', () => {
  const sent = JSON.parse(JSON.stringify(submission(emptyForm('周建国'), { zhuanZhenLX: 'up' }, patient)))
  for (const field of ['ChuShengRQ', 'ZhuanSongGJ', 'YiBaoKH']) expect(sent).not.toHaveProperty(field)
})

test.each([
  ['null', 'review'],
  ['', 'review'],
  ['0', 'review'],
  ['false', 'review'],
  ['1', 'reviewed']
])('a case with the mark "%s": %s', (ShiFouSH, mode) => {
  expect(modeOf({ laiyuan: 'ShenHe', ShiFouSH })).toBe(mode)
})
