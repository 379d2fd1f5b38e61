import { asNumber, asText, type Loose } from '@/script/loose'
import type { ExamFeeRow, ExamPricing } from '@/script/rows/ordering'
import { round } from '../report/figures'

const amount = (value: Loose) => asNumber(value) ?? 0

/** With two decimals. */
export const money = (value: Loose) => round(amount(value)).toFixed(2)

/** A number with two decimals; any other text stays. */
export const amountText = (sum: Loose) => (asNumber(sum) === undefined ? asText(sum) : money(sum))

/** "¥12.50"; '' without a price. */
export const priceText = (price: Loose) => (asNumber(price) === undefined ? '' : `¥${money(price)}`)

export const sumFee = (rows: readonly ExamFeeRow[]) =>
  money(rows.reduce((sum, row) => sum + amount(row.DanJia) * amount(row.ShuLiang), 0))

/** A lab item counts once, whatever its quantity says. */
export const sumLabFee = (items: readonly ExamFeeRow[]) =>
  sumFee(items.map(({ DanJia }) => ({ DanJia, ShuLiang: 1 })))

export const feeRowsOf = (priced?: ExamPricing | null) => priced?.JianChaFYMXRList || []

/** "¥12.50*2" */
export const feeText = ({ DanJia, ShuLiang }: ExamFeeRow) => `¥${money(DanJia)}*${amount(ShuLiang)}`
