import type { PushKind } from '../src/script/rows/home'
import type { Hospital } from './hospital'
import type { Push } from './pushes'
import { toRequestRow, antibioticRequestsFor } from './world/antibiotics/requests'
import { criticalValuesOf } from './world/record/criticalValues'
import type { Patient } from './world/patient'
import type { Institution } from './world/institution'
import { toReportRow } from './world/record/labRows'
import { labReportsOf, labResultsOf } from './world/record/labs'
import { pushFieldsOf, allWorkflowsWithSamplesFor } from './world/office/workflows'
import { criticalExamsOf, examsOf } from './world/record/exams'
import type { Staff } from './world/staff'

interface PushContext {
  patient: Patient
  now: Date
  institution: Institution
  /** Absent in a push to a whole hospital. */
  user?: Staff
}

type PushTemplate = [title: string, text: string, extra?: (context: PushContext) => Record<string, unknown>]

const patientFieldsOf = ({ patient: { id, name, bed } }: PushContext) => ({
  BingRenID: id,
  BingRenXM: name,
  DangQianCW: bed
})

/** The header of a lab report and one of its items, a critical one if the patient has any. */
function labReportFieldsOf(context: PushContext) {
  const { patient, now } = context
  const [criticalValue] = criticalValuesOf([patient], now)
  const report = criticalValue?.report ?? labReportsOf(patient, now)[0]
  const result = criticalValue?.result ?? labResultsOf(patient, report)[0]
  const { ShuJuLX, JieShouNF, JieShouSJ2, ...header } = toReportRow(patient, report)
  return { ...patientFieldsOf(context), ...header, JianYanZBMC: result.name }
}

/** The first antibiotics request that waits for the person or, if they see no inpatients, for the patient's doctor. */
function antibioticRequestFieldsOf({ patient, institution, user }: PushContext) {
  const requests = antibioticRequestsFor(institution, user?.visibleDepartments.length ? user : patient.doctor)
  const request = requests.find(({ decisions, approvalLevel: level }) => !decisions[level]) ?? requests[0]
  return { ...(request && toRequestRow(request, institution)) }
}

/** The first workflow that waits for the person. */
function approvalFieldsOf({ patient, institution, user = patient.doctor }: PushContext) {
  const workflows = allWorkflowsWithSamplesFor(institution, user)
  return pushFieldsOf(workflows.find(({ handlers }) => handlers.includes(user)) ?? workflows[0])
}

/** A critical exam of the patient's ward, or else the patient's first exam. */
function examReportFieldsOf(context: PushContext) {
  const { patient, institution, now } = context
  const wardPatients = institution.inpatients.filter(({ department }) => department === patient.department)
  const exam = criticalExamsOf(wardPatients, now)[0]?.exam ?? examsOf(patient)[0]
  return { 检查ID: exam.id, 检查项目: exam.name }
}

const labPushTemplate: PushTemplate = ['检验危急值', '有新的检验危急值，请立即处理', labReportFieldsOf]
const examPushTemplate: PushTemplate = ['检查危急值', '有新的检查危急值，请立即处理', examReportFieldsOf]
const patientChatPushTemplate: PushTemplate = ['图文咨询', '患者发来新的图文咨询']

const pushTemplates: Record<PushKind, PushTemplate> = {
  危机值推送: labPushTemplate,
  危急值推送: labPushTemplate,
  检查危机值推送: examPushTemplate,
  检查危急值推送: examPushTemplate,
  血糖危急值: ['血糖危急值', '有新的血糖危急值，请立即处理', patientFieldsOf],
  新审批推送: ['待办审批', '您有1项新的审批', approvalFieldsOf],
  抗生素审批: ['抗生素审批', '有新的抗生素使用申请', antibioticRequestFieldsOf],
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
  新诊间图文咨询推送: patientChatPushTemplate,
  门诊聊天信息: patientChatPushTemplate,
  新诊间复诊配药推送: ['复诊配药', '有新的复诊配药申请'],
  咨询问诊申请: ['咨询问诊', '有新的咨询问诊申请'],
  咨询问诊消息回复: ['咨询问诊', '咨询问诊有新的回复'],
  患者问诊消息: ['患者问诊', '患者发来新的问诊消息']
}
export const pushKinds = Object.keys(pushTemplates) as PushKind[]

/** A push of that kind about a patient of the person's department, if possible one with a critical value. */
export function createSamplePush({ world, clock }: Hospital, recipientId: string, kind: PushKind): Push {
  const now = clock.now()
  const institution = world.institution(recipientId.split('_')[0])
  const user = world.findPerson(recipientId)
  const visibleDepartment = user?.visibleDepartments[0]
  const patients = institution.inpatients
    .filter(({ department }) => !visibleDepartment || department === visibleDepartment)
    .slice(0, 40)
  const patient = criticalValuesOf(patients, now)[0]?.patient ?? patients[0]
  const [title, text, extraFieldsOf] = pushTemplates[kind]
  return { title, text, extra: { 新消息模块: kind, ...extraFieldsOf?.({ patient, now, institution, user }) } }
}
