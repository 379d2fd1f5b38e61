import type { PushKind } from '../src/script/rows/home'
import type { Hospital } from './hospital'
import type { Push } from './pushes'
import { requestRow, requestsFor } from './world/antibiotics/requests'
import { criticalValues } from './world/record/criticalValues'
import type { Inpatient } from './world/inpatient'
import type { Institution } from './world/institution'
import { reportRow } from './world/record/labRows'
import { labReports, labResults } from './world/record/labs'
import { approvalPush, workflowsFor } from './world/office/workflows'
import { criticalExams, examsOf } from './world/record/exams'
import type { Staff } from './world/staff'

interface Subject {
  patient: Inpatient
  now: Date
  institution: Institution
  /** Absent in a push to a whole hospital. */
  user?: Staff
}

type Sample = [title: string, text: string, extra?: (subject: Subject) => Record<string, unknown>]

const person = ({ patient: { id, name, bed } }: Subject) => ({
  BingRenID: id,
  BingRenXM: name,
  DangQianCW: bed
})

/** The header of a lab report and one of its items, a critical one if the patient has any. */
function labReport(subject: Subject) {
  const { patient, now } = subject
  const [value] = criticalValues([patient], now)
  const report = value?.report ?? labReports(patient, now)[0]
  const result = value?.result ?? labResults(patient, report)[0]
  const { ShuJuLX, JieShouNF, JieShouSJ2, ...header } = reportRow(patient, report)
  return { ...person(subject), ...header, JianYanZBMC: result.name }
}

/** The first antibiotics request that waits for the person or, if they have no ward, for the patient's doctor. */
function antibiotic({ patient, institution, user }: Subject) {
  const requests = requestsFor(institution, user?.wards.length ? user : patient.doctor)
  const request = requests.find(({ decisions, level }) => !decisions[level]) ?? requests[0]
  return { ...(request && requestRow(request, institution)) }
}

/** The first workflow that waits for the person. */
function approval({ patient, institution, user = patient.doctor }: Subject) {
  const workflows = workflowsFor(institution, user)
  return approvalPush(workflows.find(({ handlers }) => handlers.includes(user)) ?? workflows[0])
}

/** A critical exam of the patient's ward, or else the patient's first exam. */
function examReport(subject: Subject) {
  const { patient, institution, now } = subject
  const ward = institution.inpatients.filter(({ department }) => department === patient.department)
  const exam = criticalExams(ward, now)[0]?.exam ?? examsOf(patient)[0]
  return { 检查ID: exam.id, 检查项目: exam.name }
}

const lab: Sample = ['检验危急值', '有新的检验危急值，请立即处理', labReport]
const exam: Sample = ['检查危急值', '有新的检查危急值，请立即处理', examReport]
const consultation: Sample = ['图文咨询', '患者发来新的图文咨询']

const samples: Record<PushKind, Sample> = {
  危机值推送: lab,
  危急值推送: lab,
  检查危机值推送: exam,
  检查危急值推送: exam,
  血糖危急值: ['血糖危急值', '有新的血糖危急值，请立即处理', person],
  新审批推送: ['待办审批', '您有1项新的审批', approval],
  抗生素审批: ['抗生素审批', '有新的抗生素使用申请', antibiotic],
  移动签名: ['移动签名', '有新的文书等待签名', () => ({ ID: '1' })],
  新邮件推送: ['新邮件', '您有1封新邮件', () => ({ 邮件ID: '1' })],
  注册审核推送: ['注册审核', '有新的用户注册等待审核'],
  医学资讯: ['医学资讯', '您订阅的医学资讯已更新'],
  院内资讯: ['院内资讯', '医院发布了新的资讯'],
  典型病例: ['典型病例', '病例库新增典型病例'],
  医联体资讯: ['医联体资讯', '医联体发布了新的资讯'],
  意见反馈: ['意见反馈', '收到新的意见反馈'],
  意见反馈回复信息: ['意见反馈', '您的反馈有新的回复'],
  新诊间咨询推送: ['在线问诊', '有新的在线问诊患者'],
  新诊间图文咨询推送: consultation,
  门诊聊天信息: consultation,
  新诊间复诊配药推送: ['复诊配药', '有新的复诊配药申请'],
  咨询问诊申请: ['咨询问诊', '有新的咨询问诊申请'],
  咨询问诊消息回复: ['咨询问诊', '咨询问诊有新的回复'],
  患者问诊消息: ['患者问诊', '患者发来新的问诊消息']
}
export const pushKinds = Object.keys(samples) as PushKind[]

/** A push of that kind about a patient of the person's ward, if possible one with a critical value. */
export function samplePush({ world, clock }: Hospital, to: string, kind: PushKind): Push {
  const now = clock.now()
  const institution = world.institution(to.split('_')[0])
  const user = world.person(to)
  const ward = user?.wards[0]
  const patients = institution.inpatients
    .filter(({ department }) => !ward || department === ward)
    .slice(0, 40)
  const patient = criticalValues(patients, now)[0]?.patient ?? patients[0]
  const [title, text, extra] = samples[kind]
  return { title, text, extra: { 新消息模块: kind, ...extra?.({ patient, now, institution, user }) } }
}
