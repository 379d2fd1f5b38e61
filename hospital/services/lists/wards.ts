import type { CareGroup, WardPatient } from '../../../src/script/rows/ward'
import { dayText } from '../../dates'
import { defineActions, type Context } from '../../service'
import type { Inpatient } from '../../world/inpatient'
import { consultationsOf } from '../../world/lists/consultations'
import { patientRow } from '../../world/lists/patientRow'
import { matchesQuery, type WardQuery } from '../../world/lists/queryTypes'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The list of all the hospital's patients comes in pages, any other list at once. The last rows hold counts. */
    GetZhuYuanBRList(params, context) {
      const { ChaXunLX, KeyWord = '', PageIndex = 1, PageSize = 300 } = params
      const found = select(params, context).filter(patient => isAbout(patient, KeyWord))
      const start = (PageIndex - 1) * PageSize
      const page = Number(ChaXunLX) === 11 ? found.slice(start, start + PageSize) : found
      return [
        ...page.map(patient => patientRow(patient, context.institution, context.now)),
        ...countRows(found, params, context)
      ]
    },

    GetZhenLiaoZList: (_, { user }): CareGroup[] =>
      user.wards.flatMap(({ id, name }) =>
        ['一', '二'].map((number, index) => ({
          ZhenLiaoXZID: `${id}-${index + 1}`,
          ZhenLiaoXZMC: `${name}${number}组`
        }))
      )
  }
})

function select(params: WardQuery, { institution, user }: Context) {
  const isInList = matchesQuery(params, user)
  const consulted = consultationsOf(institution).filter(({ invited }) => invited === user.department)
  /** In other wards' lists, users see the patients about whom their department is consulted. */
  const isConsulted = (patient: Inpatient) =>
    patient.department.id === params.KeShiID && consulted.some(row => row.patient === patient)
  const found = institution.inpatients.filter(patient => isInList(patient) || isConsulted(patient))
  const byBedDoctor = (a: Inpatient, b: Inpatient) => a.resident.number.localeCompare(b.resident.number)
  return Number(params.ChaXunLX) === 4 ? found.sort(byBedDoctor) : found
}

const isAbout = ({ name, recordNumber, bed }: Inpatient, text: string) =>
  name.includes(text) || recordNumber.includes(text) || bed.startsWith(text)

const countRow = (BingRenID: string, count: number): WardPatient => ({ BingRenID, BingRenXM: String(count) })

/** Rows that hold a count in place of the name. Some hospitals have counts of their own. */
function countRows(found: Inpatient[], { ChaXunLX, KeShiID }: WardQuery, context: Context) {
  const { institution, now } = context
  const all = institution.inpatients
  const isNew = ({ admitted }: Inpatient) => dayText(admitted) === dayText(now)
  if (institution.id === '0009') {
    const ward = institution.departments.find(({ id }) => id === KeShiID)?.ward
    return [countRow('CW', ward?.beds ?? 0)]
  }
  if (institution.id === '1021')
    return [countRow('ZongShu', all.length), countRow('JinRiRY', all.filter(isNew).length)]
  if (institution.id === '8002' && Number(ChaXunLX) === 11) return [countRecord(found, isNew)]
  const total = countRow('QY', all.length)
  if (institution.id !== '5001') return [total]
  const isOnDialysis = ({ problems }: Inpatient) =>
    problems.some(({ illness }) => illness === '慢性肾脏病5期')
  return [total, countRow('XT', found.filter(isOnDialysis).length)]
}

/** Counts by kind of patient, in fields that mean something else in other rows. */
function countRecord(found: Inpatient[], isNew: (patient: Inpatient) => boolean): WardPatient {
  const count = (matches: (patient: Inpatient) => boolean) => String(found.filter(matches).length)
  const [special, first, second, third] = [0, 1, 2, 3].map(level => count(({ care }) => care === level))
  return {
    ...countRow('ZongShu', found.length),
    BingAnHao: count(isNew),
    ChuangHao: count(({ operation }) => !!operation),
    BingQuMC: special,
    KeShiID: first,
    KeShiMC: second,
    BingQuID: third
  }
}
