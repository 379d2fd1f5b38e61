import type { MeetingDetail, MeetingResult, MeetingRow } from '../../../src/script/rows/meetings'
import { serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import {
  wholeHoursOf,
  meetingsOf,
  areOverlapping,
  roomNames,
  type Meeting
} from '../../world/office/meetings'

const meetingsInRoom = (roomId: unknown, { institution }: Context) =>
  meetingsOf(institution).flatMap((meeting, position) =>
    meeting?.HuiYiSID === String(roomId) ? [{ ...meeting, ID: position + 1 }] : []
  )

/** Books a meeting at that position, or returns why it can't. */
function bookMeeting(
  sentMeeting: Meeting,
  position: number,
  { institution, user }: Context
): string | undefined {
  const allMeetings = meetingsOf(institution)
  const meeting = { ...sentMeeting, HuiYiSID: String(sentMeeting.HuiYiSID), ChuangJianRID: user.userId }
  if (!roomNames[meeting.HuiYiSID]) return '请选择会议室'
  if (!meeting.HuiYiRQ) return '请选择会议日期'
  const overlappingMeeting = allMeetings.find(
    (one, index) => one && index !== position && areOverlapping(one, meeting)
  )
  if (overlappingMeeting) return `该时段已被“${overlappingMeeting.ZhuTi}”预约`
  allMeetings[position] = meeting
}

function findReasonAgainstChange(id: unknown, { institution, user }: Context): string | undefined {
  const meeting = meetingsOf(institution)[Number(id) - 1]
  if (!meeting) return '会议不存在'
  if (meeting.ChuangJianRID !== user.userId) return '只能修改本人预约的会议'
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetHuiYiShiList: () =>
      Object.entries(roomNames).map(([id, MingCheng]) => ({ ID: Number(id), MingCheng })),

    GetHuiYiQK: ({ HuiYiSID }, context) =>
      [...new Set(meetingsInRoom(HuiYiSID, context).map(({ HuiYiRQ }) => HuiYiRQ))].map(HuiYiRQ => ({
        HuiYiRQ
      })),

    GetHuiYiList: ({ HuiYiSID, HuiYiRQ }, context): MeetingRow[] =>
      meetingsInRoom(HuiYiSID, context)
        .filter(meeting => meeting.HuiYiRQ === HuiYiRQ)
        .sort((a, b) => a.KaiShiSJ.localeCompare(b.KaiShiSJ))
        .map(meeting => {
          const { ID, ZhuTi, QuanTian, ChuangJianRID } = meeting
          return { ID, ZhuTi, QuanTian, ChuangJianRID, ...wholeHoursOf(meeting) }
        }),

    GetHuiYiDetail({ HuiYiID }, { institution }): MeetingDetail | null {
      const meeting = meetingsOf(institution)[HuiYiID - 1]
      if (!meeting) return null
      const { ChuangJianRID, HuiYiRQ, ...details } = meeting
      return {
        ...details,
        KaiShiSJ: details.KaiShiSJ.replace(/^0/, ''),
        JieShuSJ: details.JieShuSJ.replace(/^0/, ''),
        HuiYiSMC: roomNames[details.HuiYiSID],
        HuiYiRQ: serverDate(new Date(`${HuiYiRQ}T00:00`))
      }
    },

    AddHuiYi: (meeting, context): MeetingResult => ({
      ResultMessage: bookMeeting(meeting, meetingsOf(context.institution).length, context) ?? '预约成功'
    }),

    EditHuiYi: ({ ID, ...meeting }, context): MeetingResult => ({
      ResultMessage:
        findReasonAgainstChange(ID, context) ?? bookMeeting(meeting, ID - 1, context) ?? '编辑成功'
    }),

    DeleteHuiYi({ HuiYiID }, context): MeetingResult {
      const refusal = findReasonAgainstChange(HuiYiID, context)
      if (!refusal) meetingsOf(context.institution)[HuiYiID - 1] = undefined
      return { ResultMessage: refusal ?? '删除成功' }
    }
  }
})
