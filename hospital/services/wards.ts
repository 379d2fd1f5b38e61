import type { CareGroup, WardPatient } from '../../src/script/rows/ward'
import { dayText } from '../dates'
import { defineActions, type Context } from '../service'
import type { Inpatient } from '../world/inpatient'
import { patientRow } from '../world/patientRow'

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

function select({ ChaXunLX, KeShiID, YuanQuMC }: Record<string, any>, { institution, user }: Context) {
  const isAsked: Record<string, (patient: Inpatient) => boolean> = {
    1: ({ department }) => department.id === KeShiID && user.wards.includes(department),
    2: ({ department, doctor }) => department === user.department && doctor.group === user.group,
    3: ({ doctor, resident }) => doctor === user || resident === user,
    4: ({ department }) => department === user.department,
    5: ({ department }) => user.wards.includes(department),
    10: ({ department }) => department === user.department,
    11: () => true
  }
  const isOfGroup = ({ department, doctor }: Inpatient) => `${department.id}-${doctor.group}` === ChaXunLX
  const found = institution.inpatients
    .filter(({ department }) => !YuanQuMC || department.campus === Number(YuanQuMC))
    .filter(isAsked[ChaXunLX] ?? isOfGroup)
  const byBedDoctor = (a: Inpatient, b: Inpatient) => a.resident.number.localeCompare(b.resident.number)
  return Number(ChaXunLX) === 4 ? found.sort(byBedDoctor) : found
}

const isAbout = ({ name, recordNumber, bed }: Inpatient, text: string) =>
  name.includes(text) || recordNumber.includes(text) || bed.startsWith(text)

const countRow = (BingRenID: string, count: number): WardPatient => ({ BingRenID, BingRenXM: String(count) })

/** The rows with a number in place of a name; each hospital has its own. */
function countRows(found: Inpatient[], { ChaXunLX, KeShiID }: Record<string, any>, context: Context) {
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
