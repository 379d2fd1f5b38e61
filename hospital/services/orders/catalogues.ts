import type { CatalogueItem, ExamPricing } from '../../../src/script/rows/ordering'
import { defineActions, refuse } from '../../service'
import { categories, itemWithCode } from '../../world/examBooking/catalogue'
import {
  labCatalogue,
  labCategories,
  packages,
  specimenTypes,
  treatmentCatalogue
} from '../../world/orders/catalogues'
import { historyNotes } from '../../world/orders/data/prices'
import { examFees, examLevel } from '../../world/orders/exams'

interface PricingRequest {
  JianChaFYMXList: { XiangMuID: string; JiaoPianFY: string }[]
}

const level = ({ LeiXingID, FuLeiXH }: Record<string, string>) => examLevel(LeiXingID, FuLeiXH)

const feesOfEach = ({ JianChaFYMXList }: PricingRequest) =>
  JianChaFYMXList.map(({ XiangMuID, JiaoPianFY }) =>
    examFees(itemWithCode(XiangMuID) ?? refuse('检查项目不存在'), JiaoPianFY === '1')
  )

const searchIn =
  (rows: CatalogueItem[]) =>
  ({ PinYinMa }: Record<string, string>) =>
    rows.filter(row => String(row.PinYinMa).includes(PinYinMa))

export default defineActions({
  'API_YiDongZJ.svc': {
    GetJianChaXMLX: () => categories.map(({ code, name }) => ({ LeiXingID: code, LeiXingMC: name })),
    GetJianChaXMMX: level,
    GetHisJianChaXMMX: level,
    GetBingShiSM: () => historyNotes.map(BingShiSM => ({ BingShiSM })),

    /** One element has the fees of all exams. */
    GetJianChaFYMX: (wishes): ExamPricing[] => [{ JianChaFYMXRList: feesOfEach(wishes).flat() }],
    /** Each exam has an element of its own. */
    GetHisJianChaFYMX: (wishes): ExamPricing[] =>
      feesOfEach(wishes).map(JianChaFYMXRList => ({ JianChaFYMXRList })),

    GetJianYanFL: () => labCategories,
    GetJianYanFLHMX: () => labCategories,
    GetJianYanXM: searchIn(labCatalogue),
    GetHisJianYanXM: searchIn(labCatalogue),
    GetJianYanYBLX: (_, { institution: { id, name } }) =>
      specimenTypes.map(type => ({
        ...type,
        ID: type.YangBenLX,
        HospitalID: id,
        JiGouDM: id,
        YiYuanMC: name
      })),

    GetZhiLiaoDXM: searchIn(treatmentCatalogue),
    GetZhiLiaoDXMMX: ({ TaoCanYLXH }) =>
      packages.find(({ row }) => row.TaoCanYLXH === String(TaoCanYLXH))?.members ?? []
  }
})
