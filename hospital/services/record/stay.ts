import type { StaySummary } from '../../../src/script/rows/record'
import { Random } from '../../random'
import { defineActions, refuse } from '../../service'
import { glucoseWard } from '../../world/record/glucoseWard'
import type { Inpatient } from '../../world/inpatient'
import { daysInHospital } from '../../world/lists/rows'
import { DAY } from '../../world/record/stay'

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhuYuanBRXX({ BingRenID }, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      return patient ? [staySummary(patient, now)] : []
    },

    /** `CaoZuoLX` 1 adds a patient to those of the glucose team, -1 removes them. */
    SaveXueTangXNBQBR({ CaoZuoLX, BingRenID }, { institution }) {
      if (!institution.inpatient(BingRenID)) refuse('未找到该患者')
      if (Number(CaoZuoLX) === 1) glucoseWard(institution).add(BingRenID)
      else glucoseWard(institution).delete(BingRenID)
    },

    /** The parameter is just the id of a stay. */
    GetZhuanZhenDanURL: (BingRenID: string, { address }) =>
      address(`outside/ZhuanZhenDan?brid=${encodeURIComponent(BingRenID)}`)
  }
})

function staySummary(patient: Inpatient, now: Date): StaySummary {
  const random = new Random(`bill ${patient.empi}`)
  const days = daysInHospital(patient, now)
  const costs = days * random.between(600, 1800) + (patient.operation ? 12_000 : 0)
  const [insurance, share] = random.pick([
    ['城镇职工医保', 0.8],
    ['城乡居民医保', 0.65],
    ['自费', 0]
  ] as const)
  return {
    XingBie: patient.sex,
    NianLing: patient.age,
    ZhuYuanHao: patient.recordNumber,
    ZhuYuanTS: days,
    RuYuanZD: patient.problems.map(({ illness }) => illness).join('，'),
    ZhuZhiYS: patient.doctor.name,
    FeiYongLB: insurance,
    Shoushu: patient.operation?.name ?? '',
    LianXiDH: patient.phone,
    ZongFeiYong: costs.toFixed(2),
    YiBaoXX: share ? '参保正常' : '',
    BaoXiao: (costs * share).toFixed(2),
    JianKangShi: healthHistory(patient)
  }
}

function healthHistory({ problems, allergy, admitted }: Inpatient) {
  const long = problems.flatMap(({ illness, since }) => {
    const years = Math.floor((admitted.getTime() - since.getTime()) / (365 * DAY))
    return years ? [`${illness}${years}年`] : []
  })
  return [...long, allergy && `${allergy}过敏`].filter(Boolean).join('；') || '既往体健'
}
