import type { FollowUpPlanRow } from '../../../src/script/rows/followUp'
import { addDays, dayText } from '../../dates'
import { memoizePair } from '../../memoize'
import { defineActions, refuse, type Context } from '../../service'
import { ownPatientsOf } from '../../world/alliance/ownPatients'
import type { Institution } from '../../world/institution'
import type { Staff } from '../../world/staff'

type FollowUpPlan = FollowUpPlanRow & { SuiFangRQ: string; isDone: boolean; isCancelled?: boolean }

/** Sample plans: in how many days they are due, and what was found. */
const samplePlans: [days: number, record?: string][] = [
  [0],
  [0],
  [3],
  [7],
  [14],
  [-2, '电话随访，按时服药，无明显不适，嘱两周后门诊复查。'],
  [-9, '家属代述，症状较前好转，饮食睡眠可，继续目前方案。'],
  [-4],
  [-16]
]

const plansMadeBy = memoizePair((institution: Institution, doctor: Staff) =>
  samplePlans.map(([daysAhead, findings], index): FollowUpPlan => {
    // Inpatients come first in `ownPatientsOf`, and have only plans for more than five days ahead.
    const patient = ownPatientsOf(institution, doctor).at(daysAhead > 5 ? index : -1 - index)!
    const day = dayText(addDays(institution.worldStart, daysAhead))
    return {
      ID: index + 1,
      BingRenXM: patient.name,
      SuiFangRQ: day,
      SuiFangLB: patient.isInHospital ? '住院' : '门诊',
      SuiFangFS: findings ? '电话' : '',
      ZhiXingSJ: findings ? day : '',
      ZhiGongXM: doctor.name,
      SuiFangNR: findings ?? null,
      isDone: !!findings
    }
  })
)
const plansOf = ({ institution, user }: Context) => plansMadeBy(institution, user)
const findPlan = (context: Context, id: unknown) =>
  plansOf(context).find(({ ID, isCancelled }) => ID === Number(id) && !isCancelled) ??
  refuse('未找到该随访计划')

/** An open plan has expired when its day is over. */
const stateCodeOf = ({ isDone, SuiFangRQ }: FollowUpPlan, now: Date) =>
  isDone ? '1' : SuiFangRQ < dayText(now) ? '2' : '0'

export default defineActions({
  'API_YiDongZJ.svc': {
    /** Open plans by date, all others with the newest first. */
    GetSuiFangJHList: ({ SuiFangZT }, context): FollowUpPlanRow[] =>
      plansOf(context)
        .filter(plan => !plan.isCancelled && stateCodeOf(plan, context.now) === SuiFangZT)
        .sort((a, b) => a.SuiFangRQ.localeCompare(b.SuiFangRQ) * (SuiFangZT === '0' ? 1 : -1))
        .map(({ isDone: _, ...row }) => row),

    SaveSuiFangJH(params, context) {
      const { ID, BingRenXM, ZhiGongXM, SuiFangLB, SuiFangRQ } = params
      const { SuiFangFS, ZhiXingSJ, SuiFangNR = null } = params
      if (!SuiFangRQ) refuse('随访日期不能为空')
      const enteredFields = { SuiFangRQ, SuiFangFS, ZhiXingSJ, SuiFangNR, isDone: params.SuiFangZT === '1' }
      const allPlans = plansOf(context)
      if (ID) Object.assign(findPlan(context, ID), enteredFields)
      else allPlans.push({ ID: allPlans.length + 1, BingRenXM, ZhiGongXM, SuiFangLB, ...enteredFields })
    },

    CancelSuiFangJH({ SuiFangJHID }, context) {
      findPlan(context, SuiFangJHID).isCancelled = true
    }
  }
})
