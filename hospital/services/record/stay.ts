import type { StaySummary } from '../../../src/script/rows/record'
import { Random } from '../../random'
import { defineActions, refuse } from '../../service'
import { glucoseWardStayIdsOf } from '../../world/record/glucoseWard'
import type { Patient } from '../../world/patient'
import { daysInHospital } from '../../world/lists/rows'
import { DAY_IN_MS } from '../../world/record/stay'

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhuYuanBRXX({ BingRenID }, { institution, now }) {
      const patient = institution.findPatient(BingRenID)
      return patient ? [toStaySummary(patient, now)] : []
    },

    /** `CaoZuoLX` 1 adds a patient to those of the glucose team, -1 removes them. */
    SaveXueTangXNBQBR({ CaoZuoLX, BingRenID }, { institution }) {
      if (!institution.findPatient(BingRenID)) refuse('未找到该患者')
      if (Number(CaoZuoLX) === 1) glucoseWardStayIdsOf(institution).add(BingRenID)
      else glucoseWardStayIdsOf(institution).delete(BingRenID)
    },

    /** The parameter is just the id of a stay. */
    GetZhuanZhenDanURL: (BingRenID: string, { addressOf }) =>
      addressOf(`outside/ZhuanZhenDan?brid=${encodeURIComponent(BingRenID)}`)
  }
})

function toStaySummary(patient: Patient, now: Date): StaySummary {
  const random = new Random(`bill ${patient.empi}`)
  const stayDays = daysInHospital(patient, now)
  const totalCost = stayDays * random.between(600, 1800) + (patient.operation ? 12_000 : 0)
  const [feeCategory, reimbursedShare] = random.pick([
    ['城镇职工医保', 0.8],
    ['城乡居民医保', 0.65],
    ['自费', 0]
  ] as const)
  return {
    XingBie: patient.sex,
    NianLing: patient.age,
    ZhuYuanHao: patient.recordNumber,
    ZhuYuanTS: stayDays,
    RuYuanZD: patient.problems.map(({ illness }) => illness).join('，'),
    ZhuZhiYS: patient.doctor.name,
    FeiYongLB: feeCategory,
    Shoushu: patient.operation?.name ?? '',
    LianXiDH: patient.phone,
    ZongFeiYong: totalCost.toFixed(2),
    YiBaoXX: reimbursedShare ? '参保正常' : '',
    BaoXiao: (totalCost * reimbursedShare).toFixed(2),
    JianKangShi: healthHistoryOf(patient)
  }
}

function healthHistoryOf({ problems, allergy, admittedAt }: Patient) {
  const longStandingIllnesses = problems.flatMap(({ illness, onset }) => {
    const years = Math.floor((admittedAt.getTime() - onset.getTime()) / (365 * DAY_IN_MS))
    return years ? [`${illness}${years}年`] : []
  })
  return [...longStandingIllnesses, allergy && `${allergy}过敏`].filter(Boolean).join('；') || '既往体健'
}
