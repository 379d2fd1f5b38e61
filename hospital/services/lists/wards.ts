import type { CareGroup, WardPatient } from '../../../src/script/rows/ward'
import { dayText } from '../../dates'
import { defineActions, type Context } from '../../service'
import type { Patient } from '../../world/patient'
import { consultationsOf } from '../../world/lists/consultations'
import { toPatientRow } from '../../world/lists/patientRow'
import { patientFilterFor, type WardQuery } from '../../world/lists/queryTypes'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The list of all the hospital's patients comes in pages, any other list at once. The last rows hold counts. */
    GetZhuYuanBRList(params, context) {
      const { ChaXunLX, KeyWord = '', PageIndex = 1, PageSize = 300 } = params
      const matchingPatients = findPatients(params, context).filter(patient =>
        matchesKeyword(patient, KeyWord)
      )
      const startIndex = (PageIndex - 1) * PageSize
      const pagePatients =
        Number(ChaXunLX) === 11 ? matchingPatients.slice(startIndex, startIndex + PageSize) : matchingPatients
      return [
        ...pagePatients.map(patient => toPatientRow(patient, context.institution, context.now)),
        ...createCountRows(matchingPatients, params, context)
      ]
    },

    GetZhenLiaoZList: (_, { user }): CareGroup[] =>
      user.visibleDepartments.flatMap(({ id, name }) =>
        ['一', '二'].map((number, index) => ({
          ZhenLiaoXZID: `${id}-${index + 1}`,
          ZhenLiaoXZMC: `${name}${number}组`
        }))
      )
  }
})

function findPatients(params: WardQuery, { institution, user }: Context) {
  const isInList = patientFilterFor(params, user)
  const departmentConsultations = consultationsOf(institution).filter(
    ({ invitedDepartment }) => invitedDepartment === user.department
  )
  /** In other wards' lists, users see the patients about whom their department is consulted. */
  const isConsulted = (patient: Patient) =>
    patient.department.id === params.KeShiID && departmentConsultations.some(row => row.patient === patient)
  const matchingPatients = institution.inpatients.filter(patient => isInList(patient) || isConsulted(patient))
  const compareByResident = (a: Patient, b: Patient) =>
    a.resident.staffNumber.localeCompare(b.resident.staffNumber)
  return Number(params.ChaXunLX) === 4 ? matchingPatients.sort(compareByResident) : matchingPatients
}

const matchesKeyword = ({ name, recordNumber, bed }: Patient, keyword: string) =>
  name.includes(keyword) || recordNumber.includes(keyword) || bed.startsWith(keyword)

const createCountRow = (BingRenID: string, count: number): WardPatient => ({
  BingRenID,
  BingRenXM: String(count)
})

/** Rows that hold a count in place of the name. Some hospitals have counts of their own. */
function createCountRows(matchingPatients: Patient[], { ChaXunLX, KeShiID }: WardQuery, context: Context) {
  const { institution, now } = context
  const allPatients = institution.inpatients
  const isAdmittedToday = ({ admittedAt }: Patient) => dayText(admittedAt) === dayText(now)
  if (institution.id === '0009') {
    const ward = institution.departments.find(({ id }) => id === KeShiID)?.ward
    return [createCountRow('CW', ward?.totalBedCount ?? 0)]
  }
  if (institution.id === '1021')
    return [
      createCountRow('ZongShu', allPatients.length),
      createCountRow('JinRiRY', allPatients.filter(isAdmittedToday).length)
    ]
  if (institution.id === '8002' && Number(ChaXunLX) === 11)
    return [createPatientKindCounts(matchingPatients, isAdmittedToday)]
  const totalRow = createCountRow('QY', allPatients.length)
  if (institution.id !== '5001') return [totalRow]
  const isOnDialysis = ({ problems }: Patient) => problems.some(({ illness }) => illness === '慢性肾脏病5期')
  return [totalRow, createCountRow('XT', matchingPatients.filter(isOnDialysis).length)]
}

/** Counts by kind of patient, in fields that mean something else in other rows. */
function createPatientKindCounts(
  matchingPatients: Patient[],
  isAdmittedToday: (patient: Patient) => boolean
): WardPatient {
  const countTextOf = (matches: (patient: Patient) => boolean) =>
    String(matchingPatients.filter(matches).length)
  const [specialCareCountText, firstLevelCountText, secondLevelCountText, thirdLevelCountText] = [
    0, 1, 2, 3
  ].map(level => countTextOf(({ careLevel }) => careLevel === level))
  return {
    ...createCountRow('ZongShu', matchingPatients.length),
    BingAnHao: countTextOf(isAdmittedToday),
    ChuangHao: countTextOf(({ operation }) => !!operation),
    BingQuMC: specialCareCountText,
    KeShiID: firstLevelCountText,
    KeShiMC: secondLevelCountText,
    BingQuID: thirdLevelCountText
  }
}
