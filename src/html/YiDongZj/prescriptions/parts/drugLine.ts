import { asNumber, asText, equals } from '@/script/serviceValue'
import type { DrugLineNotes, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { unusedGroupNumber } from '../../parts/drugGroups'
import { scaleQuantity, isValidNumber, isHerbal, isVoid, subsidiaryRoute } from '../../parts/prescription'
import { usageKeyOf, withoutNulls, frequencyOf, unitsOf, type DrugChoiceRecord } from './drugChoice'

/** A line of a prescription as its editor shows it. */
export function getOldChooseJson(line: PrescriptionItem, parentLine?: PrescriptionItem): DrugChoiceRecord {
  const { usualUnit, isOutdated, isUnchecked } = line.notes ?? {}
  const drugChoice = {
    名称规格: { ...line, GuiGe: line.YaoPinGG, JiLiangDW: usualUnit ?? line.YiCiJLDW },
    单次用量: { YiCiJL: line.YiCiJL, YiCiJLDW: line.YiCiJLDW },
    给药方式: { YingWenMC: line.GeiYaoFSID, ZhongWenMC: line.GeiYaoFSMC },
    频率: frequencyOf(line),
    天数: line.YongYaoTS,
    注射: line.ZhuSheCS,
    数量: line.ShuLiang,
    父医嘱: parentLine,
    用药说明: line.YongYaoSM,
    isOutdated
  }
  return { ...drugChoice, checkedUsageKey: isUnchecked ? undefined : usageKeyOf(drugChoice) }
}

/** The unit that a dose of the drug is expected in: that of the chosen template, if the drug has it. */
function usualUnitOf({ 名称规格: drug, 常用用法, 单次用量 }: DrugChoiceRecord) {
  const drugUnits = unitsOf(drug)
  const likelyUnits = [常用用法?.JiLiangDW, drug?.JiLiangDW, 单次用量?.YiCiJLDW, drugUnits[0]].map(asText)
  return likelyUnits.find(unit => drugUnits.includes(unit))
}

function notesOf(drugChoice: DrugChoiceRecord): DrugLineNotes {
  const usualUnit = usualUnitOf(drugChoice)
  return {
    ...(usualUnit && !equals(drugChoice.单次用量?.YiCiJLDW, '', usualUnit) && { usualUnit }),
    ...(drugChoice.isOutdated && !equals(drugChoice.数量, '') && { isOutdated: true }),
    ...(usageKeyOf(drugChoice) !== drugChoice.checkedUsageKey && { isUnchecked: true })
  }
}

/** Whether a dose lacks its unit: 2 may mean tablets or packages. Some herbs have no unit at all. */
export const lacksUnit = ({ YiCiJL, YiCiJLDW, BaoZhuangDW }: PrescriptionItem) =>
  isValidNumber(YiCiJL) && equals(YiCiJLDW, '') && !equals(BaoZhuangDW, '')

function unitWarningOf(line: PrescriptionItem) {
  const { notes, YiCiJLDW } = line
  if (notes?.usualUnit) return `剂量单位已由${notes.usualUnit}改为${asText(YiCiJLDW)}，请核对`
  return lacksUnit(line) ? '剂量没有单位，请核对' : ''
}

/** Warnings of what may be intended, but is easily overlooked. */
export const warningsOf = (line: PrescriptionItem) => ({
  unit: isVoid(line) ? '' : unitWarningOf(line),
  quantity: line.notes?.isOutdated ? '数量未按当前用法重新计算，请核对' : '',
  route:
    equals(line.GeiYaoFSMC, subsidiaryRoute.ZhongWenMC) && equals(line.MWeiZhi, 0) && !isVoid(line)
      ? '没有父医嘱，用法仍为副药，请核对'
      : ''
})

/** Scales the quantity of a herb with its dose, because no service works it out. */
function scaleHerbQuantity({ 数量, 单次用量 }: DrugChoiceRecord, previousLine: PrescriptionItem = {}) {
  const { YiCiJL, YiCiJLDW } = 单次用量 ?? {}
  return equals(YiCiJLDW, previousLine.YiCiJLDW) ? scaleQuantity(数量, previousLine.YiCiJL, YiCiJL) : ''
}

/** The line to save. `prescription` holds only the other lines, `previousLine` is the one it replaces. */
export function makeYaoPin(
  prescription: PrescriptionRecord,
  drugChoice: DrugChoiceRecord,
  previousLine?: PrescriptionItem
): PrescriptionItem {
  const { 名称规格: drug = {}, 给药方式: route, 频率: frequency } = drugChoice
  const isHerb = isHerbal(prescription)
  const otherLines = prescription.YiShengJZMXList
  const parentLine = isHerb ? undefined : drugChoice.父医嘱
  const notes = notesOf(drugChoice)
  const line = withoutNulls({
    ChuFangHM: prescription.ChuFangHM,
    ChuFangID: prescription.ChuFangID,
    YiShengJZMID: prescription.YiShengJZMID,
    JieZhenUID: prescription.JieZhenUID,
    ChuFangZH: isHerb
      ? ''
      : parentLine
        ? parentLine.ChuFangZH
        : unusedGroupNumber(drug.YaoPinJGID, otherLines),
    FuYiZID: parentLine?.YaoPinJGID,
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
    ShuLiang: isHerb ? scaleHerbQuantity(drugChoice, previousLine) : drugChoice.数量,
    YiCiJL: drugChoice.单次用量?.YiCiJL,
    YiCiJLDW: drugChoice.单次用量?.YiCiJLDW,
    YongYaoSM: drugChoice.用药说明,
    YongYaoTS: drugChoice.天数,
    ZhuSheCS: drugChoice.注射,
    YaoPinCD: drug.YaoPinCD,
    YaoPinCDMC: drug.ChanDiMC,
    TiJi: drug.TiJi,
    TiJiDW: drug.TiJiDW,
    ZhongLiangDW: drug.ZhongLiangDW,
    ZhongLiang: drug.ZhongLiang,
    BaoZhuangDW: drug.BaoZhuangDW,
    BaoZhuangLiang: drug.BaoZhuangLiang,
    ZuiXiaoDW: drug.ZuiXiaoDW,
    ShunXuHao:
      (isHerb ? otherLines.length : Math.max(0, ...otherLines.map(other => asNumber(other.ShunXuHao) ?? 0))) +
      1,
    YiBaoDJ: '0',
    YiShengJZMXID: previousLine?.YiShengJZMXID,
    YiShengZT: previousLine ? previousLine.YiShengZT : '0',
    ZuoFeiBZ: previousLine ? 0 : '0',
    MWeiZhi: '0'
  } satisfies PrescriptionItem)
  const { ShenQingID, PinLvCS, ...herbLine } = line
  return { ...(isHerb ? herbLine : line), ...(Object.keys(notes).length && { notes }) }
}
