import { asNumber, asText, is } from '@/script/loose'
import type { LineNotes, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import {
  inProportion,
  isDecimal,
  isHerbal,
  isVoid,
  unusedGroupNumber,
  subsidiaryRoute
} from '../../parts/prescription'
import { checkedUsage, filled, frequencyOf, unitsOf, type DrugChoiceRecord } from './drugChoice'

/** A line of a prescription as its editor shows it. */
export function getOldChooseJson(line: PrescriptionItem, parent?: PrescriptionItem): DrugChoiceRecord {
  const { usualUnit, isOutdated, isUnchecked } = line.notes ?? {}
  const choice = {
    名称规格: { ...line, GuiGe: line.YaoPinGG, JiLiangDW: usualUnit ?? line.YiCiJLDW },
    单次用量: { YiCiJL: line.YiCiJL, YiCiJLDW: line.YiCiJLDW },
    给药方式: { YingWenMC: line.GeiYaoFSID, ZhongWenMC: line.GeiYaoFSMC },
    频率: frequencyOf(line),
    天数: line.YongYaoTS,
    注射: line.ZhuSheCS,
    数量: line.ShuLiang,
    父医嘱: parent,
    用药说明: line.YongYaoSM,
    isOutdated
  }
  return { ...choice, checked: isUnchecked ? undefined : checkedUsage(choice) }
}

/** The unit that a dose of the drug is expected in: that of the chosen template, if the drug has it. */
function usualUnit({ 名称规格: drug, 常用用法, 单次用量 }: DrugChoiceRecord) {
  const drugUnits = unitsOf(drug)
  const likely = [常用用法?.JiLiangDW, drug?.JiLiangDW, 单次用量?.YiCiJLDW, drugUnits[0]].map(asText)
  return likely.find(unit => drugUnits.includes(unit))
}

function notesOf(choice: DrugChoiceRecord): LineNotes {
  const unit = usualUnit(choice)
  return {
    ...(unit && !is(choice.单次用量?.YiCiJLDW, '', unit) && { usualUnit: unit }),
    ...(choice.isOutdated && !is(choice.数量, '') && { isOutdated: true }),
    ...(checkedUsage(choice) !== choice.checked && { isUnchecked: true })
  }
}

/** Whether a dose lacks its unit: 2 may mean tablets or packages. Some herbs have no unit at all. */
export const lacksUnit = ({ YiCiJL, YiCiJLDW, BaoZhuangDW }: PrescriptionItem) =>
  isDecimal(YiCiJL) && is(YiCiJLDW, '') && !is(BaoZhuangDW, '')

function unitDoubt(line: PrescriptionItem) {
  const { notes, YiCiJLDW } = line
  if (notes?.usualUnit) return `剂量单位已由${notes.usualUnit}改为${asText(YiCiJLDW)}，请核对`
  return lacksUnit(line) ? '剂量没有单位，请核对' : ''
}

/** Warnings of what may be intended, but is easily overlooked. */
export const doubtsOf = (line: PrescriptionItem) => ({
  unit: isVoid(line) ? '' : unitDoubt(line),
  quantity: line.notes?.isOutdated ? '数量未按当前用法重新计算，请核对' : '',
  route:
    line.GeiYaoFSMC === subsidiaryRoute.ZhongWenMC && is(line.MWeiZhi, 0) && !isVoid(line)
      ? '没有父医嘱，用法仍为副药，请核对'
      : ''
})

/** Scales the quantity of a herb with its dose, because no service works it out. */
function herbQuantity({ 数量, 单次用量 }: DrugChoiceRecord, old: PrescriptionItem = {}) {
  const { YiCiJL, YiCiJLDW } = 单次用量 ?? {}
  return is(YiCiJLDW, old.YiCiJLDW) ? inProportion(数量, old.YiCiJL, YiCiJL) : ''
}

/** The line to save. `prescription` holds only the other lines, `old` is the one it replaces. */
export function makeYaoPin(
  prescription: PrescriptionRecord,
  choice: DrugChoiceRecord,
  old?: PrescriptionItem
): PrescriptionItem {
  const { 名称规格: drug = {}, 给药方式: route, 频率: frequency } = choice
  const isHerb = isHerbal(prescription)
  const others = prescription.YiShengJZMXList
  const parent = isHerb ? undefined : choice.父医嘱
  const notes = notesOf(choice)
  const line = filled({
    ChuFangHM: prescription.ChuFangHM,
    ChuFangID: prescription.ChuFangID,
    YiShengJZMID: prescription.YiShengJZMID,
    JieZhenUID: prescription.JieZhenUID,
    ChuFangZH: isHerb ? '' : parent ? parent.ChuFangZH : unusedGroupNumber(drug.YaoPinJGID, others),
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
    ShuLiang: isHerb ? herbQuantity(choice, old) : choice.数量,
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
    ShunXuHao: (isHerb ? others.length : Math.max(0, ...others.map(one => asNumber(one.ShunXuHao) ?? 0))) + 1,
    YiBaoDJ: '0',
    YiShengJZMXID: old?.YiShengJZMXID,
    YiShengZT: old ? old.YiShengZT : '0',
    ZuoFeiBZ: old ? 0 : '0',
    MWeiZhi: '0'
  } satisfies PrescriptionItem)
  const { ShenQingID, PinLvCS, ...herb } = line
  return { ...(isHerb ? herb : line), ...(Object.keys(notes).length && { notes }) }
}
