import { ageText } from '@/kit/alliance/patient'
import { IdCard } from '@/script/identity'
import { asCode, asNumber, asText } from '@/script/serviceValue'
import type { AlliancePatientRecord, KnownPerson, RecognisedCard } from '@/script/rows/registry'

/** The form's fields, filled from a record. The service needs them in this order. */
export const toPatientForm = (record: Partial<AlliancePatientRecord> = {}) => ({
  XingMing: asText(record.XingMing),
  XingBie: asCode(record.XingBie),
  NianLing: asText(record.NianLing),
  ShouJiHao: asText(record.ShouJiHao),
  JiuZhenKH: asText(record.JiuZhenKH),
  ShenFenZH: asText(record.ShenFenZH),
  JiaTingDZ: asText(record.JiaTingDZ),
  LianXiRen: asText(record.LianXiRen),
  GuanXi: asText(record.GuanXi),
  LianXiRDH: asText(record.LianXiRDH)
})
export type PatientForm = ReturnType<typeof toPatientForm>

export const fieldTitles = {
  ShenFenZH: '身份证号',
  XingMing: '姓名',
  XingBie: '性别',
  NianLing: '年龄',
  ShouJiHao: '手机号',
  JiaTingDZ: '家庭地址',
  LianXiRen: '联系人',
  GuanXi: '关系',
  LianXiRDH: '联系人电话'
}

/**
 * The fields to fill in from a found record. If its name doesn't begin with the typed one, there are none, because
 * phone and card would be another person's. If only the contact's name differs, the contact's fields are left out.
 */
export function fieldsFromRecord(
  person: KnownPerson,
  typedForm: PatientForm
): Partial<PatientForm> | undefined {
  const record = toPatientForm({ ...person, XingMing: person.BingRenXM })
  const { LianXiRen, GuanXi, LianXiRDH, ...recordWithoutContact } = record
  if (recordWithoutContact.XingMing && !recordWithoutContact.XingMing.startsWith(typedForm.XingMing)) return
  return LianXiRen.startsWith(typedForm.LianXiRen) ? record : recordWithoutContact
}

export const fieldsFromIdentity = (identityNumber: string) => ({
  XingBie: IdCard(identityNumber, 2),
  NianLing: ageText(IdCard(identityNumber, 3))
})

export const fieldsFromCard = ({ name, sex, id_number, address }: RecognisedCard) => ({
  XingMing: asText(name),
  XingBie: asText(sex),
  NianLing: fieldsFromIdentity(asText(id_number)).NianLing,
  JiaTingDZ: asText(address)
})

type Rules = [broken: boolean, text: string][]

export const newPatientRulesOf = (form: PatientForm): Rules => [
  [!form.XingMing, '带*的为必填项,请填写姓名'],
  [!['男', '女'].includes(form.XingBie), '性别必须为“男”或者“女”'],
  [!form.NianLing, '带*的为必填项,请填写年龄'],
  [!form.ShouJiHao, '带*的为必填项,请填写手机号'],
  [form.ShenFenZH.length < 18 && form.ShenFenZH.length !== 15, '身份证号填写有误！'],
  [!form.JiaTingDZ, '带*的为必填项,请填写家庭地址']
]

export const changedPatientRulesOf = (form: PatientForm): Rules => [
  [!form.XingMing, '带*的为必填项,请填写姓名'],
  [!form.NianLing.trim() || (asNumber(form.NianLing) ?? 1) <= 0, '带*的为必填项,请填写年龄'],
  [!form.ShouJiHao, '带*的为必填项,请填写手机号'],
  [!form.ShenFenZH, '带*的为必填项,请填写身份证号'],
  [!form.JiaTingDZ, '带*的为必填项,请填写家庭地址']
]
