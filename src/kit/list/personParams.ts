import { firstId, type ServiceValue } from '@/script/serviceValue'

/** What users call the number in a field. In any other field it is "病人编号". */
const numberNames: Record<string, string> = {
  JiuZhenKH: '就诊卡号',
  JIUZHENKH: '就诊卡号',
  JiuZhenID: '就诊编号',
  ShenFenZH: '身份证号'
}

/** Takes the place of parameters that would name nobody: nothing is requested, and the page shows the `reason`. */
export class MissingNumber {
  readonly reason: string
  constructor(fieldName: string) {
    this.reason = `没有${numberNames[fieldName] ?? '病人编号'}，无法查询`
  }
}

type Identity = Record<string, ServiceValue>

/**
 * The parameters of a list about one person, or `MissingNumber` when no field of `identity` says who it is: a service
 * may answer such a request with everybody's rows, or with the rows of all people without a number. `useList` and
 * `useReport` then request nothing. Any other request has to check for `MissingNumber` itself.
 */
export const personParams = (identity: Identity, otherParams?: object) =>
  orderedPersonParams(identity, { ...identity, ...otherParams })

/** As `personParams`, for a request whose fields have other names or another order: `params` is sent as it is. */
export const orderedPersonParams = <Params extends object>(identity: Identity, params: Params) =>
  firstId(...Object.values(identity)) ? params : new MissingNumber(Object.keys(identity)[0])
