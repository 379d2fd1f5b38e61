import { moneyText } from '@/kit/orders/fees'
import { plainNumberText } from '@/kit/record/orders'
import { chargedText, isCharged } from '@/kit/visit/charged'
import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'

export const isHerbal = (prescription: PrescriptionRecord) => equals(prescription.ChuFangLX, 4)

/** The route of a drug that is given together with another one, its parent. */
export const subsidiaryRoute = { YingWenMC: '99', ZhongWenMC: '副药', PinYinMa: 'FY' }

export const numberOrZero = (value: ServiceValue) => asNumber(value) ?? 0
export const isEmptyOrZero = (value: ServiceValue) => equals(value, '', 0)

export const isSubsidiary = (line: PrescriptionItem) =>
  !isEmptyOrZero(line.FuYiZID) || equals(line.GeiYaoFSMC, subsidiaryRoute.ZhongWenMC)

/** A void drug, prescription or diagnosis stays on record, but is neither taken nor paid for. */
export const isVoid = ({ ZuoFeiBZ }: { ZuoFeiBZ?: ServiceValue }) => equals(ZuoFeiBZ, 1)
export const voidText = '已作废,不允许修改'

/** What makes a prescription read-only. */
export const lockRulesOf = (prescription: PrescriptionRecord): [boolean, string][] => [
  [isCharged(prescription), chargedText],
  [isVoid(prescription), voidText]
]

/** Whether the phone shows this type of prescription. Other types are kept and saved unseen. */
export const isShownOnPhone = ({ ChuFangLX }: Pick<PrescriptionRecord, 'ChuFangLX'>) =>
  equals(ChuFangLX, '', 1, 2, 4)

/** A service may leave the list out. */
export const linesOf = (prescription: PrescriptionRecord) => prescription.YiShengJZMXList || []

export const validLinesOf = (prescription: PrescriptionRecord) =>
  isVoid(prescription) ? [] : linesOf(prescription).filter(line => !isVoid(line))

/** The keypad also lets "1..5" and "." through. */
export const isValidNumber = (text: ServiceValue) => /^(\d+\.?\d*|\.\d+)$/.test(asText(text))

/** Turns "7.0" into "7" and ".5" into "0.5". What isn't a number stays as it is. */
export const toPlainNumber = <Value extends ServiceValue>(value: Value): Value | string =>
  typeof value === 'string' && isValidNumber(value.trim()) ? plainNumberText(value) : value

/** Returns '' without an amount, even if there is a unit. */
export const withUnit = (amount: ServiceValue, unit: ServiceValue) =>
  asText(amount) && asText(amount) + asText(unit)

export const joinWithSlash = (...parts: ServiceValue[]) => parts.map(asText).filter(Boolean).join('/')

/** "每次0.5片/口服/每日一次/7天" */
export function usageText(line: PrescriptionItem): string {
  const dose = withUnit(line.YiCiJL, line.YiCiJLDW)
  return joinWithSlash(dose && `每次${dose}`, line.GeiYaoFSMC, line.PinCiMC, withUnit(line.YongYaoTS, '天'))
}

function herbPriceOf({ YaoPinJG, YiCiJL, YiCiJLDW, BaoZhuangDW, BaoZhuangLiang }: PrescriptionItem) {
  if (!numberOrZero(BaoZhuangLiang)) return 0
  return (
    (numberOrZero(YaoPinJG) * numberOrZero(YiCiJL)) /
    (equals(YiCiJLDW, BaoZhuangDW) ? 1 : numberOrZero(BaoZhuangLiang))
  )
}

/** Packages are rounded line by line, herbs only in the sum. */
export function totalPriceOf(prescription: PrescriptionRecord): ServiceValue {
  const { ChuFangLX, ChuFangJE, ZhongYaoTS } = prescription
  const lines = validLinesOf(prescription)
  if (equals(ChuFangLX, 1, 2))
    return lines.reduce<ServiceValue>(
      (sum, line) => moneyText(numberOrZero(sum) + numberOrZero(line.YaoPinJG) * numberOrZero(line.ShuLiang)),
      0
    )
  if (!isHerbal(prescription) || equals(ZhongYaoTS, '')) return ChuFangJE
  return moneyText(lines.reduce((sum, line) => sum + herbPriceOf(line), 0) * numberOrZero(ZhongYaoTS))
}

export const withTotalPrice = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  ChuFangJE: totalPriceOf(prescription)
})

/** Scales a quantity when what it depends on changes. Returns '' if that can't be worked out. */
export function scaleQuantity(
  quantity: ServiceValue,
  previousBasis: ServiceValue,
  newBasis: ServiceValue
): ServiceValue {
  if (equals(previousBasis, newBasis)) return quantity
  const result = (numberOrZero(quantity) * numberOrZero(newBasis)) / numberOrZero(previousBasis)
  return result && Number.isFinite(result) ? String(+result.toFixed(4)) : ''
}

/** Whether the pharmacy decocts the herbs: "1", "0", or '' while nobody has said. */
export function decoctionFlagOf({ DaiJianBZ, DaiJianTS }: PrescriptionRecord): string {
  if (!equals(DaiJianBZ, '')) return asText(DaiJianBZ)
  return isEmptyOrZero(DaiJianTS) ? '' : '1'
}

/** "7贴/代煎/水煎服" */
export const herbalUsageText = (prescription: PrescriptionRecord) =>
  joinWithSlash(
    withUnit(prescription.ZhongYaoTS, '贴'),
    equals(decoctionFlagOf(prescription), 1) ? '代煎' : '',
    prescription.YaoPinTSFFMC
  )
