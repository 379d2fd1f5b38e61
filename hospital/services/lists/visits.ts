import type { VisitSearchRow } from '../../../src/script/rows/patientLists'
import { addDays, timeText } from '../../dates'
import { defineActions, type Context } from '../../service'
import { personVisitsOf, type Visit } from '../../world/alliance/ownPatients'
import { personOf } from '../../world/alliance/patients'
import { outpatientsOf } from '../../world/clinic/outpatients'
import type { Institution } from '../../world/institution'

export default defineActions({
  'API_MenZhenZZ.svc': {
    /** All visits of one person, or those of the last month that a name or a card number finds. */
    GetMenZhenXX: ({ ShenFenZH, KeyWord }, context) =>
      KeyWord
        ? findVisits(KeyWord, context)
        : personVisitsOf(context.institution, ShenFenZH).map(visit => toVisitRow(visit, context.institution))
  }
})

const toVisitRow = (visit: Visit, { name }: Institution) => ({
  JiuZhenID: visit.id,
  JiuZhenKH: visit.cardNumber,
  JiuZhenSJ: timeText(visit.time),
  JiuZhenKS: visit.departmentName,
  JiuZhenYY: name,
  BingRenXM: visit.patientName,
  ZhuZhenDuan: visit.diagnosis
})

function findVisits(searchText: string, { institution, now }: Context): VisitSearchRow[] {
  const doctorOf = (visit: Visit) =>
    institution.staff.find(
      ({ department, title }) => department.name === visit.departmentName && title === '副主任医师'
    )
  return [...outpatientsOf(institution), ...institution.inpatients.map(personOf)]
    .filter(({ name, cardNumber }) => name.includes(searchText) || cardNumber.startsWith(searchText))
    .flatMap(({ sex, age, identity, cardNumber }) =>
      personVisitsOf(institution, identity)
        .filter(visit => visit.cardNumber === cardNumber && visit.time > addDays(now, -31))
        .map(visit => ({
          ...toVisitRow(visit, institution),
          XingBie: sex,
          NianLing: age,
          JiuZhenYS: doctorOf(visit)?.name
        }))
    )
    .sort((a, b) => b.JiuZhenSJ.localeCompare(a.JiuZhenSJ))
}
