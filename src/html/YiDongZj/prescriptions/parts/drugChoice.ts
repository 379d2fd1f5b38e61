import { asNumber, asText, is, type Loose } from '@/script/loose'
import type {
  CodedRow,
  CommonUsageRow,
  DrugCatalogueRow,
  Fields,
  PrescriptionItem,
  PrescriptionRecord
} from '@/script/rows/visit'
import { isDecimal, isHerbal, subsidiaryRoute } from '../../parts/prescription'

/** What has been chosen for one line so far. */
export interface DrugChoiceRecord {
  名称规格?: DrugCatalogueRow
  /** Once chosen, it fills the days whenever they are empty. */
  常用用法?: CommonUsageRow
  单次用量?: Fields<'YiCiJL' | 'YiCiJLDW'>
  给药方式?: CodedRow
  频率?: CodedRow
  天数?: Loose
  注射?: Loose
  数量?: Loose
  父医嘱?: PrescriptionItem
  用药说明?: Loose
}

/** What `M_YaoPingMess` carries. */
export type DrugAnswer =
  | { name: 'yaopingName'; mess: DrugCatalogueRow }
  | { name: 'YongFa'; mess: CommonUsageRow }
  | { name: 'GeiYaoFS' | 'PingCi'; mess: CodedRow }
  | { name: 'FuYiZ'; mess: PrescriptionItem }
  | { name: 'DanCiYL' | 'TianShu' | 'ShuLiang' | 'tieshu' | 'YongYaoSM'; mess: string; dw?: string }

/** The row of the parent list that ends a link. */
export const noParent = { YaoPinMC: '无' }

const frequencyOf = (line: PrescriptionItem) => ({
  YingWenMC: line.PinCiID,
  ZhongWenMC: line.PinCiMC,
  CiShu: line.PinLvCS
})

/** A line as its editor shows it; `others` are the prescription's other lines. */
export function getOldChooseJson(line: PrescriptionItem, others: PrescriptionItem[]): DrugChoiceRecord {
  const head = others.findLast(
    other => is(other.MWeiZhi, 1) && is(other.ChuFangZH, line.ChuFangZH) && !is(other.YaoPinID, line.YaoPinID)
  )
  return {
    名称规格: { ...line, GuiGe: line.YaoPinGG, JiLiangDW: line.YiCiJLDW },
    单次用量: { YiCiJL: line.YiCiJL, YiCiJLDW: line.YiCiJLDW },
    给药方式: { YingWenMC: line.GeiYaoFSID, ZhongWenMC: line.GeiYaoFSMC },
    频率: frequencyOf(line),
    天数: line.YongYaoTS,
    注射: line.ZhuSheCS,
    数量: line.ShuLiang,
    父医嘱: head ?? (is(line.FuYiZID, '') ? undefined : {}),
    用药说明: line.YongYaoSM
  }
}

export const headsGroup = (line: PrescriptionItem, others: PrescriptionItem[]) =>
  is(line.MWeiZhi, 1) && !is(line.ChuFangZH, '') && others.some(other => is(other.ChuFangZH, line.ChuFangZH))

export const isOtherDrug = ({ 名称规格 }: DrugChoiceRecord, drug: DrugCatalogueRow) =>
  !is(名称规格?.YaoPinID, drug.YaoPinID)

/** No row shows instructions, injections or the usage template, so another drug must not inherit them. */
export const withDrug = (choice: DrugChoiceRecord, drug: DrugCatalogueRow): DrugChoiceRecord => ({
  ...choice,
  ...(isOtherDrug(choice, drug) && { 注射: '', 数量: '', 用药说明: '', 常用用法: undefined }),
  名称规格: drug
})

const usageOf = (usage: CommonUsageRow): DrugChoiceRecord => ({
  单次用量: { YiCiJL: usage.DanCiJL, YiCiJLDW: usage.JiLiangDW },
  给药方式: { YingWenMC: usage.GeiYaoFSID, ZhongWenMC: usage.GeiYaoFS },
  频率: { YingWenMC: usage.PinCiID, ZhongWenMC: usage.PinCi, CiShu: usage.CiShu },
  天数: usage.ShiYongTS
})

