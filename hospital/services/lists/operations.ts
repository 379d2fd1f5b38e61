import type {
  OperationRow,
  PerformanceSurgeryRow,
  SurgeryCountEntry,
  SurgeryCounts,
  TheatreEntry
} from '../../../src/script/rows/patientLists'
import { addDays, dayText, minuteText, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { theatres } from '../../world/lists/data/operations'
import { operationsOf, type Operation } from '../../world/lists/operations'
import { daysInHospital, isOnCampus, isWithin, recordFields } from '../../world/lists/rows'

type Params = Record<string, string>

export default defineActions({
  'API_BingRenYW.svc': {
    GetShouShuShiZDList: (): TheatreEntry[] =>
      theatres.map(({ code, name }) => ({ ShouShuSDM: code, ShouShuSMC: name })),

    GetMingRiSSBRList: (params, context) =>
      planned(params, context).map(operation => operationRow(operation, context))
  },

  'API_GongYongYW.svc': {
    GetShouShuTJ(params, context): SurgeryCounts {
      const operations = planned(params, context)
      return { ...counts(operations, context), MingXi: byTheatre(operations, context) }
    },

    GetShouShuDJList: (params, context) =>
      registered(params, context).map(operation => registerRow(operation, context)),

    GetShouShuDJTJList(params, context): SurgeryCountEntry[] {
      const operations = registered(params, context)
      return [
        ...byTheatre(operations, context),
        { XiangMuMC: '手术病人总数', ...counts(operations, context) }
      ]
    }
  }
})

/** Operations in a range of dates, or else `ahead` days from now. */
function select(
  { KaiShiRQ, JieShuRQ, KeShiID, YuanQuMC }: Params,
  ahead: number,
  { institution, now }: Context
) {
  const day = dayText(addDays(now, ahead))
  return operationsOf(institution)
    .filter(({ date }) => isWithin(date, KaiShiRQ ?? day, JieShuRQ ?? day))
    .filter(({ patient }) => isOnCampus(patient, YuanQuMC) && (!KeShiID || patient.department.id === KeShiID))
}

const planned = (params: Params, context: Context) => select(params, Number(params.ShiJianDLX ?? 1), context)

/** Operations of the register. `LeiBie` counts days backwards from tomorrow. Minor operations are left out. */
const registered = (params: Params, context: Context) =>
  select(params, 1 - Number(params.LeiBie ?? 0), context).filter(({ grade }) => grade !== '二级')

function counts(operations: Operation[], { now }: Context) {
  const YiZuo = operations.filter(({ date }) => addDays(date, 1 / 12) < now).length
  return { ZongShu: operations.length, YiZuo, WeiZuo: operations.length - YiZuo }
}

const byTheatre = (operations: Operation[], context: Context) =>
  theatres
    .map(({ code, name }) => ({
      XiangMuMC: name,
      ...counts(
        operations.filter(({ theatre }) => theatre === code),
        context
      )
    }))
    .filter(({ ZongShu }) => ZongShu)

const commonFields = ({ patient }: Operation, now: Date) => ({
  ...recordFields(patient, now),
  RuYuanRQ: serverDate(patient.admitted),
  BeiZhu: patient.allergy && `${patient.allergy}过敏`
})

function operationRow(operation: Operation, { now }: Context): OperationRow {
  const { patient, date, isEmergency } = operation
  return {
    ...commonFields(operation, now),
    ShouShuShi: operation.theatre,
    JieTaiHao: isEmergency ? null : operation.turn,
    ZhenDuan: patient.problems[0].illness,
    ShouShuMC: operation.name,
    ShouShuLB: isEmergency ? '急诊' : '择期',
    ShouShuYQSJ: minuteText(date),
    ShouShuYYSJ: isEmergency ? '' : minuteText(addDays(patient.admitted, 0.2)),
    ZhuDaoYSXM: operation.surgeon.name,
    MaZuiFF: operation.anaesthesia
  }
}

function registerRow(operation: Operation, { now }: Context): PerformanceSurgeryRow {
  const { patient } = operation
  return {
    ...commonFields(operation, now),
    BQ: patient.department.ward.name,
    BED: patient.bed,
    XB: patient.sex,
    Name: patient.name,
    NL: patient.age,
    ZYTS: daysInHospital(patient, now),
    BAH: patient.recordNumber,
    LCZD: patient.problems[0].illness,
    ADMISS_DATE: serverDate(patient.admitted),
    SSKS: patient.department.name,
    SSMC: operation.name,
    QSSMC: operation.name,
    SSYQSJ: serverDate(operation.date),
    ZDYS: operation.surgeon.name,
    MZFF: operation.anaesthesia,
    GKDJ: operation.grade
  }
}
