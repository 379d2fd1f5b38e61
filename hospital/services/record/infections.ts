import type { InfectionRecord } from '../../../src/script/rows/ward'
import { timeText } from '../../dates'
import { defineActions } from '../../service'
import { infectionEntriesOf, type InfectionEntry } from '../../world/record/infections'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The parameter is just the id of the stay. */
    GetZhuYuanBRYGXXList(BingRenID: string, { institution, now }) {
      const patient = institution.findPatient(BingRenID)
      return patient ? infectionEntriesOf(patient, now).map(toInfectionRecord) : []
    }
  }
})

const toInfectionRecord = (infectionEntry: InfectionEntry): InfectionRecord => ({
  INFECTED_TIME: `/Date(${infectionEntry.enteredAt.getTime()})/`,
  INFECTED_PART: infectionEntry.bodyPart,
  GENERATETIME: timeText(infectionEntry.enteredAt),
  FOCUS: infectionEntry.symptoms,
  DRUG_RESISTANT: infectionEntry.germ,
  ISNOSOCOMIAL: '入院48小时后发生',
  REASON: '抗菌药物升级使用3天',
  TIMES: 1,
  STATE: infectionEntry.state,
  REPORT_CONTENT: infectionEntry.isConfirmed === undefined ? null : infectionEntry.isConfirmed ? '1' : '0',
  MESSAGE: infectionEntry.officeMessage
})
