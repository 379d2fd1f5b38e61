import type { MeetingBooking } from '../../../src/script/rows/meetings'
import { addDays, dayText } from '../../dates'
import { memoize } from '../../memoize'
import type { Institution } from '../institution'

export const roomNames: Record<string, string> = {
  1: '行政楼三楼第一会议室',
  2: '行政楼五楼第二会议室',
  3: '门诊楼学术报告厅',
  4: '住院部远程会诊中心'
}

export interface Meeting extends MeetingBooking {
  HuiYiSID: string
  ChuangJianRID: string
}

/** Room, days from now, from and to ('' all day), subject, who books it and who takes part. */
const sampleMeetings = [
  ['1', 0, '08:00', '09:00', '行政早交班', '院长办公室', '各职能部门负责人、总值班'],
  ['1', 0, '14:30', '17:00', '医疗质量与安全管理委员会', '医务部', '委员会全体成员'],
  ['1', 2, '10:00', '11:30', '护士长例会', '护理部', '全体护士长'],
  ['1', 5, '', '', '等级评审自查', '院长办公室', '评审办及各专项组'],
  ['2', 1, '15:00', '16:00', '电子病历升级需求讨论', '信息中心', '各科室信息联络员'],
  ['3', 3, '16:00', '18:00', '抗菌药物合理使用培训', '药学部', '全体住院医师'],
  ['4', 1, '09:00', '11:00', '肺部肿瘤多学科讨论', '肿瘤科', '肿瘤科、胸外科、医学影像科、病理科']
] as const

/** A meeting's id is its position from 1; a deleted one leaves a gap. */
export const meetingsOf = memoize(({ worldStart, staff }: Institution): (Meeting | undefined)[] =>
  sampleMeetings.map(([HuiYiSID, daysAhead, KaiShiSJ, JieShuSJ, ZhuTi, office, CanHuiRY]) => ({
    HuiYiSID,
    ZhuTi,
    QuanTian: KaiShiSJ ? '0' : '1',
    HuiYiRQ: dayText(addDays(worldStart, daysAhead)),
    KaiShiSJ,
    JieShuSJ,
    HuiYiNR: `${ZhuTi}，请提前5分钟入场签到。`,
    CanHuiRY,
    ChuangJianRID:
      staff.findLast(({ department, userId }) => department.name === office && userId)?.userId ?? ''
  }))
)

const timeSpanOf = ({ QuanTian, KaiShiSJ, JieShuSJ }: MeetingBooking) =>
  QuanTian === '1' ? { from: '00:00', to: '24:00' } : { from: KaiShiSJ, to: JieShuSJ }

export const areOverlapping = (a: Meeting, b: Meeting) =>
  a.HuiYiSID === b.HuiYiSID &&
  a.HuiYiRQ === b.HuiYiRQ &&
  timeSpanOf(a).from < timeSpanOf(b).to &&
  timeSpanOf(b).from < timeSpanOf(a).to

/** Start and end in whole hours. */
export function wholeHoursOf(meeting: Meeting) {
  const { from, to } = timeSpanOf(meeting)
  const endHour = parseInt(to) + (to.endsWith(':00') ? 0 : 1)
  return { KaiShiSJ: from.slice(0, 2), JieShuSJ: String(endHour).padStart(2, '0') }
}
