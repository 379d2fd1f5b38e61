import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { CopyApplication, RequestedRecord } from '@/script/rows/recordCopies'

export const couriers = ['顺丰', 'EMS', '申通', '圆通', '中通', '韵达', '百世', '宅急送']

export const recordsOf = (application: CopyApplication) => application.ZhuYuanBLDYMX ?? []
export const isFailed = (record: RequestedRecord) => equals(record.ShenHeZT, 2)
export const hasFailedRecord = (application: CopyApplication) => recordsOf(application).some(isFailed)
export const isByCourier = ({ HuoQuFS }: Partial<CopyApplication>) => equals(HuoQuFS, 1)

const deliveryFields = ['HuoQuFS', 'ShouJianRen', 'ShouJianRSJ', 'ShouJianRDZ', 'ShouJianRYB'] as const
/** The fields of the delivery that the patient has changed since the application was loaded. */
export function findNewDelivery(
  application: CopyApplication,
  latestApplication: CopyApplication
): Partial<CopyApplication> {
  const newDelivery = Object.fromEntries(
    deliveryFields
      .filter(field => latestApplication[field] !== undefined)
      .filter(field => !equals(latestApplication[field], application[field]))
      .map(field => [field, latestApplication[field]])
  )
  // Courier and waybill were for the former way of delivery.
  return 'HuoQuFS' in newDelivery ? { ...newDelivery, KuaiDiGS: '', YunDanHao: '' } : newDelivery
}

const isBlank = (value: ServiceValue) => !asText(value).trim()
const toFen = (yuan: ServiceValue) => Math.round((asNumber(yuan) ?? 0) * 100)

/** Before a review, a total of 0 means that there is none. The number 0 shows as empty, unlike a typed "0". */
export const markMissingTotal = (application: CopyApplication): CopyApplication =>
  equals(application.ShenQingZT, 2) && asNumber(application.ShiJiJE) === 0
    ? { ...application, ShiJiJE: 0 }
    : application

/** The total as typed; empty for the number 0. */
export const totalTextOf = ({ ShiJiJE }: CopyApplication) => asText(ShiJiJE || '')

/** What is left of the deposit; undefined while the total isn't a valid amount. */
export function refundOf(application: CopyApplication): number | undefined {
  const totalText = totalTextOf(application).trim()
  if (/^\d+(\.\d{0,2})?$/.test(totalText)) return (toFen(application.YaJin) - toFen(totalText)) / 100
}

export function reviewRulesOf(application: CopyApplication): [boolean, string][] {
  const recordRules = recordsOf(application).flatMap((record): [boolean, string][] => [
    [!equals(record.ShenHeZT, 1, 2), '请审批每一份病历记录！'],
    [isFailed(record) && isBlank(record.ShenHeSBYY), '请输入不通过病历记录的原因！']
  ])
  if (hasFailedRecord(application)) return recordRules
  const refund = refundOf(application)
  return [
    ...recordRules,
    [isBlank(totalTextOf(application)), '请输入总计金额！'],
    [refund === undefined, '请输入正确的总计金额！'],
    [(refund ?? 0) < 0, '总计金额不能超过押金！'],
    [isByCourier(application) && isBlank(application.KuaiDiGS), '请输入快递公司！'],
    [isByCourier(application) && isBlank(application.YunDanHao), '请输入运单号！']
  ]
}

/** One failed record fails the application, which then has no refund. */
export const verdictFieldsOf = (application: CopyApplication) =>
  hasFailedRecord(application) ? { ShenQingZT: -1 } : { ShenQingZT: 4, TuiKuanJE: refundOf(application) }

/** All that a review decides, as a text to compare. */
export const reviewTextOf = (application: CopyApplication) =>
  [
    application.ShenQingZT,
    asNumber(application.ShiJiJE) ?? 0,
    application.KuaiDiGS,
    application.YunDanHao,
    ...recordsOf(application).flatMap(({ ShenHeZT, ShenHeSBYY }) => [ShenHeZT, ShenHeSBYY])
  ].join('|')

/** Removes the reasons against records that have passed after all. */
export const withoutOldReasons = (application: CopyApplication): CopyApplication => ({
  ...application,
  ZhuYuanBLDYMX: recordsOf(application).map(record =>
    record.ShenHeSBYY && !isFailed(record) ? { ...record, ShenHeSBYY: '' } : record
  )
})
