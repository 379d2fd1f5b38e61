import { asNumber, asText, type ServiceValue } from '@/script/serviceValue'
import type { ExamFeeRow, ExamPricing } from '@/script/rows/ordering'
import { roundToTwoDecimals } from '../report/figures'

const toAmount = (value: ServiceValue) => asNumber(value) ?? 0

/** With two decimals. */
export const moneyText = (value: ServiceValue) => roundToTwoDecimals(toAmount(value)).toFixed(2)

/** A number with two decimals; any other text stays. */
export const moneyOrText = (amount: ServiceValue) =>
  asNumber(amount) === undefined ? asText(amount) : moneyText(amount)

/** "¥12.50"; '' without a price. */
export const priceText = (price: ServiceValue) =>
  asNumber(price) === undefined ? '' : `¥${moneyText(price)}`

export const totalFeeText = (rows: readonly ExamFeeRow[]) =>
  moneyText(rows.reduce((sum, row) => sum + toAmount(row.DanJia) * toAmount(row.ShuLiang), 0))

/** A lab item counts once, whatever its quantity says. */
export const totalLabFeeText = (items: readonly ExamFeeRow[]) =>
  totalFeeText(items.map(({ DanJia }) => ({ DanJia, ShuLiang: 1 })))

export const feeRowsOf = (pricing?: ExamPricing | null) => pricing?.JianChaFYMXRList || []

/** "¥12.50*2" */
export const feeText = ({ DanJia, ShuLiang }: ExamFeeRow) => `¥${moneyText(DanJia)}*${toAmount(ShuLiang)}`
