import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type {
  UsageCodeRow,
  CommonUsageRow,
  DrugCatalogueRow,
  OptionalFields,
  PrescriptionItem
} from '@/script/rows/visit'
import { isValidNumber, toPlainNumber, subsidiaryRoute } from '../../parts/prescription'

/** What has been chosen for a line of a prescription. */
export interface DrugChoiceRecord {
  名称规格?: DrugCatalogueRow
  /** A usage template. It fills in the days whenever they are empty. */
  常用用法?: CommonUsageRow
  单次用量?: OptionalFields<'YiCiJL' | 'YiCiJLDW'>
  给药方式?: UsageCodeRow
  频率?: UsageCodeRow
  天数?: ServiceValue
  注射?: ServiceValue
  数量?: ServiceValue
  父医嘱?: PrescriptionItem
  用药说明?: ServiceValue
  /** The quantity was worked out for another usage. */
  isOutdated?: boolean
  /** The usage that the hospital's check has seen. */
  checkedUsageKey?: string
}

/** Data of the event `M_YaoPingMess`. */
export type DrugAnswer =
  | { name: 'yaopingName'; mess: DrugCatalogueRow }
  | { name: 'YongFa'; mess: CommonUsageRow }
  | { name: 'GeiYaoFS' | 'PingCi'; mess: UsageCodeRow }
  | { name: 'FuYiZ'; mess: PrescriptionItem }
  | { name: 'DanCiYL' | 'TianShu' | 'ShuLiang' | 'tieshu' | 'YongYaoSM'; mess: string; dw?: string }

/** The row in the list of parents that removes the parent. */
export const noParentRow = { YaoPinMC: '无' }

export const frequencyOf = (line: PrescriptionItem) => ({
  YingWenMC: line.PinCiID,
  ZhongWenMC: line.PinCiMC,
  CiShu: line.PinLvCS
})

/** Route, frequency and days as one text. */
const scheduleKeyOf = ({ 给药方式, 频率, 天数 }: DrugChoiceRecord) =>
  [给药方式?.YingWenMC, 频率?.YingWenMC, 天数].map(asText).join('/')

/** All that the check of a drug depends on, as one text. */
export const usageKeyOf = (choice: DrugChoiceRecord) =>
  [choice.单次用量?.YiCiJL, choice.单次用量?.YiCiJLDW, scheduleKeyOf(choice)].map(asText).join('/')

export const isOtherDrug = ({ 名称规格 }: DrugChoiceRecord, drug: DrugCatalogueRow) =>
  !equals(名称规格?.YaoPinID, drug.YaoPinID)

/** The code 0 without a name means "none", as '' does. */
const toUsageCode = (code: ServiceValue, name: ServiceValue): UsageCodeRow => ({
  YingWenMC: equals(code, 0) && equals(name, '') ? '' : code,
  ZhongWenMC: name
})

const toUsage = (usageRow: CommonUsageRow): DrugChoiceRecord => ({
  单次用量: { YiCiJL: toPlainNumber(usageRow.DanCiJL), YiCiJLDW: usageRow.JiLiangDW },
  给药方式: toUsageCode(usageRow.GeiYaoFSID, usageRow.GeiYaoFS),
  频率: { ...toUsageCode(usageRow.PinCiID, usageRow.PinCi), CiShu: usageRow.CiShu },
  天数: toPlainNumber(usageRow.ShiYongTS)
})
const usualUsageOf = (drug: DrugCatalogueRow) => toUsage({ ...drug, CiShu: drug.PinLvCS })

/** Another drug doesn't inherit the quantity, instructions, injections and usage template. */
export const withDrug = (choice: DrugChoiceRecord, drug: DrugCatalogueRow): DrugChoiceRecord => ({
  ...choice,
  ...(isOtherDrug(choice, drug) && { 注射: '', 数量: '', 用药说明: '', 常用用法: undefined }),
  名称规格: drug,
  checkedUsageKey: usageKeyOf(usualUsageOf(drug))
})

/** A subsidiary drug has its parent's frequency and days. A group made at the hospital may give it another route. */
const subsidiaryUsageOf = (parent: PrescriptionItem, route?: UsageCodeRow): DrugChoiceRecord => ({
  给药方式: equals(route?.YingWenMC, '') ? subsidiaryRoute : route,
  频率: frequencyOf(parent),
  天数: parent.YongYaoTS
})

const isSubsidiaryRoute = (route?: UsageCodeRow) => equals(route?.ZhongWenMC, subsidiaryRoute.ZhongWenMC)

function changesOf(choice: DrugChoiceRecord, { name, mess, ...otherFields }: DrugAnswer): DrugChoiceRecord {
  switch (name) {
    case 'yaopingName':
      return {
        ...withDrug(choice, mess),
        ...usualUsageOf(mess),
        // An additive keeps its route. With the usual route of the drug, it would be given undiluted.
        ...(isSubsidiaryRoute(choice.给药方式) && { 给药方式: choice.给药方式 }),
        数量: ''
      }
    case 'YongFa':
      return { 常用用法: mess, ...toUsage(mess) }
    case 'FuYiZ':
      if (mess.YaoPinMC === noParentRow.YaoPinMC) return { 父医嘱: undefined, 天数: '' }
      return { 父医嘱: mess }
    case 'DanCiYL':
      return { 单次用量: { YiCiJL: mess, YiCiJLDW: 'dw' in otherFields ? otherFields.dw : '' } }
    case 'GeiYaoFS':
      return { 给药方式: mess }
    case 'PingCi':
      return { 频率: mess }
    case 'TianShu':
      return { 天数: mess }
    case 'YongYaoSM':
      return { 用药说明: mess }
    default:
      return {}
  }
}

