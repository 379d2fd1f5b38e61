import { asText, is, type Loose } from '@/script/loose'
import type {
  CodedRow,
  CommonUsageRow,
  DrugCatalogueRow,
  Fields,
  PrescriptionItem
} from '@/script/rows/visit'
import { isDecimal, plain, subsidiaryRoute } from '../../parts/prescription'

/** What has been chosen for a line of a prescription. */
export interface DrugChoiceRecord {
  名称规格?: DrugCatalogueRow
  /** A usage template. It fills in the days whenever they are empty. */
  常用用法?: CommonUsageRow
  单次用量?: Fields<'YiCiJL' | 'YiCiJLDW'>
  给药方式?: CodedRow
  频率?: CodedRow
  天数?: Loose
  注射?: Loose
  数量?: Loose
  父医嘱?: PrescriptionItem
  用药说明?: Loose
  /** The quantity was worked out for another usage. */
  isOutdated?: boolean
  /** The usage that the hospital's check has seen. */
  checked?: string
}

/** Data of the event `M_YaoPingMess`. */
export type DrugAnswer =
  | { name: 'yaopingName'; mess: DrugCatalogueRow }
  | { name: 'YongFa'; mess: CommonUsageRow }
  | { name: 'GeiYaoFS' | 'PingCi'; mess: CodedRow }
  | { name: 'FuYiZ'; mess: PrescriptionItem }
  | { name: 'DanCiYL' | 'TianShu' | 'ShuLiang' | 'tieshu' | 'YongYaoSM'; mess: string; dw?: string }

/** The row in the list of parents that removes the parent. */
export const noParent = { YaoPinMC: '无' }

export const frequencyOf = (line: PrescriptionItem) => ({
  YingWenMC: line.PinCiID,
  ZhongWenMC: line.PinCiMC,
  CiShu: line.PinLvCS
})

/** Route, frequency and days as one text. */
const givenAs = ({ 给药方式, 频率, 天数 }: DrugChoiceRecord) =>
  [给药方式?.YingWenMC, 频率?.YingWenMC, 天数].map(asText).join('/')

/** All that the check of a drug depends on, as one text. */
export const checkedUsage = (choice: DrugChoiceRecord) =>
  [choice.单次用量?.YiCiJL, choice.单次用量?.YiCiJLDW, givenAs(choice)].map(asText).join('/')

export const isOtherDrug = ({ 名称规格 }: DrugChoiceRecord, drug: DrugCatalogueRow) =>
  !is(名称规格?.YaoPinID, drug.YaoPinID)

const usageOf = (usage: CommonUsageRow): DrugChoiceRecord => ({
  单次用量: { YiCiJL: plain(usage.DanCiJL), YiCiJLDW: usage.JiLiangDW },
  给药方式: { YingWenMC: usage.GeiYaoFSID, ZhongWenMC: usage.GeiYaoFS },
  频率: { YingWenMC: usage.PinCiID, ZhongWenMC: usage.PinCi, CiShu: usage.CiShu },
  天数: plain(usage.ShiYongTS)
})
const usualUsage = (drug: DrugCatalogueRow) => usageOf({ ...drug, CiShu: drug.PinLvCS })

/** Another drug doesn't inherit the quantity, instructions, injections and usage template. */
export const withDrug = (choice: DrugChoiceRecord, drug: DrugCatalogueRow): DrugChoiceRecord => ({
  ...choice,
  ...(isOtherDrug(choice, drug) && { 注射: '', 数量: '', 用药说明: '', 常用用法: undefined }),
  名称规格: drug,
  checked: checkedUsage(usualUsage(drug))
})

/** A subsidiary drug has its parent's frequency and days. A group made at the hospital may give it another route. */
const usageWith = (parent: PrescriptionItem, route?: CodedRow): DrugChoiceRecord => ({
  给药方式: is(route?.YingWenMC, '') ? subsidiaryRoute : route,
  频率: frequencyOf(parent),
  天数: parent.YongYaoTS
})

const isSubsidiaryRoute = (route?: CodedRow) => route?.ZhongWenMC === subsidiaryRoute.ZhongWenMC

