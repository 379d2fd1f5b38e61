import { openEmbedded } from '../ciphers'
import { dayText, timeText } from '../dates'
import type { Hospital } from '../hospital'
import { plainHospital } from '../institutions'
import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf, refusedPage, tableOf } from '../outsidePage'
import { Random } from '../random'
import type { Inpatient } from '../world/inpatient'
import { reportedExams } from '../world/record/exams'
import { measuredAt, signAt } from '../world/record/signs'
import type { Staff } from '../world/staff'

const patientsOf = (user: Staff, { world }: Hospital) =>
  world.institution(user.hospital).inpatients.filter(({ department }) => department === user.wards[0])

/** Lists the patients of the user's ward, or shows the one who has been chosen. */
function wardPages(title: string, request: Request, hospital: Hospital, user: Staff | undefined, show: Show) {
  if (!user) return refusedPage('用户不存在或登录已失效')
  const patients = patientsOf(user, hospital)
  const patient = patients.find(({ id }) => id === queryOf(request).patient)
  const { search } = new URL(request.url)
  const links = patients.map(one => html`<a href="${search}&patient=${one.id}">${one.bed}床 ${one.name}</a>`)
  const heading = patient ? `${patient.name} ${patient.bed}床` : title
  return outsidePage(
    heading,
    html`${patient ? show(patient) : html`<nav>${links}</nav>`}
      <script>
        parent.postMessage({ event: 'update360PatientViewTitle', title: document.title }, '*')
      </script>`
  )
}
type Show = (patient: Inpatient) => unknown

const viewTitles: Record<string, string> = { 1: '患者全景视图', 2: '门诊全景视图', 3: '住院全景视图' }

const view360: OutsideService = (request, hospital) => {
  const { user = '', type = '' } = queryOf(request)
  return wardPages(viewTitles[type] ?? '全景视图', request, hospital, hospital.world.person(user), patient =>
    tableOf(
      ['日期', '事件'],
      [
        ...reportedExams(patient, hospital.clock.now()).map(exam => [dayText(exam.time), exam.conclusion]),
        ...patient.problems.map(({ since, illness }) => [dayText(since), `起病：${illness}`])
      ]
    )
  )
}

const sleep: OutsideService = (request, hospital) =>
  wardPages('昨夜睡眠', request, hospital, hospital.world.person(queryOf(request).user ?? ''), ({ empi }) => {
    const random = new Random(`sleep ${empi}`)
    return tableOf(
      ['睡眠时长', '夜间觉醒'],
      [[`${random.between(4.5, 8).toFixed(1)}小时`, `${random.whole(0, 4)}次`]]
    )
  })

const decisions: OutsideService = (request, hospital) => {
  const { gh, dh = '' } = queryOf(request)
  const user = hospital.world.usersWithPhone(dh).find(({ number }) => number === gh)
  return wardPages('临床决策支持', request, hospital, user, ({ problems, allergy }) =>
    tableOf(
      ['诊断', '用药提醒'],
      [[problems.map(one => one.illness).join('、'), allergy ? `${allergy}过敏` : '无']]
    )
  )
}

function nursingSheet(title: string, patient: Inpatient | undefined, hospital: Hospital) {
  if (!patient) return refusedPage('未找到该患者')
  const rows = measuredAt(patient, hospital.clock.now(), 1, [6, 14]).map(time => [
    timeText(time).slice(5, 16),
    ...(['temperature', 'pulse', 'breathing'] as const).map(name => signAt(patient, name, time))
  ])
  return outsidePage(`${title} ${patient.name}`, tableOf(['时间', '体温', '脉搏', '呼吸'], rows.toReversed()))
}

const nursing: OutsideService = (request, hospital, [code]) => {
  const { brzyid = '', bah, bqid } = queryOf(request)
  const patient = hospital.world.institution(code).inpatient(brzyid)
  const isRightPatient = patient?.recordNumber === bah && patient?.department.ward.id === bqid
  return nursingSheet('护理记录单', isRightPatient ? patient : undefined, hospital)
}

const nursingOf0007: OutsideService = (request, hospital) =>
  nursingSheet(
    '护理记录单',
    hospital.world.institution('0007').inpatient(queryOf(request).djxh ?? ''),
    hospital
  )

/** The chart's address is the same for all patients, so it shows a sample. */
const temperature: OutsideService = (_, hospital) =>
  nursingSheet('体温单（示例）', hospital.world.institution(plainHospital).inpatients[0], hospital)

/** The query follows "#" in the address, so browsers don't send it. The page therefore passes it on to a frame. */
const drg: OutsideService = (request, hospital, [part]) => {
  if (part === 'dist')
    return outsidePage(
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
  const user = hospital.world.person(hospital.tokens.ownerOf(openEmbedded(token)) ?? '')
  if (!user || user.phone !== openEmbedded(openId) || user.number !== openEmbedded(zggh))
    return refusedPage('请从应用中打开')
  const illnesses = patientsOf(user, hospital).map(({ problems }) => problems[0].illness)
  const rows = [...new Set(illnesses)].map(name => [
    name,
    illnesses.filter(one => one === name).length,
    new Random(`weight ${name}`).between(0.6, 2.8).toFixed(2)
  ])
  return outsidePage(user.wards[0]?.name ?? user.department.name, tableOf(['病组', '例数', '权重'], rows))
}

export default {
  360: view360,
  sleep,
  decisions,
  nursing,
  'NursingRecord.aspx': nursingOf0007,
  temperature,
  drg
}
