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
import { daysInHospital, isOnCampus, isWithin, recordFieldsOf } from '../../world/lists/rows'

type Params = Record<string, string>

export default defineActions({
  'API_BingRenYW.svc': {
    GetShouShuShiZDList: (): TheatreEntry[] =>
      theatres.map(({ code, name }) => ({ ShouShuSDM: code, ShouShuSMC: name })),

    GetMingRiSSBRList: (params, context) =>
      findOperationsOfAllGrades(params, context).map(operation => toOperationRow(operation, context))
  },

  'API_GongYongYW.svc': {
    GetShouShuTJ(params, context): SurgeryCounts {
      const operations = findOperationsOfAllGrades(params, context)
      return { ...countOperations(operations, context), MingXi: countByTheatre(operations, context) }
    },

    GetShouShuDJList: (params, context) =>
      findRegisteredOperations(params, context).map(operation => toRegisterRow(operation, context)),

    GetShouShuDJTJList(params, context): SurgeryCountEntry[] {
      const operations = findRegisteredOperations(params, context)
      return [
        ...countByTheatre(operations, context),
        { XiangMuMC: '手术病人总数', ...countOperations(operations, context) }
      ]
    }
  }
})

/** Operations in a range of dates, or else `daysAhead` days from now. */
function findOperations(
  { KaiShiRQ, JieShuRQ, KeShiID, YuanQuMC }: Params,
  daysAhead: number,
  { institution, now }: Context
) {
  const day = dayText(addDays(now, daysAhead))
  return operationsOf(institution)
    .filter(({ date }) => isWithin(date, KaiShiRQ ?? day, JieShuRQ ?? day))
    .filter(({ patient }) => isOnCampus(patient, YuanQuMC) && (!KeShiID || patient.department.id === KeShiID))
}

const findOperationsOfAllGrades = (params: Params, context: Context) =>
  findOperations(params, Number(params.ShiJianDLX ?? 1), context)

/** Operations of the register. `LeiBie` counts days backwards from tomorrow. Minor operations are left out. */
const findRegisteredOperations = (params: Params, context: Context) =>
  findOperations(params, 1 - Number(params.LeiBie ?? 0), context).filter(({ grade }) => grade !== '二级')

function countOperations(operations: Operation[], { now }: Context) {
  const YiZuo = operations.filter(({ date }) => addDays(date, 1 / 12) < now).length
  return { ZongShu: operations.length, YiZuo, WeiZuo: operations.length - YiZuo }
}

const countByTheatre = (operations: Operation[], context: Context) =>
  theatres
    .map(({ code, name }) => ({
      XiangMuMC: name,
      ...countOperations(
        operations.filter(({ theatreCode }) => theatreCode === code),
        context
      )
    }))
    .filter(({ ZongShu }) => ZongShu)

const commonFieldsOf = ({ patient }: Operation, now: Date) => ({
  ...recordFieldsOf(patient, now),
  RuYuanRQ: serverDate(patient.admittedAt),
  BeiZhu: patient.allergy && `${patient.allergy}过敏`
})

function toOperationRow(operation: Operation, { now }: Context): OperationRow {
  const { patient, date, isEmergency } = operation
  return {
    ...commonFieldsOf(operation, now),
    ShouShuShi: operation.theatreCode,
    JieTaiHao: isEmergency ? null : operation.listPosition,
    ZhenDuan: patient.problems[0].illness,
    ShouShuMC: operation.name,
    ShouShuLB: isEmergency ? '急诊' : '择期',
    ShouShuYQSJ: minuteText(date),
    ShouShuYYSJ: isEmergency ? '' : minuteText(addDays(patient.admittedAt, 0.2)),
    ZhuDaoYSXM: operation.surgeon.name,
    MaZuiFF: operation.anaesthesia
  }
}

function toRegisterRow(operation: Operation, { now }: Context): PerformanceSurgeryRow {
  const { patient } = operation
  return {
    ...commonFieldsOf(operation, now),
    BQ: patient.department.ward.name,
    BED: patient.bed,
    XB: patient.sex,
    Name: patient.name,
    NL: patient.age,
    ZYTS: daysInHospital(patient, now),
    BAH: patient.recordNumber,
    LCZD: patient.problems[0].illness,
    ADMISS_DATE: serverDate(patient.admittedAt),
    SSKS: patient.department.name,
    SSMC: operation.name,
    QSSMC: operation.name,
    SSYQSJ: serverDate(operation.date),
    ZDYS: operation.surgeon.name,
    MZFF: operation.anaesthesia,
    GKDJ: operation.grade
  }
}
