import type { BiContentItem } from '../../src/script/rows/reports'
import { openEmbedded } from '../ciphers'
import { addDays, atHour, dayText } from '../dates'
import type { Hospital } from '../hospital'
import { communityIds, plainHospital, profileOf } from '../institutions'
import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf, refusedPage } from '../outsidePage'
import { Random } from '../random'
import { daysOfPeriod } from '../world/figures/days'
import { Ledger, money, type Counts } from '../world/figures/figures'

type Bars = [name: string, value: number][]

function bars(heading: string, rows: Bars) {
  const highest = Math.max(1, ...rows.map(([, value]) => value))
  return html`<h2 style="margin: 16px 0 8px; color: #6b747e; font-size: 14px">${heading}</h2>
    ${rows.map(
      ([name, value]) =>
        html`<div style="display: flex; justify-content: space-between">${name}<b>${value}</b></div>
          <div
            style="width: ${(value * 100) / highest}%; height: 8px; margin-bottom: 8px; border-radius: 4px; background: #0688de"
          ></div>`
    )}`
}

function figuresOf(hospital: Hospital, code = plainHospital) {
  const now = hospital.clock.now()
  const ledger = new Ledger({ institution: hospital.world.institution(code), now })
  const today = atHour(now, 0)
  return {
    /** The eight departments with the highest count today. */
    top: (count: (counts: Counts) => number) =>
      ledger
        .departments()
        .map((one): Bars[number] => [one.name, count(ledger.total([one], [today]))])
        .sort((a, b) => b[1] - a[1])
        .slice(0, 8),
    /** A count for each day of a period up to yesterday. */
    course: (period: number, count: (counts: Counts) => number): Bars =>
      daysOfPeriod(addDays(today, -1), period).map(day => [
        dayText(day).slice(5),
        count(ledger.total(ledger.departments(), [day]))
      ])
  }
}

const income = (counts: Counts) => money(counts.MZincome + counts.ZYincome)
const visits = (counts: Counts) => counts.visits
const admitted = (counts: Counts) => counts.admitted
const discharged = (counts: Counts) => counts.discharged
const occupied = (counts: Counts) => counts.occupied

const invented = (names: string[], low: number, high: number): Bars =>
  names.map(name => [name, new Random(name).whole(low, high)])

/** Recognises its user by the staff number and name in the query. */
const cockpit: OutsideService = (request, hospital, [code, part]) => {
  const { zggh, xm, view } = queryOf(request)
  const user = hospital.world.institution(code).person(openEmbedded(zggh))
  if (!user || user.name !== openEmbedded(xm)) return refusedPage('请从应用中打开')
  if (part !== 'Administration')
    return outsidePage(
      '大型设备效率',
      bars('本月开机利用率(%)', invented(['64排CT', '256排CT', '3.0T磁共振', '1.5T磁共振', 'DSA'], 62, 96))
    )
  const { top, course } = figuresOf(hospital, code)
  if (view) return outsidePage('科室排名', bars('今日收入(万元)', top(income)))
  return outsidePage(
    `${user.name}，您好`,
    html`<nav><a href="${new URL(request.url).search}&view=departments">科室排名 ›</a></nav>
      ${bars('近一周总收入(万元)', course(1, income))}`
  )
}

const Bi: OutsideService = (request, hospital, [name, code = queryOf(request).HospitalID]) => {
  const { top, course } = figuresOf(hospital, code)
  if (name === 'GuaHao.html') return outsidePage('挂号排名', bars('今日挂号(人次)', top(visits)))
  if (name !== 'RuChuYuan.html') return outsidePage('商务智能', bars('近一周门急诊(人次)', course(1, visits)))
  const [admissions, discharges] = [
    bars('入院(人次)', course(2, admitted)),
    bars('出院(人次)', course(2, discharged))
  ]
  return outsidePage('近一个月入出院情况', html`${admissions}${discharges}`)
}

const BiCloud: OutsideService = (request, hospital) => {
  const item = (GongNengMC: string, page: string): BiContentItem => ({
    Data: { GongNengMC, Url: new URL(`/hospital/${hospital.name}/outside/Bi/${page}`, request.url).href }
  })
  return Response.json([item('今日挂号', 'GuaHao.html'), item('近一个月入出院情况', 'RuChuYuan.html')])
}

const alliance: OutsideService = () =>
  outsidePage(
    '医共体运行监测',
    html`${bars(
        '成员单位昨日门诊(人次)',
        invented(
          communityIds.map(id => profileOf(id).name),
          140,
          420
        )
      )}
      <script>
        parent.postMessage({ event: 'pageTitle', title: document.title }, '*')
      </script>`
  )

const director: OutsideService = (_, hospital) =>
  outsidePage('在院病人', bars('人数最多的科室', figuresOf(hospital).top(occupied)))

export default { cockpit, Bi, BiCloud, alliance, director }
