import type { DiagnosisRow, DrugIndications, VisitTemplate } from '../../../src/script/rows/visit'
import { defineActions } from '../../service'
import { diagnoses, diagnosisNamed, findDrug } from '../../world/visit/catalogues'
import { departmentTemplates, ownTemplates } from '../../world/visit/data/templates'

const withoutSearchCode = ({ PinYinMa, ...row }: DiagnosisRow) => row

export default defineActions({
  'API_YiDongZJ.svc': {
    GetZhenDuan: ({ ZhongXiYBZ, GuanJianZi }) =>
      diagnoses.filter(
        row => row.ZhongXiYBZ === (ZhongXiYBZ || '0') && String(row.PinYinMa).includes(GuanJianZi)
      ),

    GetChangYongDZ({ KeShiID, YiShengID }) {
      if (!KeShiID && !YiShengID) return []
      const rows = KeShiID
        ? diagnoses.slice(0, 20)
        : [...diagnoses.slice(0, 8), ...['感冒', '咳嗽'].map(diagnosisNamed)]
      return rows.map(withoutSearchCode)
    },

    GetMuBanList: ({ KeShiID }): VisitTemplate[] =>
      (KeShiID ? departmentTemplates : ownTemplates).map(([MoBanBT, ZS, XBS, TZ]) => ({
        MoBanBT,
        MoBanNR: [ZS, XBS, TZ].filter(Boolean).join(' '),
        MoBanNRList: Object.entries({ ZS, XBS, TZ }).flatMap(([MuBanLX, MoBanNR]) =>
          MoBanNR ? { MuBanLX, MoBanNR } : []
        )
      })),

    /** Diagnoses for patent medicines, whose ids come as "^11^12^". */
    GetYaoPinBZList({ YaoPinID }: { YaoPinID: string }): DrugIndications[] {
      const medicines = YaoPinID.split('^').map(findDrug)
      const diseases = [...new Set(medicines.flatMap(drug => drug?.disease ?? []))]
      const syndromes = [...new Set(medicines.flatMap(drug => drug?.syndromes ?? []))]
      if (!diseases.length) return []
      return [
        {
          ZhenDuanList: diseases.map(diagnosisNamed).map(withoutSearchCode),
          ZhenZhuangList: syndromes.map(ZhenZhuang => ({ ZhenZhuang }))
        }
      ]
    }
  }
})
