import type { FoundVisit } from '../../../src/script/rows/patientLists'
import { addDays, timeText } from '../../dates'
import { defineActions, type Context } from '../../service'
import { visitsOf, type Visit } from '../../world/alliance/ownPatients'
import { personOf } from '../../world/alliance/patients'
import { outpatientsOf } from '../../world/clinic/outpatients'
import type { Institution } from '../../world/institution'

export default defineActions({
  'API_MenZhenZZ.svc': {
    /** All visits of one person, or those of the last month that a name or a card number finds. */
    GetMenZhenXX: ({ ShenFenZH, KeyWord }, context) =>
      KeyWord
        ? findVisits(KeyWord, context)
        : visitsOf(context.institution, ShenFenZH).map(visit => visitRow(visit, context.institution))
  }
})

const visitRow = (visit: Visit, { name }: Institution) => ({
  JiuZhenID: visit.id,
  JiuZhenKH: visit.card,
  JiuZhenSJ: timeText(visit.time),
  JiuZhenKS: visit.department,
  JiuZhenYY: name,
  ZhuZhenDuan: visit.diagnosis
})

function findVisits(text: string, { institution, now }: Context): FoundVisit[] {
  const doctorOf = (visit: Visit) =>
    institution.staff.find(
      ({ department, title }) => department.name === visit.department && title === '副主任医师'
    )
  return [...outpatientsOf(institution), ...institution.inpatients.map(personOf)]
    .filter(({ name, card }) => name.includes(text) || card.startsWith(text))
    .flatMap(({ name, sex, age, identity, card }) =>
      visitsOf(institution, identity)
        .filter(visit => visit.card === card && visit.time > addDays(now, -31))
        .map(visit => ({
          ...visitRow(visit, institution),
          BingRenXM: name,
          XingBie: sex,
          NianLing: age,
          JiuZhenYS: doctorOf(visit)?.name
        }))
    )
    .sort((a, b) => b.JiuZhenSJ.localeCompare(a.JiuZhenSJ))
}
