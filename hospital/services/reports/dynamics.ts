import type { DepartmentOverview, DynamicsCategory, Figures } from '../../../src/script/rows/reports'
import { addDays, dayText, minuteText, timeText } from '../../dates'
import { html, tableOf } from '../../outsidePage'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import { dayOf, daysOfPeriod, isSameDay } from '../../world/figures/days'
import { drugRatio, Ledger, money, percentOf } from '../../world/figures/figures'
import { occupancy } from '../../world/figures/occupancy'
import type { Inpatient } from '../../world/inpatient'
import { theatres } from '../../world/lists/data/operations'
import { dischargedOf, staysOf } from '../../world/lists/discharged'
import { operationsOf } from '../../world/lists/operations'
import { daysInHospital } from '../../world/lists/rows'
import { birthOf, personName } from '../../world/people'

export default defineActions({
  'API_BingRenYW.svc': {
    GetQuanYuanDTList: ({ RiQi }, context): DynamicsCategory[] =>
      Object.entries(peopleOf(dayOf(RiQi), context))
        .map(([DongTaiMC, people], index) => ({
          DongTaiID: String(index + 1),
          DongTaiMC,
          DongTaiRS: people.length
        }))
        .filter(() => dayOf(RiQi) <= context.now),

    GetQuanYuanDTMX: ({ RiQi, DongTaiID }, context) =>
      Object.values(peopleOf(dayOf(RiQi), context))[DongTaiID - 1] ?? [],

    GetJinRiDTList({ RiQi }, context) {
      const ledger = new Ledger(context)
      const day = ledger.total(ledger.departments(), [dayOf(RiQi)])
      return [
        {
          MenZhenRC: day.visits,
          MenZhenSR: `${money(day.MZincome)}万`,
          ChuYuanRC: day.discharged,
          RuYuanRC: day.admitted,
          ZaiYuanRC: day.occupied,
          ZhuYuanSR: `${money(day.ZYincome)}万`,
          ShouShuSL: day.operations
        }
      ]
    },

    GetKeShiGK({ KeShiID }, context): DepartmentOverview[] {
      const { institution, now } = context
      const ledger = new Ledger(context)
      const wards = ledger.wards().filter(({ id }) => id === KeShiID)
      if (!wards.length) return []
      const { taken, free, leaving } = occupancy(institution, wards, now)
      const today = ledger.total(wards, [dayOf(dayText(now))])
      const month = ledger.total(wards, daysOfPeriod(now, 2))
      const patients = dischargedOf(institution).filter(
        ({ department, discharged }) => department === wards[0] && discharged.getMonth() === now.getMonth()
      )
      const days = patients.reduce((all, patient) => all + daysInHospital(patient, now), 0) / patients.length
      const perStay = (hundreds: number) => (hundreds * 100 * days) / month.occupied
      const figures = {
        在院人数: taken,
        空床数: free,
        今日入院: today.admitted,
        今日出院: today.discharged,
        今日手术: today.operations,
        明日出院: leaving
      }
      const costs = {
        住院总费用: perStay(month.ZYincome),
        药品费用: perStay(month.ZYdrugs),
        材料费用: perStay(month.ZYincome - month.ZYeffective - month.ZYdrugs),
        药品比例: drugRatio(month, 'ZY') / 100
      }
      return [
        {
          ShuJuList: Object.entries(figures).map(([XiangMuMC, XiangMuZhi]) => ({ XiangMuMC, XiangMuZhi })),
          FeiYongHZList: patients.length
            ? Object.entries(costs).map(([XiangMuMC, FeiYongJE]) => ({ XiangMuMC, FeiYongJE }))
            : null
        }
      ]
    }
  },

  /** Actions that were made for single hospitals. */
  'API_DingZhi.svc': {
    GetYunYingJB(_, context) {
      const ledger = new Ledger(context)
      const week = ledger.total(ledger.departments(), daysOfPeriod(addDays(context.now, -1), 1))
      const rows = [
        ['门急诊人次', week.visits],
        ['总收入(万元)', money(week.MZincome + week.ZYincome)],
        ['手术台次', week.operations],
        ['床位使用率', `${percentOf(week.occupied, week.beds)}%`]
      ]
      return {
        NeiRong: html`<h3>${context.institution.name}近一周运营简报</h3>
          ${tableOf(['指标', '数值'], rows)}`.text
      }
    }
  }
})

/** The people of a day by category, such as 入院病人. */
function peopleOf(day: Date, { institution, now }: Context): Record<string, Figures[]> {
  const isOnDay = (date: Date) => isSameDay(date, day) && date <= now
  const stays = staysOf(institution)
  const dischargedOnDay = dischargedOf(institution).filter(({ discharged }) => isOnDay(discharged))
  const isInHospital = ({ admitted, discharged = addDays(now, 1) }: Inpatient) =>
    admitted < addDays(day, 1) && discharged >= addDays(day, 1)
  const rows = (patients: Inpatient[]) => patients.map(patient => stayRow(patient, now))
  return {
    入院病人: rows(stays.filter(({ admitted }) => isOnDay(admitted))),
    出院病人: rows(dischargedOnDay),
    手术病人: operationsOf(institution)
      .filter(({ date }) => isOnDay(date))
      .map(({ patient, name, date, theatre, surgeon, grade }, index) => ({
        XuHao: String(index + 1),
        XingMing: patient.name,
        ZhuYuanHao: patient.recordNumber,
        ShouShuMC: name,
        ShenQingKSMC: patient.department.name,
        ShouShuSMC: theatres.find(({ code }) => code === theatre)!.name.replace(/手术间|室/, ''),
        ShouShuYSXM: surgeon.name,
        ShouShuJBMC: grade,
        JinXingSJ: timeText(date).slice(11, 16)
      })),
    危重病人: stays
      .filter(patient => patient.condition && isInHospital(patient))
      .map(patient => ({ ...stayRow(patient, now), KaiShiSJ: minuteText(patient.admitted) })),
    死亡病人: rows(dischargedOnDay.filter(({ hasDied }) => hasDied)),
    体检人员: healthChecks(day, institution.id)
  }
}

const stayRow = (patient: Inpatient, now: Date) => ({
  XingMing: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  BingAnHao: patient.recordNumber,
  RuYuanRQ: dayText(patient.admitted),
  ChuYuanRQ: patient.discharged ? dayText(patient.discharged) : '',
  ZaiYuanTS: String(daysInHospital(patient, now)),
  KeShiMC: patient.department.name,
  RuKeRQ: dayText(patient.admitted),
  BingQuMC: patient.department.ward.name,
  ChuangWei: `${patient.bed}床`,
  ZhenDuanMC: patient.problems[0].illness
})

function healthChecks(day: Date, hospital: string) {
  const random = new Random(`health checks ${hospital} ${dayText(day)}`)
  return Array.from({ length: random.whole(12, 30) }, () => {
    const XingBie = random.pick(['男', '女'] as const)
    const age = random.whole(24, 62)
    const DanWeiMC = random.pick(['', '市第一中学', '城市公交集团', '供电公司'])
    return {
      XingMing: personName(random, XingBie, birthOf(random, age, day)),
      XingBie,
      NianLing: `${age}岁`,
      TiJianRQ: dayText(day),
      LeiBie: DanWeiMC ? '单位体检' : '个人体检',
      DanWeiMC
    }
  })
}
