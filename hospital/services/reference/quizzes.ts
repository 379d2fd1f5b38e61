import type { QuizQuestion, QuizRecord } from '../../../src/script/rows/reference'
import { addDays, serverDate } from '../../dates'
import { memoizePair } from '../../memoize'
import { defineActions, refuse, type Context } from '../../service'
import type { Institution } from '../../world/institution'
import { quizzes } from '../../world/reference/data/quizzes'
import { withIds, findOrRefuse } from '../../world/reference/reading'
import type { Staff } from '../../world/staff'

const categories = withIds(Object.entries(quizzes).map(([name, questions]) => ({ name, questions })))
const findCategory = (id: unknown) => findOrRefuse(categories, id, '考试不存在')

/** Everybody has taken one quiz already. The newest result comes first. */
const storedResultsOf = memoizePair(({ worldStart }: Institution, _: Staff): QuizRecord[] => [
  { KaoShiLXMC: '医院感染防控', KaoShiSJSJ: serverDate(addDays(worldStart, -21)), ZongFen: 75 }
])

const resultsOf = (ZhiGongGH: unknown, { institution, user }: Context) =>
  String(ZhiGongGH) === user.staffNumber ? storedResultsOf(institution, user) : refuse('工号不正确')

export default defineActions({
  'API_GongYongYW.svc': {
    GetTiMuLXList: () => categories.map(({ id, name }) => ({ KaoShiLXID: id, KaoShiLXMC: name })),

    GetTiMuList: ({ KaoShiLXID }): QuizQuestion[] =>
      findCategory(KaoShiLXID).questions.map(([TiMu, options, DaAn], index, questions) => ({
        ID: `${KaoShiLXID}0${index + 1}`,
        TiMuXH: index + 1,
        TiMu,
        LeiXing: DaAn.length > 1 ? '1' : '0',
        DaAn,
        FenZhi: String(100 / questions.length),
        TiMuXXList: options.map((MingCheng, position) => ({ MingChengID: 'ABCDE'[position], MingCheng }))
      })),

    SaveKaoShi({ ZongFen, KaoShiLXID, ZhiGongGH }, context) {
      const KaoShiLXMC = findCategory(KaoShiLXID).name
      resultsOf(ZhiGongGH, context).unshift({ KaoShiLXMC, KaoShiSJSJ: serverDate(context.now), ZongFen })
    },

    GetKaoShiJGList: ({ ZhiGongGH }, context) => resultsOf(ZhiGongGH, context)
  }
})
