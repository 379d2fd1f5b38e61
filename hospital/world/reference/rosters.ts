import { addDays, dayText } from '../../dates'
import { html, tableOf } from '../../outsidePage'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import type { Notice } from './data/notices'

export interface Roster extends Notice {
  table: string
}

const tableText = (heads: string[], rows: unknown[][]) =>
  html`<div style="font-size:14px">${tableOf(heads, rows)}</div>`.text.replace(
    '<table',
    '<table width="100%"'
  )

const doctorsByWard = ({ departments, staff }: Institution) =>
  departments.filter(hasWard).map(ward => {
    const doctors = staff.filter(({ department, category }) => department === ward && category === '医生')
    return { ward, doctors }
  })

/** Who is on duty today and was on the days before, and next month's rota of those in charge at night. */
export function dutyLists(institution: Institution, now: Date): Roster[] {
  const days = Array.from({ length: 3 }, (_, ago): Roster => {
    const day = addDays(now, -ago)
    const rows = doctorsByWard(institution).map(({ ward, doctors }) => {
      const { name, deskPhone } = doctors[day.getDate() % doctors.length]
      return [ward.name, name, deskPhone]
    })
    return {
      id: `duty-${dayText(day)}`,
      title: `${day.getMonth() + 1}月${day.getDate()}日临床科室值班表`,
      age: ago * 24,
      paragraphs: ['值班时间为当日8:00至次日8:00。'],
      table: tableText(['科室', '值班医师', '电话'], rows)
    }
  })
  const leaders = institution.staff.filter(({ category, post }) => category === '行政' && post)
  const rota = [...'一二三四五六日'].map((day, index) => {
    const { name, deskPhone } = leaders[index % leaders.length]
    return [`周${day}`, name, deskPhone]
  })
  const nextMonth: Roster = {
    id: 'duty-month',
    title: '下月总值班表',
    age: 73,
    paragraphs: ['请核对本人班次，调班申请于本周五前提交。'],
    file: '调班须知.pdf',
    table: tableText(['日期', '总值班', '电话'], rota)
  }
  return [...days, nextMonth]
}

export const expertSchedule = (institution: Institution): Roster => ({
  id: '301',
  title: '专家门诊一览表',
  age: 100,
  paragraphs: ['专家门诊实行预约挂号，停诊须提前三天报门诊部。'],
  table: tableText(
    ['科室', '专家', '时间'],
    doctorsByWard(institution).map(({ ward, doctors }, index) => [
      ward.name,
      doctors[0].name,
      `周${'一二三四五'[index % 5]}${index % 2 ? '下午' : '上午'}`
    ])
  )
})
