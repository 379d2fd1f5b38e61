import type { FeedbackRow } from '../../src/script/rows/me'
import { addDays, serverDate } from '../dates'
import { memoize } from '../memoize'
import { defineActions, refuse } from '../service'
import { pictureAddressOf } from '../world/settings'
import type { Staff } from '../world/staff'

interface Suggestion {
  text: string
  time: Date
  reply?: string
}

/** Sample suggestions that every user has made some days ago. */
const earlierSuggestions: [days: number, hour: number, text: string, reply: string][] = [
  [
    12,
    10,
    '检验报告能否直接看到与上一次结果的对比？',
    '您好，在报告中点击任一项目即可查看历次结果的趋势图。'
  ],
  [2, 16, '查房时希望按床号排序患者列表。', '感谢您的建议，我们已安排在下个版本中加入。']
]

const usualReply = '感谢您的建议，已转交信息中心处理。'
const suggestionsOf = memoize((_: Staff): Suggestion[] => [])

export default defineActions({
  'API_YongHuGL.svc': {
    GetYongHuJY(_, { user, institution, now, addressOf }): FeedbackRow[] {
      const sampleSuggestions = earlierSuggestions.map(([daysAgo, hour, text, reply]) => {
        const time = addDays(institution.worldStart, -daysAgo)
        time.setHours(hour)
        return { text, reply, time }
      })
      const pictureAddress = pictureAddressOf(user, addressOf)
      return [...sampleSuggestions, ...suggestionsOf(user)].flatMap((suggestion, index) =>
        toFeedbackRows(suggestion, String(index + 1), pictureAddress, now)
      )
    },

    SaveYongHuJY({ JianYiNR }, { user, now }) {
      if (!JianYiNR) return refuse('请填写意见')
      suggestionsOf(user).push({ text: JianYiNR, time: now })
    }
  }
})

/** A suggestion and, half an hour later, the reply. */
function toFeedbackRows(
  { text, time, reply = usualReply }: Suggestion,
  YiJianXH: string,
  TouXiang: string,
  now: Date
): FeedbackRow[] {
  const suggestionRow = {
    YiJianXH,
    JianYiNR: text,
    JianYiSJ: serverDate(time),
    HuiFuNR: null,
    HuiFuSJ: null,
    TouXiang
  }
  const repliedAt = addDays(time, 0.5 / 24)
  const replyRow = { ...suggestionRow, HuiFuNR: reply, HuiFuSJ: serverDate(repliedAt), TouXiang: '' }
  return repliedAt > now ? [suggestionRow] : [suggestionRow, replyRow]
}
