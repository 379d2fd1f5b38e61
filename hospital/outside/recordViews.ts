import { decryptEmbeddedValue } from '../ciphers'
import { dayText, timeText } from '../dates'
import type { Hospital } from '../hospital'
import { defaultHospitalId } from '../institutions'
import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf, createRefusalPage, createTable } from '../outsidePage'
import { Random } from '../random'
import type { Patient } from '../world/patient'
import { reportedExamsOf } from '../world/record/exams'
import { measurementTimesOf, vitalSignAt } from '../world/record/signs'
import type { Staff } from '../world/staff'

const wardPatientsOf = (user: Staff, { world }: Hospital) =>
  world
    .institution(user.hospitalId)
    .inpatients.filter(({ department }) => department === user.visibleDepartments[0])

/** Lists the patients of the user's ward, or shows the one who has been chosen. */
function createWardPage(
  title: string,
  request: Request,
  hospital: Hospital,
  user: Staff | undefined,
  renderPatient: RenderPatient
) {
  if (!user) return createRefusalPage('用户不存在或登录已失效')
  const patients = wardPatientsOf(user, hospital)
  const patient = patients.find(({ id }) => id === queryOf(request).patient)
  const { search } = new URL(request.url)
  const links = patients.map(one => html`<a href="${search}&patient=${one.id}">${one.bed}床 ${one.name}</a>`)
  const heading = patient ? `${patient.name} ${patient.bed}床` : title
  return createExternalPage(
    heading,
    html`${patient ? renderPatient(patient) : html`<nav>${links}</nav>`}
      <script>
        parent.postMessage({ event: 'update360PatientViewTitle', title: document.title }, '*')
      </script>`
  )
}
type RenderPatient = (patient: Patient) => unknown

const viewTitles: Record<string, string> = { 1: '患者全景视图', 2: '门诊全景视图', 3: '住院全景视图' }

const serve360View: ExternalService = (request, hospital) => {
  const { user: personId = '', type = '' } = queryOf(request)
  return createWardPage(
    viewTitles[type] ?? '全景视图',
    request,
    hospital,
    hospital.world.findPerson(personId),
    patient =>
      createTable(
        ['日期', '事件'],
        [
          ...reportedExamsOf(patient, hospital.clock.now()).map(exam => [
            dayText(exam.time),
            exam.conclusion
          ]),
          ...patient.problems.map(({ onset, illness }) => [dayText(onset), `起病：${illness}`])
        ]
      )
  )
}

const serveSleepView: ExternalService = (request, hospital) =>
  createWardPage(
    '昨夜睡眠',
    request,
    hospital,
    hospital.world.findPerson(queryOf(request).user ?? ''),
    ({ empi }) => {
      const random = new Random(`sleep ${empi}`)
      return createTable(
        ['睡眠时长', '夜间觉醒'],
        [[`${random.between(4.5, 8).toFixed(1)}小时`, `${random.integer(0, 4)}次`]]
      )
    }
  )

const serveDecisionSupport: ExternalService = (request, hospital) => {
  const { gh, dh = '' } = queryOf(request)
  const user = hospital.world.usersWithPhone(dh).find(({ staffNumber }) => staffNumber === gh)
  return createWardPage('临床决策支持', request, hospital, user, ({ problems, allergy }) =>
    createTable(
      ['诊断', '用药提醒'],
      [[problems.map(one => one.illness).join('、'), allergy ? `${allergy}过敏` : '无']]
    )
  )
}

function createNursingSheet(title: string, patient: Patient | undefined, hospital: Hospital) {
  if (!patient) return createRefusalPage('未找到该患者')
  const rows = measurementTimesOf(patient, hospital.clock.now(), 1, [6, 14]).map(time => [
    timeText(time).slice(5, 16),
    ...(['temperature', 'pulse', 'breathing'] as const).map(name => vitalSignAt(patient, name, time))
  ])
  return createExternalPage(
    `${title} ${patient.name}`,
    createTable(['时间', '体温', '脉搏', '呼吸'], rows.toReversed())
  )
}

const serveNursingRecord: ExternalService = (request, hospital, [hospitalId]) => {
  const { brzyid = '', bah, bqid } = queryOf(request)
  const patient = hospital.world.institution(hospitalId).findPatient(brzyid)
  const isRightPatient = patient?.recordNumber === bah && patient?.department.ward.id === bqid
  return createNursingSheet('护理记录单', isRightPatient ? patient : undefined, hospital)
}

const serveNursingRecordOf0007: ExternalService = (request, hospital) =>
  createNursingSheet(
    '护理记录单',
    hospital.world.institution('0007').findPatient(queryOf(request).djxh ?? ''),
    hospital
  )

/** The chart's address is the same for all patients, so it shows a sample. */
const serveTemperatureChart: ExternalService = (_, hospital) =>
  createNursingSheet('体温单（示例）', hospital.world.institution(defaultHospitalId).inpatients[0], hospital)

/** The query follows "#" in the address, so browsers don't send it. The page therefore passes it on to a frame. */
const serveDrgAnalysis: ExternalService = (request, hospital, [pageName]) => {
  if (pageName === 'dist')
    return createExternalPage(
      'DRG综合分析',
      html`<body>
        <script>
          const figures = Object.assign(document.createElement('iframe'), { height: 520 })
          figures.src = '../figures?' + location.hash.split('?')[1]
          document.body.append(figures)
        </script>
      </body>`
    )
  const { token, openId, zggh } = queryOf(request)
  const user = hospital.world.findPerson(hospital.tokens.ownerIdOf(decryptEmbeddedValue(token)) ?? '')
  if (!user || user.phone !== decryptEmbeddedValue(openId) || user.staffNumber !== decryptEmbeddedValue(zggh))
    return createRefusalPage('请从应用中打开')
  const illnesses = wardPatientsOf(user, hospital).map(({ problems }) => problems[0].illness)
  const rows = [...new Set(illnesses)].map(name => [
    name,
    illnesses.filter(one => one === name).length,
    new Random(`weight ${name}`).between(0.6, 2.8).toFixed(2)
  ])
  return createExternalPage(
    user.visibleDepartments[0]?.name ?? user.department.name,
    createTable(['病组', '例数', '权重'], rows)
  )
}

export default {
  360: serve360View,
  sleep: serveSleepView,
  decisions: serveDecisionSupport,
  nursing: serveNursingRecord,
  'NursingRecord.aspx': serveNursingRecordOf0007,
  temperature: serveTemperatureChart,
  drg: serveDrgAnalysis
}
