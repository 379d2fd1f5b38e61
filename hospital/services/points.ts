import type { PointsEntry, UserRecord } from '../../src/script/rows/more'
import { addDays, atHour, timeText } from '../dates'
import { Random } from '../random'
import { defineActions, type Context } from '../service'
import { settingsOf } from '../world/settings'

/** What users get points for, and what they spend them on. */
const pointReasons = [
  ['完成在线考试，成绩90分以上', 20],
  ['阅读医学资讯', 2],
  ['连续签到7天', 10],
  ['提交意见建议并被采纳', 30],
  ['上传典型病例', 50],
  ['兑换：图书借阅券', -60]
] as const

export default defineActions({
  'API_BingRenYW.svc': {
    GetYongHuXX(_, context): UserRecord[] {
      const { user, institution, addressOf } = context
      const { TouXiang, NiCheng = '', NianLing } = settingsOf(user)
      const birthYear = Number(user.identity.slice(6, 10))
      return [
        {
          ShouJiHao: user.phone,
          TouXiang: TouXiang && addressOf(TouXiang),
          JiFen: createPointsEntries(context).reduce((sum, { BenCiJF }) => sum + Number(BenCiJF), 0),
          NiCheng,
          XingBie: user.sex,
          NianLing: NianLing ?? institution.worldStart.getFullYear() - birthYear
        }
      ]
    }
  },

  'API_YongHuGL.svc': {
    GetJiFenXXXX: (_, context) => [{ JiFenMX: JSON.stringify(createPointsEntries(context)) }]
  }
})

/** Newest first, over more than a year. */
function createPointsEntries({ user, institution }: Context): PointsEntry[] {
  const random = new Random(`points ${user.id}`)
  return Array.from({ length: 24 }, (_, index) => {
    const [JiFenSM, points] = index === 9 ? pointReasons[5] : random.pick(pointReasons.slice(0, 5))
    const day = addDays(institution.worldStart, -index * 18 - random.integer(1, 9))
    const time = atHour(day, random.integer(8, 17), random.integer(0, 59))
    return { JiFenSJ: timeText(time), BenCiJF: points > 0 ? `+${points}` : `${points}`, JiFenSM }
  })
}
