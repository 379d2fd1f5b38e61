import type {
  DepartmentOverview,
  DynamicsCategory,
  DynamicsPersonRow
} from '../../../src/script/rows/reports'
import { addDays, dayText, minuteText, timeText } from '../../dates'
import { html, createTable } from '../../outsidePage'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import { parseDay, daysOfPeriod, isSameDay } from '../../world/figures/days'
import { drugRatioOf, Ledger, toWanYuan, percentOf } from '../../world/figures/figures'
import { occupancyOf } from '../../world/figures/occupancy'
import type { Patient } from '../../world/patient'
import { theatres } from '../../world/lists/data/operations'
import { dischargedPatientsOf, recentStaysOf } from '../../world/lists/discharged'
import { operationsOf } from '../../world/lists/operations'
import { daysInHospital } from '../../world/lists/rows'
import { inventBirthDate, inventName } from '../../world/people'

export default defineActions({
  'API_BingRenYW.svc': {
    GetQuanYuanDTList: ({ RiQi }, context): DynamicsCategory[] =>
      Object.entries(peopleByCategory(parseDay(RiQi), context))
        .map(([DongTaiMC, people], index) => ({
          DongTaiID: String(index + 1),
          DongTaiMC,
          DongTaiRS: people.length
        }))
        .filter(() => parseDay(RiQi) <= context.now),

    GetQuanYuanDTMX: ({ RiQi, DongTaiID }, context) =>
      Object.values(peopleByCategory(parseDay(RiQi), context))[DongTaiID - 1] ?? [],

    GetJinRiDTList({ RiQi }, context) {
      const ledger = new Ledger(context)
      const dayTotal = ledger.sumCounts(ledger.departments(), [parseDay(RiQi)])
      return [
        {
          MenZhenRC: dayTotal.visits,
          MenZhenSR: `${toWanYuan(dayTotal.MZincome)}万`,
          ChuYuanRC: dayTotal.discharged,
          RuYuanRC: dayTotal.admitted,
          ZaiYuanRC: dayTotal.occupied,
          ZhuYuanSR: `${toWanYuan(dayTotal.ZYincome)}万`,
          ShouShuSL: dayTotal.operations
        }
      ]
    },

    GetKeShiGK({ KeShiID }, context): DepartmentOverview[] {
      const { institution, now } = context
      const ledger = new Ledger(context)
      const wardDepartments = ledger.wardDepartments().filter(({ id }) => id === KeShiID)
      if (!wardDepartments.length) return []
      const { occupiedBedCount, freeBedCount, leavingCount } = occupancyOf(institution, wardDepartments, now)
      const todayTotal = ledger.sumCounts(wardDepartments, [parseDay(dayText(now))])
      const monthTotal = ledger.sumCounts(wardDepartments, daysOfPeriod(now, 2))
      const patients = dischargedPatientsOf(institution).filter(
        ({ department, dischargedAt }) =>
          department === wardDepartments[0] && dischargedAt.getMonth() === now.getMonth()
      )
      const averageStayDays =
        patients.reduce((sum, patient) => sum + daysInHospital(patient, now), 0) / patients.length
      const costPerStay = (hundredsOfYuan: number) =>
        (hundredsOfYuan * 100 * averageStayDays) / monthTotal.occupied
      const figures = {
        在院人数: occupiedBedCount,
        空床数: freeBedCount,
        今日入院: todayTotal.admitted,
        今日出院: todayTotal.discharged,
        今日手术: todayTotal.operations,
        明日出院: leavingCount
      }
      const costs = {
        住院总费用: costPerStay(monthTotal.ZYincome),
        药品费用: costPerStay(monthTotal.ZYdrugs),
        材料费用: costPerStay(monthTotal.ZYincome - monthTotal.ZYeffective - monthTotal.ZYdrugs),
        药品比例: drugRatioOf(monthTotal, 'ZY') / 100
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
      const weekTotal = ledger.sumCounts(ledger.departments(), daysOfPeriod(addDays(context.now, -1), 1))
      const rows = [
        ['门急诊人次', weekTotal.visits],
        ['总收入(万元)', toWanYuan(weekTotal.MZincome + weekTotal.ZYincome)],
        ['手术台次', weekTotal.operations],
        ['床位使用率', `${percentOf(weekTotal.occupied, weekTotal.beds)}%`]
      ]
      return {
        NeiRong: html`<h3>${context.institution.name}近一周运营简报</h3>
          ${createTable(['指标', '数值'], rows)}`.text
      }
    }
  }
})

/** The people of a day by category, such as 入院病人. */
function peopleByCategory(day: Date, { institution, now }: Context): Record<string, DynamicsPersonRow[]> {
  const isOnDay = (date: Date) => isSameDay(date, day) && date <= now
  const stays = recentStaysOf(institution)
  const dischargedPatients = dischargedPatientsOf(institution).filter(({ dischargedAt }) =>
    isOnDay(dischargedAt)
  )
  const isInHospital = ({ admittedAt, dischargedAt = addDays(now, 1) }: Patient) =>
    admittedAt < addDays(day, 1) && dischargedAt >= addDays(day, 1)
  const toStayRows = (patients: Patient[]) => patients.map(patient => toStayRow(patient, now))
  return {
    入院病人: toStayRows(stays.filter(({ admittedAt }) => isOnDay(admittedAt))),
    出院病人: toStayRows(dischargedPatients),
    手术病人: operationsOf(institution)
      .filter(({ date }) => isOnDay(date))
      .map(({ patient, name, date, theatreCode, surgeon, grade }, index) => ({
        XuHao: String(index + 1),
        XingMing: patient.name,
        ZhuYuanHao: patient.recordNumber,
        ShouShuMC: name,
        ShenQingKSMC: patient.department.name,
        ShouShuSMC: theatres.find(({ code }) => code === theatreCode)!.name.replace(/手术间|室/, ''),
        ShouShuYSXM: surgeon.name,
        ShouShuJBMC: grade,
        JinXingSJ: timeText(date).slice(11, 16)
      })),
    危重病人: stays
      .filter(patient => patient.condition && isInHospital(patient))
      .map(patient => ({ ...toStayRow(patient, now), KaiShiSJ: minuteText(patient.admittedAt) })),
    死亡病人: toStayRows(dischargedPatients.filter(({ hasDied }) => hasDied)),
    体检人员: inventHealthChecks(day, institution.id)
  }
}

const toStayRow = (patient: Patient, now: Date) => ({
  XingMing: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  BingAnHao: patient.recordNumber,
  RuYuanRQ: dayText(patient.admittedAt),
  ChuYuanRQ: patient.dischargedAt ? dayText(patient.dischargedAt) : '',
  ZaiYuanTS: String(daysInHospital(patient, now)),
  KeShiMC: patient.department.name,
  RuKeRQ: dayText(patient.admittedAt),
  BingQuMC: patient.department.ward.name,
  ChuangWei: `${patient.bed}床`,
  ZhenDuanMC: patient.problems[0].illness
})

function inventHealthChecks(day: Date, hospitalId: string) {
  const random = new Random(`health checks ${hospitalId} ${dayText(day)}`)
  return Array.from({ length: random.integer(12, 30) }, () => {
    const XingBie = random.pick(['男', '女'] as const)
    const age = random.integer(24, 62)
    const DanWeiMC = random.pick(['', '市第一中学', '城市公交集团', '供电公司'])
    return {
      XingMing: inventName(random, XingBie, inventBirthDate(random, age, day)),
      XingBie,
      NianLing: `${age}岁`,
      TiJianRQ: dayText(day),
      LeiBie: DanWeiMC ? '单位体检' : '个人体检',
      DanWeiMC
    }
  })
}
