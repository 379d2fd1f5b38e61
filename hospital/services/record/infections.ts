import type { InfectionRecord } from '../../../src/script/rows/ward'
import { timeText } from '../../dates'
import { defineActions } from '../../service'
import { infectionsOf, type Infection } from '../../world/record/infections'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The parameter is just the id of the stay. */
    GetZhuYuanBRYGXXList(BingRenID: string, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      return patient ? infectionsOf(patient, now).map(record) : []
    }
  }
})

const record = (infection: Infection): InfectionRecord => ({
  INFECTED_TIME: `/Date(${infection.found.getTime()})/`,
  INFECTED_PART: infection.part,
  GENERATETIME: timeText(infection.found),
  FOCUS: infection.signs,
  DRUG_RESISTANT: infection.germ,
  ISNOSOCOMIAL: '入院48小时后发生',
  REASON: '抗菌药物升级使用3天',
  TIMES: 1,
  STATE: infection.state,
  REPORT_CONTENT: infection.isInfection === undefined ? null : infection.isInfection ? '1' : '0',
  MESSAGE: infection.message
})