function changesOf(choice: DrugChoiceRecord, { name, mess, ...typed }: DrugAnswer): DrugChoiceRecord {
  switch (name) {
    case 'yaopingName':
      return {
        ...withDrug(choice, mess),
        ...usageOf({ ...mess, CiShu: mess.PinLvCS }),
        数量: '',
        父医嘱: undefined
      }
    case 'YongFa':
      return { 常用用法: mess, ...usageOf(mess), ...(choice.父医嘱 && { 给药方式: choice.给药方式 }) }
    case 'FuYiZ':
      if (mess.YaoPinMC === noParent.YaoPinMC) return { 父医嘱: undefined, 天数: '' }
      return { 父医嘱: mess, 给药方式: subsidiaryRoute, 频率: frequencyOf(mess), 天数: mess.YongYaoTS }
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

/** The choice after an answer of a picker or the keypad. */
export function answered(choice: DrugChoiceRecord, answer: DrugAnswer): DrugChoiceRecord {
  const next = { ...choice, ...changesOf(choice, answer) }
  return is(next.天数, '') ? { ...next, 天数: next.常用用法?.ShiYongTS } : next
}

/** Why a text from the keypad is not taken. */
export function keypadRules({ name, mess }: DrugAnswer): [boolean, string][] {
  if (name !== 'DanCiYL' && name !== 'TianShu' && name !== 'ShuLiang' && name !== 'tieshu') return []
  return [
    [mess !== '' && !isDecimal(mess), `“${mess}”不是有效的数字`],
    [name === 'TianShu' && Number(mess) > 99, '天数不能大于99']
  ]
}

export const doseRules = ({ 单次用量 }: DrugChoiceRecord): [boolean, string][] => [
  [is(单次用量?.YiCiJL, '', 0), '剂量不能为空或0'],
  [!isDecimal(单次用量?.YiCiJL), '剂量不是有效的数字']
]

export const checkSave = (choice: DrugChoiceRecord): [boolean, string][] => [
  [!choice.名称规格, '药品不能为空'],
  ...doseRules(choice),
  [is(choice.给药方式?.YingWenMC, ''), '用法不能为空'],
  [is(choice.频率?.YingWenMC, ''), '频率不能为空'],
  [is(choice.数量, ''), '数量不能为空']
]

/** What may be meant, but is easily overlooked. */
export function doubts({ 名称规格: drug, 常用用法, 单次用量, 父医嘱, 给药方式 }: DrugChoiceRecord) {
  // The keypad starts with the smallest unit, whatever the dose was in: 20 mg become 20 tablets.
  const usual = asText(常用用法?.JiLiangDW ?? drug?.JiLiangDW)
  const unit = asText(单次用量?.YiCiJLDW)
  const lacksParent = is(父医嘱?.YaoPinMC, '') && 给药方式?.ZhongWenMC === subsidiaryRoute.ZhongWenMC
  return {
    unit: usual && unit && unit !== usual ? `剂量单位已由${usual}改为${unit}，请核对` : '',
    route: lacksParent ? '没有父医嘱，用法仍为副药，请核对' : ''
  }
}

export const getDwJson = ({ ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW }: DrugCatalogueRow = {}) =>
  [...new Set([ZuiXiaoDW, BaoZhuangDW, TiJiDW, ZhongLiangDW].map(asText))].filter(Boolean)

/** What the service works the quantity out from; nothing while a part of the usage is missing. */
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

/** The same fields, with '' for each missing value. */
export const filled = <Name extends string>(fields: Record<Name, Loose>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value ?? ''])) as Fields<Name>

/**
 * The key of a line that stands alone: its price id, unless that would put it into the group of another line, such as a
 * second infusion with the same solvent or one whose group was numbered by a save.
 */
function ownGroup(key: Loose, others: PrescriptionItem[]): Loose {
  const isTaken = is(key, '') || others.some(other => is(other.ChuFangZH, key))
  return isTaken ? ownGroup(`${asText(key)}+`, others) : key
}

/** The line to save. The prescription holds its other lines; `old` is the one it replaces. */
export function makeYaoPin(
  prescription: PrescriptionRecord,
  choice: DrugChoiceRecord,
  old?: PrescriptionItem
): PrescriptionItem {
  const { 名称规格: drug = {}, 给药方式: route, 频率: frequency } = choice
  const isHerb = isHerbal(prescription)
  const others = prescription.YiShengJZMXList
  const parent = isHerb || is(choice.父医嘱?.YaoPinJGID, '') ? undefined : choice.父医嘱
  const line = filled({
    ChuFangHM: prescription.ChuFangHM,
    ChuFangID: prescription.ChuFangID,
    YiShengJZMID: prescription.YiShengJZMID,
    JieZhenUID: prescription.JieZhenUID,
    ChuFangZH: isHerb ? '' : parent ? parent.ChuFangZH : ownGroup(drug.YaoPinJGID, others),
    FuYiZID: parent?.YaoPinJGID,
    ShenQingID: drug.ShenQingID,
    DanJia: drug.YaoPinJG,
    DanWei: drug.ZuiXiaoDW,
    PiShiBZ: drug.PiShiBZ,
    YaoPinGG: drug.GuiGe,
    YaoPinJG: drug.YaoPinJG,
    YaoPinJGID: drug.YaoPinJGID,
    YaoPinID: drug.YaoPinID,
    YaoPinMC: drug.YaoPinMC,
    GeiYaoFSID: route?.YingWenMC,
    GeiYaoFSMC: route?.ZhongWenMC,
    PinCiID: frequency?.YingWenMC,
    PinCiMC: frequency?.ZhongWenMC,
    PinLvCS: frequency?.CiShu,
    ShuLiang: choice.数量,
    YiCiJL: choice.单次用量?.YiCiJL,
    YiCiJLDW: choice.单次用量?.YiCiJLDW,
    YongYaoSM: choice.用药说明,
    YongYaoTS: choice.天数,
    ZhuSheCS: choice.注射,
    YaoPinCD: drug.YaoPinCD,
    YaoPinCDMC: drug.ChanDiMC,
    TiJi: drug.TiJi,
    TiJiDW: drug.TiJiDW,
    ZhongLiangDW: drug.ZhongLiangDW,
    ZhongLiang: drug.ZhongLiang,
    BaoZhuangDW: drug.BaoZhuangDW,
    BaoZhuangLiang: drug.BaoZhuangLiang,
    ZuiXiaoDW: drug.ZuiXiaoDW,
    ShunXuHao: (isHerb ? others.length : (asNumber(others.at(-1)?.ShunXuHao) ?? 0)) + 1,
    YiBaoDJ: '0',
    YiShengJZMXID: old?.YiShengJZMXID,
    YiShengZT: old ? old.YiShengZT : '0',
    ZuoFeiBZ: old ? 0 : '0',
    MWeiZhi: '0'
  })
  const { ShenQingID, PinLvCS, ...herb } = line
  return isHerb ? herb : line
}
