import type { BiContentItem } from '../../src/script/rows/reports'
import { decryptEmbeddedValue } from '../ciphers'
import { addDays, atHour, dayText } from '../dates'
import type { Hospital } from '../hospital'
import { communityIds, defaultHospitalId, institutionProfileOf } from '../institutions'
import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf, createRefusalPage } from '../outsidePage'
import { Random } from '../random'
import { daysOfPeriod } from '../world/figures/days'
import { Ledger, toWanYuan, type Counts } from '../world/figures/figures'

type BarValues = [name: string, value: number][]

function drawBars(heading: string, rows: BarValues) {
  const highestValue = Math.max(1, ...rows.map(([, value]) => value))
  return html`<h2 style="margin: 16px 0 8px; color: #6b747e; font-size: 14px">${heading}</h2>
    ${rows.map(
      ([name, value]) =>
        html`<div style="display: flex; justify-content: space-between">${name}<b>${value}</b></div>
          <div
            style="width: ${(value * 100) / highestValue}%; height: 8px; margin-bottom: 8px; border-radius: 4px; background: #0688de"
          ></div>`
    )}`
}

function createStatistics(hospital: Hospital, hospitalId = defaultHospitalId) {
  const now = hospital.clock.now()
  const ledger = new Ledger({ institution: hospital.world.institution(hospitalId), now })
  const today = atHour(now, 0)
  return {
    /** The eight departments with the highest count today. */
    topDepartments: (measure: (counts: Counts) => number) =>
      ledger
        .departments()
        .map((department): BarValues[number] => [
          department.name,
          measure(ledger.sumCounts([department], [today]))
        ])
        .sort((a, b) => b[1] - a[1])
        .slice(0, 8),
    /** A count for each day of a period up to yesterday. */
    valuesByDay: (periodCode: number, measure: (counts: Counts) => number): BarValues =>
      daysOfPeriod(addDays(today, -1), periodCode).map(day => [
        dayText(day).slice(5),
        measure(ledger.sumCounts(ledger.departments(), [day]))
      ])
  }
}

const incomeOf = (counts: Counts) => toWanYuan(counts.MZincome + counts.ZYincome)
const visitCountOf = (counts: Counts) => counts.visits
const admissionCountOf = (counts: Counts) => counts.admitted
const dischargeCountOf = (counts: Counts) => counts.discharged
const occupiedBedCountOf = (counts: Counts) => counts.occupied

const inventBars = (names: string[], low: number, high: number): BarValues =>
  names.map(name => [name, new Random(name).integer(low, high)])

/** Recognises its user by the staff number and name in the query. */
const serveCockpit: ExternalService = (request, hospital, [hospitalId, pageName]) => {
  const { zggh, xm, view } = queryOf(request)
  const user = hospital.world.institution(hospitalId).findPerson(decryptEmbeddedValue(zggh))
  if (!user || user.name !== decryptEmbeddedValue(xm)) return createRefusalPage('请从应用中打开')
  if (pageName !== 'Administration')
    return createExternalPage(
      '大型设备效率',
      drawBars(
        '本月开机利用率(%)',
        inventBars(['64排CT', '256排CT', '3.0T磁共振', '1.5T磁共振', 'DSA'], 62, 96)
      )
    )
  const { topDepartments, valuesByDay } = createStatistics(hospital, hospitalId)
  if (view) return createExternalPage('科室排名', drawBars('今日收入(万元)', topDepartments(incomeOf)))
  return createExternalPage(
    `${user.name}，您好`,
    html`<nav><a href="${new URL(request.url).search}&view=departments">科室排名 ›</a></nav>
      ${drawBars('近一周总收入(万元)', valuesByDay(1, incomeOf))}`
  )
}

const serveBiReport: ExternalService = (
  request,
  hospital,
  [pageName, hospitalId = queryOf(request).HospitalID]
) => {
  const { topDepartments, valuesByDay } = createStatistics(hospital, hospitalId)
  if (pageName === 'GuaHao.html')
    return createExternalPage('挂号排名', drawBars('今日挂号(人次)', topDepartments(visitCountOf)))
  if (pageName !== 'RuChuYuan.html')
    return createExternalPage('商务智能', drawBars('近一周门急诊(人次)', valuesByDay(1, visitCountOf)))
  const [admissionBars, dischargeBars] = [
    drawBars('入院(人次)', valuesByDay(2, admissionCountOf)),
    drawBars('出院(人次)', valuesByDay(2, dischargeCountOf))
  ]
  return createExternalPage('近一个月入出院情况', html`${admissionBars}${dischargeBars}`)
}

const listBiReports: ExternalService = (request, hospital) => {
  const createItem = (GongNengMC: string, page: string): BiContentItem => ({
    Data: { GongNengMC, Url: new URL(`/hospital/${hospital.name}/outside/Bi/${page}`, request.url).href }
  })
  return Response.json([
    createItem('今日挂号', 'GuaHao.html'),
    createItem('近一个月入出院情况', 'RuChuYuan.html')
  ])
}

const serveAllianceReport: ExternalService = () =>
  createExternalPage(
    '医共体运行监测',
    html`${drawBars(
        '成员单位昨日门诊(人次)',
        inventBars(
          communityIds.map(id => institutionProfileOf(id).name),
          140,
          420
        )
      )}
      <script>
        parent.postMessage({ event: 'pageTitle', title: document.title }, '*')
      </script>`
  )

const serveDirectorReport: ExternalService = (_, hospital) =>
  createExternalPage(
    '在院病人',
    drawBars('人数最多的科室', createStatistics(hospital).topDepartments(occupiedBedCountOf))
  )

export default {
  cockpit: serveCockpit,
  Bi: serveBiReport,
  BiCloud: listBiReports,
  alliance: serveAllianceReport,
  director: serveDirectorReport
}
