import { equals, type ServiceValue } from '@/script/serviceValue'
import type { DrugCatalogueRow, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { toPlainNumber, validLinesOf } from '../../parts/prescription'
import { withoutNulls } from './drugChoice'

const orZero = (value: ServiceValue) => (equals(value, '') ? '0' : value)

const toCheckItem = (line: PrescriptionItem) =>
  withoutNulls({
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
export function lineWithUsualDose(drug: DrugCatalogueRow): PrescriptionItem {
  const hasDose = !equals(drug.DanCiJL, '')
  return {
    ...drug,
    YaoPinGG: drug.GuiGe,
    YiCiJL: toPlainNumber(hasDose ? drug.DanCiJL : drug.BaoZhuangLiang),
    YiCiJLDW: hasDose ? drug.JiLiangDW : drug.BaoZhuangDW,
    YongYaoTS: equals(drug.ShiYongTS, '') ? drug.YongYaoTS : drug.ShiYongTS,
    DanWei: drug.ZuiXiaoDW
  }
}

/** The request that asks whether a drug may join a prescription. `MsgCode3` is 1 once warning 3 is confirmed. */
export const createCheckRequest = (
  prescription: PrescriptionRecord,
  line: PrescriptionItem,
  departmentAndPatientIds: { KeShiID: ServiceValue; BingRenID: ServiceValue }
): Record<string, unknown> => ({
  ...withoutNulls({
    ChuFangID: '0',
    ChuFangLB: orZero(prescription.ChuFangLB),
    ChuFangLX: prescription.ChuFangLX,
    ChuFangJE: orZero(prescription.ChuFangJE),
    ChuFangMXSL: prescription.ChuFangMXSL,
    CaoYaoFBZ: prescription.CaoYaoFBZ,
    TeShuFFID: prescription.TeShuFFID,
    YiShengZT: prescription.YiShengZT,
    TieShu: equals(prescription.ZhongYaoTS, '') ? prescription.TieShu : prescription.ZhongYaoTS,
    DaiJianBZ: prescription.DaiJianBZ,
    KaiDanYS: prescription.KaiDanYSXM,
    KaiDanYSID: prescription.KaiDanYSID,
    XiaoXiMa: prescription.XiaoXiMa,
    ...departmentAndPatientIds
  }),
  ...Object.fromEntries(Array.from({ length: 10 }, (_, index) => [`MsgCode${index + 1}`, '0'])),
  OldChuFangMXList: validLinesOf(prescription).map(toCheckItem),
  DangQianCFMX: toCheckItem(line)
})
