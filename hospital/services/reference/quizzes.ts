import type { Question, QuizRecord } from '../../../src/script/rows/reference'
import { addDays, serverDate } from '../../dates'
import { oncePerPair } from '../../oncePer'
import { defineActions, refuse, type Context } from '../../service'
import type { Institution } from '../../world/institution'
import { quizzes } from '../../world/reference/data/quizzes'
import { numbered, withId } from '../../world/reference/reading'
import type { Staff } from '../../world/staff'

const categories = numbered(Object.entries(quizzes).map(([name, questions]) => ({ name, questions })))
const categoryOf = (id: unknown) => withId(categories, id, '考试不存在')

/** Everybody has taken one quiz already. The newest result comes first. */
const resultsIn = oncePerPair(({ began }: Institution, _: Staff): QuizRecord[] => [
  { KaoShiLXMC: '医院感染防控', KaoShiSJSJ: serverDate(addDays(began, -21)), ZongFen: 75 }
])

const resultsOf = (ZhiGongGH: unknown, { institution, user }: Context) =>
  String(ZhiGongGH) === user.number ? resultsIn(institution, user) : refuse('工号不正确')

export default defineActions({
  'API_GongYongYW.svc': {
    GetTiMuLXList: () => categories.map(({ id, name }) => ({ KaoShiLXID: id, KaoShiLXMC: name })),

    GetTiMuList: ({ KaoShiLXID }): Question[] =>
      categoryOf(KaoShiLXID).questions.map(([TiMu, options, DaAn], index, all) => ({
        ID: `${KaoShiLXID}0${index + 1}`,
        TiMuXH: index + 1,
        TiMu,
        LeiXing: DaAn.length > 1 ? '1' : '0',
        DaAn,
        FenZhi: String(100 / all.length),
        TiMuXXList: options.map((MingCheng, position) => ({ MingChengID: 'ABCDE'[position], MingCheng }))
      })),

    SaveKaoShi({ ZongFen, KaoShiLXID, ZhiGongGH }, context) {
      const KaoShiLXMC = categoryOf(KaoShiLXID).name
      resultsOf(ZhiGongGH, context).unshift({ KaoShiLXMC, KaoShiSJSJ: serverDate(context.now), ZongFen })
    },

    GetKaoShiJGList: ({ ZhiGongGH }, context) => resultsOf(ZhiGongGH, context)
  }
})