/** Applies an answer of a picker or the keypad to the choice. */
export function applyAnswer(choice: DrugChoiceRecord, answer: DrugAnswer): DrugChoiceRecord {
  const newChoice = applyAnswerToUsage(choice, answer)
  // The number of injections belongs to the former usage. If it is empty, the hospital counts them again.
  return scheduleKeyOf(newChoice) === scheduleKeyOf(choice) ? newChoice : { ...newChoice, 注射: '' }
}

function applyAnswerToUsage(choice: DrugChoiceRecord, answer: DrugAnswer): DrugChoiceRecord {
  const newChoice = { ...choice, ...changesOf(choice, answer) }
  // In a group made at the hospital, a drug may be given less often than its parent. A new dose doesn't change that.
  const keepsSchedule = equals(answer.name, 'DanCiYL', 'ShuLiang', 'YongYaoSM')
  if (newChoice.父医嘱 && keepsSchedule) return newChoice
  if (newChoice.父医嘱)
    return {
      ...newChoice,
      ...subsidiaryUsageOf(newChoice.父医嘱, answer.name === 'FuYiZ' ? undefined : choice.给药方式)
    }
  return equals(newChoice.天数, '')
    ? { ...newChoice, 天数: toPlainNumber(newChoice.常用用法?.ShiYongTS) }
    : newChoice
}

const isTypedNumber = (answer: DrugAnswer): answer is Extract<DrugAnswer, { mess: string }> =>
  ['DanCiYL', 'TianShu', 'ShuLiang', 'tieshu'].includes(answer.name)

/** What makes a text from the keypad invalid. */
export const keypadRulesOf = (answer: DrugAnswer): [boolean, string][] =>
  isTypedNumber(answer)
    ? [
        [answer.mess !== '' && !isValidNumber(answer.mess), `“${answer.mess}”不是有效的数字`],
        [answer.name === 'TianShu' && Number(answer.mess) > 99, '天数不能大于99']
      ]
    : []

export const withPlainNumber = (answer: DrugAnswer): DrugAnswer =>
  isTypedNumber(answer) ? { ...answer, mess: toPlainNumber(answer.mess) } : answer

const toDistinctTexts = (units: ServiceValue[]) =>
  [...new Set(units.map(asText))].filter(unit => !equals(unit, ''))

export const getDwJson = ({ ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW }: DrugCatalogueRow = {}) =>
  toDistinctTexts([ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW])

export const unitsOf = (drug?: DrugCatalogueRow) => toDistinctTexts([drug?.JiLiangDW, ...getDwJson(drug)])

/**
 * The keypad's units for a dose, the present one first. If there are more than four, the package is left out unless
 * the dose is in packages.
 */
export function doseUnitsOf({ 单次用量, 名称规格: drug = {} }: DrugChoiceRecord, isHerb: boolean) {
  const { JiLiangDW, ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW } = drug
  const units = toDistinctTexts([单次用量?.YiCiJLDW, ...(isHerb ? [JiLiangDW, BaoZhuangDW] : unitsOf(drug))])
  return units.length > 4 ? toDistinctTexts([units[0], JiLiangDW, ZuiXiaoDW, TiJiDW, ZhongLiangDW]) : units
}

export function doseRulesOf(choice: DrugChoiceRecord, isHerb = false): [boolean, string][] {
  const { YiCiJL, YiCiJLDW } = choice.单次用量 ?? {}
  const mayLackUnit = isHerb && !doseUnitsOf(choice, isHerb).length
  return [
    [equals(YiCiJL, '', 0), '剂量不能为空或0'],
    [!isValidNumber(YiCiJL), '剂量不是有效的数字'],
    [equals(YiCiJLDW, '') && !mayLackUnit, '剂量单位不能为空']
  ]
}

export const checkSave = (choice: DrugChoiceRecord): [boolean, string][] => [
  [!choice.名称规格, '药品不能为空'],
  ...doseRulesOf(choice),
  [equals(choice.给药方式?.YingWenMC, ''), '用法不能为空'],
  [equals(choice.频率?.YingWenMC, ''), '频率不能为空'],
  [equals(choice.数量, ''), '数量不能为空'],
  [equals(choice.数量, 0), '数量不能为0']
]

/** From this request the service works out the quantity. Undefined while a part of the usage is missing. */
export function createQuantityRequest(ChuFangLX: ServiceValue, choice: DrugChoiceRecord) {
  const { YaoPinID, TiJiDW, ZhongLiangDW, ZuiXiaoDW } = choice.名称规格 ?? {}
  const { YiCiJL: dose, YiCiJLDW: doseUnit } = choice.单次用量 ?? {}
  const [PinLv, TianShu, GeiYaoFSID] = [choice.频率?.YingWenMC, choice.天数, choice.给药方式?.YingWenMC]
  if (equals('', dose, doseUnit, PinLv, TianShu, GeiYaoFSID)) return
  return withoutNulls({
    ChuFangLX,
    ShuLiang: dose,
    KaiFangDW: doseUnit,
    PinLv,
    YaoPinID,
    TiJiDW,
    ZhongLiangDW,
    ZuiXiaoDW,
    TianShu,
    GeiYaoFSID
  })
}

/** Replaces missing values with ''. */
export const withoutNulls = <Name extends string>(fields: Record<Name, ServiceValue>) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, value ?? ''])
  ) as OptionalFields<Name>
