import { is, type Loose } from '@/script/loose'
import type { DrugCatalogueRow, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { plain, validLines } from '../../parts/prescription'
import { filled } from './drugChoice'

const orZero = (value: Loose) => (is(value, '') ? '0' : value)

const checkItem = (line: PrescriptionItem) =>
  filled({
    ChuFangID: '0',
    MingXiID: '',
    YaoPinJGID: line.YaoPinJGID,
    YaoPinJG: orZero(line.YaoPinJG),
    YaoPinID: line.YaoPinID,
    YaoPinMC: line.YaoPinMC,
    YaoPinGG: line.YaoPinGG,
    YaoPinCD: line.YaoPinCD,
    DanCiJL: orZero(line.YiCiJL),
    DanCiJLDW: line.YiCiJLDW,
    YongFa: orZero(line.GeiYaoFSID),
    PinCi: line.PinCiID,
    TianShu: orZero(line.YongYaoTS),
    PiShiBZ: line.PiShiBZ,
    ZhuSheTS: orZero(line.ZhuSheCS),
    ShuLiang: orZero(line.ShuLiang),
    DanWei: line.DanWei,
    ZiFuBL: '1'
  })

/** A drug with the usage that its editor will propose. Without a usual dose, the check is for a whole package. */
export function usualLine(drug: DrugCatalogueRow): PrescriptionItem {
  const hasDose = !is(drug.DanCiJL, '')
  return {
    ...drug,
    YaoPinGG: drug.GuiGe,
    YiCiJL: plain(hasDose ? drug.DanCiJL : drug.BaoZhuangLiang),
    YiCiJLDW: hasDose ? drug.JiLiangDW : drug.BaoZhuangDW,
    YongYaoTS: is(drug.ShiYongTS, '') ? drug.YongYaoTS : drug.ShiYongTS,
    DanWei: drug.ZuiXiaoDW
  }
}

/** The request that asks whether a drug may join a prescription. `MsgCode3` is 1 once warning 3 is confirmed. */
export const checkRequest = (
  prescription: PrescriptionRecord,
  line: PrescriptionItem,
  visit: { KeShiID: Loose; BingRenID: Loose }
): Record<string, unknown> => ({
  ...filled({
    ChuFangID: '0',
    ChuFangLB: orZero(prescription.ChuFangLB),
    ChuFangLX: prescription.ChuFangLX,
    ChuFangJE: orZero(prescription.ChuFangJE),
    ChuFangMXSL: prescription.ChuFangMXSL,
    CaoYaoFBZ: prescription.CaoYaoFBZ,
    TeShuFFID: prescription.TeShuFFID,
    YiShengZT: prescription.YiShengZT,
    TieShu: is(prescription.ZhongYaoTS, '') ? prescription.TieShu : prescription.ZhongYaoTS,
    DaiJianBZ: prescription.DaiJianBZ,
    KaiDanYS: prescription.KaiDanYSXM,
    KaiDanYSID: prescription.KaiDanYSID,
    XiaoXiMa: prescription.XiaoXiMa,
    ...visit
  }),
  ...Object.fromEntries(Array.from({ length: 10 }, (_, at) => [`MsgCode${at + 1}`, '0'])),
  OldChuFangMXList: validLines(prescription).map(checkItem),
  DangQianCFMX: checkItem(line)
})
