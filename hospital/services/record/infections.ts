import type { InfectionRecord } from '../../../src/script/rows/ward'
import { timeText } from '../../dates'
import { defineActions } from '../../service'
import { infectionsOf, type Infection } from '../../world/record/infections'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The parameter is just the id of the stay. */
    GetZhuYuanBRYGXXList(BingRenID: string, { institution, now }) {
      const patient = institution.findPatient(BingRenID)
      return patient ? infectionsOf(patient, now).map(toInfectionRecord) : []
    }
  }
})

const toInfectionRecord = (infection: Infection): InfectionRecord => ({
  INFECTED_TIME: `/Date(${infection.detectedAt.getTime()})/`,
  INFECTED_PART: infection.bodyPart,
  GENERATETIME: timeText(infection.detectedAt),
  FOCUS: infection.symptoms,
  DRUG_RESISTANT: infection.germ,
  ISNOSOCOMIAL: '入院48小时后发生',
  REASON: '抗菌药物升级使用3天',
  TIMES: 1,
  STATE: infection.state,
  REPORT_CONTENT: infection.isConfirmed === undefined ? null : infection.isConfirmed ? '1' : '0',
  MESSAGE: infection.officeMessage
})
