import { expect, test } from 'vitest'
import type { KnownPerson } from '@/script/rows/registry'
import {
  toPatientForm,
  fieldsFromIdentity,
  fieldsFromRecord,
  changedPatientRulesOf,
  newPatientRulesOf
} from './patientForm'

const completeRecord = {
  XingMing: '王一',
  XingBie: '男',
  NianLing: '45岁',
  ShouJiHao: 163,
  ShenFenZH: '1'.repeat(18),
  JiaTingDZ: '槐荫路'
}
const firstProblemOf = (rules: [boolean, string][]) => rules.find(([broken]) => broken)?.[1]

test.each([
  [{}, undefined, undefined],
  [{ XingMing: '', NianLing: '' }, '带*的为必填项,请填写姓名', '带*的为必填项,请填写姓名'],
  [{ XingBie: null }, '性别必须为“男”或者“女”', undefined],
  [{ NianLing: '0' }, undefined, '带*的为必填项,请填写年龄'],
  [{ NianLing: ' ' }, undefined, '带*的为必填项,请填写年龄'],
  [{ ShenFenZH: '1'.repeat(17) }, '身份证号填写有误！', undefined],
  [{ ShenFenZH: '1'.repeat(15) }, undefined, undefined],
  [{ ShenFenZH: '1'.repeat(19) }, undefined, undefined]
])('%j as a new and as a changed patient', (changedFields, newPatientProblem, changedPatientProblem) => {
  const form = toPatientForm({ ...completeRecord, ...changedFields })
  expect([firstProblemOf(newPatientRulesOf(form)), firstProblemOf(changedPatientRulesOf(form))]).toEqual([
    newPatientProblem,
    changedPatientProblem
  ])
})

test('a number without a day of birth gives no age', () => {
  expect(fieldsFromIdentity('990101195813120348')).toEqual({ XingBie: '', NianLing: '' })
})

test.each([
  ['', '', ['K1', '139']],
  ['王', '王', ['K1', '139']],
  ['王一', '李四', ['K1', undefined]],
  ['李四', '', [undefined, undefined]]
])(
  'a record adds to the typed names "%s" and "%s" only what is theirs',
  (XingMing, LianXiRen, addedTexts) => {
    const person = { ShiFouCF: 0, BingRenXM: '王一', JiuZhenKH: 'K1', LianXiRen: '王二', LianXiRDH: 139 }
    const foundFields = fieldsFromRecord(person as KnownPerson, toPatientForm({ XingMing, LianXiRen }))
    expect([foundFields?.JiuZhenKH, foundFields?.LianXiRDH]).toEqual(addedTexts)
  }
)