function changesOf(choice: DrugChoiceRecord, { name, mess, ...typed }: DrugAnswer): DrugChoiceRecord {
  switch (name) {
    case 'yaopingName':
      return {
        ...withDrug(choice, mess),
        ...usualUsage(mess),
        // An additive keeps its route. With the usual route of the drug, it would be given undiluted.
        ...(isSubsidiaryRoute(choice.给药方式) && { 给药方式: choice.给药方式 }),
        数量: ''
      }
    case 'YongFa':
      return { 常用用法: mess, ...usageOf(mess) }
    case 'FuYiZ':
      if (mess.YaoPinMC === noParent.YaoPinMC) return { 父医嘱: undefined, 天数: '' }
      return { 父医嘱: mess }
    case 'DanCiYL':
      return { 单次用量: { YiCiJL: mess, YiCiJLDW: 'dw' in typed ? typed.dw : '' } }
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
export function answered(choice: DrugChoiceRecord, answer: DrugAnswer): DrugChoiceRecord {
  const next = usageAfter(choice, answer)
  // The number of injections belongs to the former usage. If it is empty, the hospital counts them again.
  return givenAs(next) === givenAs(choice) ? next : { ...next, 注射: '' }
}

function usageAfter(choice: DrugChoiceRecord, answer: DrugAnswer): DrugChoiceRecord {
  const next = { ...choice, ...changesOf(choice, answer) }
  // In a group made at the hospital, a drug may be given less often than its parent. A new dose doesn't change that.
  if (next.父医嘱 && is(answer.name, 'DanCiYL', 'ShuLiang', 'YongYaoSM')) return next
  if (next.父医嘱)
    return { ...next, ...usageWith(next.父医嘱, answer.name === 'FuYiZ' ? undefined : choice.给药方式) }
  return is(next.天数, '') ? { ...next, 天数: plain(next.常用用法?.ShiYongTS) } : next
}

const isNumber = (answer: DrugAnswer): answer is Extract<DrugAnswer, { mess: string }> =>
  ['DanCiYL', 'TianShu', 'ShuLiang', 'tieshu'].includes(answer.name)

/** What makes a text from the keypad invalid. */
export const keypadRules = (answer: DrugAnswer): [boolean, string][] =>
  isNumber(answer)
    ? [
        [answer.mess !== '' && !isDecimal(answer.mess), `“${answer.mess}”不是有效的数字`],
        [answer.name === 'TianShu' && Number(answer.mess) > 99, '天数不能大于99']
      ]
    : []

export const inPlainNumbers = (answer: DrugAnswer): DrugAnswer =>
  isNumber(answer) ? { ...answer, mess: plain(answer.mess) } : answer

const distinct = (units: Loose[]) => [...new Set(units.map(asText))].filter(Boolean)

export const getDwJson = ({ ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW }: DrugCatalogueRow = {}) =>
  distinct([ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW])

export const unitsOf = (drug?: DrugCatalogueRow) => distinct([drug?.JiLiangDW, ...getDwJson(drug)])

/** The keypad's units for a dose, the present one first. If there are more than four, the package is left out. */
export function doseUnits({ 单次用量, 名称规格: drug = {} }: DrugChoiceRecord, isHerb: boolean) {
  const { JiLiangDW, ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW } = drug
  const units = distinct([单次用量?.YiCiJLDW, ...(isHerb ? [JiLiangDW, BaoZhuangDW] : unitsOf(drug))])
  return units.length > 4 ? distinct([units[0], JiLiangDW, ZuiXiaoDW, TiJiDW, ZhongLiangDW]) : units
}

export function doseRules(choice: DrugChoiceRecord, isHerb = false): [boolean, string][] {
  const { YiCiJL, YiCiJLDW } = choice.单次用量 ?? {}
  const mayLackUnit = isHerb && !doseUnits(choice, isHerb).length
  return [
    [is(YiCiJL, '', 0), '剂量不能为空或0'],
    [!isDecimal(YiCiJL), '剂量不是有效的数字'],
    [is(YiCiJLDW, '') && !mayLackUnit, '剂量单位不能为空']
  ]
}

export const checkSave = (choice: DrugChoiceRecord): [boolean, string][] => [
  [!choice.名称规格, '药品不能为空'],
  ...doseRules(choice),
  [is(choice.给药方式?.YingWenMC, ''), '用法不能为空'],
  [is(choice.频率?.YingWenMC, ''), '频率不能为空'],
  [is(choice.数量, ''), '数量不能为空'],
  [is(choice.数量, 0), '数量不能为0']
]

/** From this request the service works out the quantity. Undefined while a part of the usage is missing. */
export function quantityRequest(ChuFangLX: Loose, choice: DrugChoiceRecord) {
  const { YaoPinID, TiJiDW, ZhongLiangDW, ZuiXiaoDW } = choice.名称规格 ?? {}
  const { YiCiJL: ShuLiang, YiCiJLDW: KaiFangDW } = choice.单次用量 ?? {}
  const [PinLv, TianShu, GeiYaoFSID] = [choice.频率?.YingWenMC, choice.天数, choice.给药方式?.YingWenMC]
  if (is('', ShuLiang, KaiFangDW, PinLv, TianShu, GeiYaoFSID)) return
  return filled({
    ChuFangLX,
    ShuLiang,
    KaiFangDW,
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
export const filled = <Name extends string>(fields: Record<Name, Loose>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value ?? ''])) as Fields<Name>
