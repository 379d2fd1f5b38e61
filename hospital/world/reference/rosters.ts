import { addDays, dayText } from '../../dates'
import { html, createTable } from '../../outsidePage'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import type { Notice } from './data/notices'

export interface Roster extends Notice {
  table: string
}

const createTableHtml = (heads: string[], rows: unknown[][]) =>
  html`<div style="font-size:14px">${createTable(heads, rows)}</div>`.text.replace(
    '<table',
    '<table width="100%"'
  )

const groupDoctorsByDepartment = ({ departments, staff }: Institution) =>
  departments.filter(hasWard).map(wardDepartment => {
    const doctors = staff.filter(
      ({ department, category }) => department === wardDepartment && category === '医生'
    )
    return { wardDepartment, doctors }
  })

/** Who is on duty today and was on the days before, and next month's rota of those in charge at night. */
export function createDutyRosters(institution: Institution, now: Date): Roster[] {
  const dailyRosters = Array.from({ length: 3 }, (_, daysAgo): Roster => {
    const day = addDays(now, -daysAgo)
    const rows = groupDoctorsByDepartment(institution).map(({ wardDepartment, doctors }) => {
      const { name, deskPhone } = doctors[day.getDate() % doctors.length]
      return [wardDepartment.name, name, deskPhone]
    })
    return {
      id: `duty-${dayText(day)}`,
      title: `${day.getMonth() + 1}月${day.getDate()}日临床科室值班表`,
      hoursAgo: daysAgo * 24,
      paragraphs: ['值班时间为当日8:00至次日8:00。'],
      table: createTableHtml(['科室', '值班医师', '电话'], rows)
    }
  })
  const leaders = institution.staff.filter(({ category, post }) => category === '行政' && post)
  const nightDutyRows = [...'一二三四五六日'].map((weekday, index) => {
    const { name, deskPhone } = leaders[index % leaders.length]
    return [`周${weekday}`, name, deskPhone]
  })
  const nextMonthRoster: Roster = {
    id: 'duty-month',
    title: '下月总值班表',
    hoursAgo: 73,
    paragraphs: ['请核对本人班次，调班申请于本周五前提交。'],
    attachmentName: '调班须知.pdf',
    table: createTableHtml(['日期', '总值班', '电话'], nightDutyRows)
  }
  return [...dailyRosters, nextMonthRoster]
}

export const createExpertRoster = (institution: Institution): Roster => ({
  id: '301',
  title: '专家门诊一览表',
  hoursAgo: 100,
  paragraphs: ['专家门诊实行预约挂号，停诊须提前三天报门诊部。'],
  table: createTableHtml(
    ['科室', '专家', '时间'],
    groupDoctorsByDepartment(institution).map(({ wardDepartment, doctors }, index) => [
      wardDepartment.name,
      doctors[0].name,
      `周${'一二三四五'[index % 5]}${index % 2 ? '下午' : '上午'}`
    ])
  )
})
