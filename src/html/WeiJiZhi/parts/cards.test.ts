import { expect, test } from 'vitest'
import { toExamCard, toLabCard, patientText } from './cards'
import { parseOfferedKinds } from './kinds'

test.each([
  ['', ['检验', '检查']],
  ['检查,检验', ['检验', '检查']],
  ['检验', ['检验']],
  ['检查', ['检查']],
  ['病理', ['检查']]
])('the setting "%s" offers %j', (setting, kinds) => expect(parseOfferedKinds(setting)).toEqual(kinds))

const lab = { JiLuXH: 1, DangQianKS: '急诊', DangQianCW: 12, BingRenXM: '王明', BingAnHao: 'A7' }
const exam = { ShenQingKS: '骨科', ChuangWeiHao: '03', BingRenXM: '李华', BingRenID: 55 }

test.each([
  [toLabCard({ ...lab, JiuZhenLX: 1 }), true, '门诊 — 急诊 — 王明(A7)'],
  [toLabCard({ ...lab, JiuZhenLX: '2' }), true, '住院 — 急诊 — 12床 — 王明(A7)'],
  [toExamCard({ ...exam, ZhuYuanBZ: 0 }), true, '门诊 — 骨科 — 李华(55)'],
  [toExamCard({ ...exam, ZhuYuanBZ: '1' }), false, '住院 — 03床 — 李华(55)'],
  [toExamCard({ ...exam, ZhuYuanBZ: null }), false, '03床 — 李华(55)']
])('card %# says who and where', (card, showsDepartment, line) => {
  expect(patientText(card, showsDepartment)).toBe(line)
})
