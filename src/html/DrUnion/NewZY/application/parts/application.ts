import type { Community } from '@/kit/alliance/community'
import { IdCard } from '@/script/identity'
import { asText } from '@/script/serviceValue'
import type { PatientWithContact } from '@/script/rows/admission'

/** The fields that the doctor fills in. */
export const createAdmissionForm = () => ({
  LinChuangZD: '',
  RuYuanBQ: '',
  RuYuanKS: '',
  RuYuanBQID: '',
  RuYuanKSID: '',
  BingLiID: '',
  YuYueZYSJ: ''
})

export const patientRulesOf = (patient: PatientWithContact): [boolean, string][] => [
  [!asText(patient.XingMing), '姓名不能为空！'],
  [!asText(patient.XingBie), '性别不能为空！'],
  [!asText(patient.NianLing), '年龄不能为空！'],
  [!asText(patient.ShouJiHao), '手机号不能为空！'],
  [!asText(patient.ShenFenZH).trim(), '身份证号不能为空！'],
  [!asText(patient.JiaTingDZ), '家庭住址不能为空！']
]

export const toAdmissionApplication = (
  YiYuanID: string,
  community: Community,
  patient: PatientWithContact,
  admissionForm: ReturnType<typeof createAdmissionForm>
) => ({
  YiYuanID,
  SheQuID: community.SheQuID,
  ShenQingSQ: community.SheQuMC,
  HuanZheID: asText(patient.HuanZheID),
  XingMing: asText(patient.XingMing),
  XingBie: asText(patient.XingBie),
  NianLing: asText(patient.NianLing),
  ShouJiHao: asText(patient.ShouJiHao),
  JiuZhenKH: asText(patient.JiuZhenKH),
  ShenFenZH: asText(patient.ShenFenZH),
  ChuShengRQ: IdCard(asText(patient.ShenFenZH), 1),
  JiaTingZZ: asText(patient.JiaTingDZ),
  LianXiRen: asText(patient.LianXiRen),
  GuanXi: asText(patient.GuanXi),
  LianXiDH: asText(patient.LianXiRDH),
  BeiZhu: '',
  ...admissionForm
})
