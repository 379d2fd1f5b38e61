import type { CareGroup, WardPatient } from '../../../src/script/rows/ward'
import { dayText } from '../../dates'
import { defineActions, type Context } from '../../service'
import type { Inpatient } from '../../world/inpatient'
import { consultationsOf } from '../../world/lists/consultations'
import { patientRow } from '../../world/lists/patientRow'
import { isAskedFor, type WardQuery } from '../../world/lists/queryTypes'

export default defineActions({
  'API_BingRenYW.svc': {
    /** All patients of the hospital come in pages, everything else at once. Rows with counts end the answer. */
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
  const isAsked = isAskedFor(params, user)
  const consulted = consultationsOf(institution).filter(({ invited }) => invited === user.department)
  /** Whoever is consulted sees the patient in another ward. */
  const isConsulted = (patient: Inpatient) =>
    patient.department.id === params.KeShiID && consulted.some(row => row.patient === patient)
  const found = institution.inpatients.filter(patient => isAsked(patient) || isConsulted(patient))
  const byBedDoctor = (a: Inpatient, b: Inpatient) => a.resident.number.localeCompare(b.resident.number)
  return Number(params.ChaXunLX) === 4 ? found.sort(byBedDoctor) : found
}

const isAbout = ({ name, recordNumber, bed }: Inpatient, text: string) =>
  name.includes(text) || recordNumber.includes(text) || bed.startsWith(text)

const countRow = (BingRenID: string, count: number): WardPatient => ({ BingRenID, BingRenXM: String(count) })

/** The rows with a number in place of a name; each hospital has its own. */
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

/** Counts by kind of patient, each in a field that has another meaning elsewhere. */
function countRecord(found: Inpatient[], isNew: (patient: Inpatient) => boolean): WardPatient {
  const count = (isMeant: (patient: Inpatient) => boolean) => String(found.filter(isMeant).length)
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
