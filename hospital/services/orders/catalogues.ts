import type { CatalogueItem, ExamPricing } from '../../../src/script/rows/ordering'
import { defineActions, refuse } from '../../service'
import { examCategories, findExamItem } from '../../world/examBooking/catalogue'
import {
  labCatalogue,
  labCategories,
  treatmentPackageCatalogue,
  specimenTypes,
  treatmentCatalogue
} from '../../world/orders/catalogues'
import { historyNotes } from '../../world/orders/data/prices'
import { examFeesOf, examRowsBelow } from '../../world/orders/exams'

interface PricingRequest {
  JianChaFYMXList: { XiangMuID: string; JiaoPianFY: string }[]
}

const findExamRows = ({ LeiXingID, FuLeiXH }: Record<string, string>) => examRowsBelow(LeiXingID, FuLeiXH)

const feesByExam = ({ JianChaFYMXList }: PricingRequest) =>
  JianChaFYMXList.map(({ XiangMuID, JiaoPianFY }) =>
    examFeesOf(findExamItem(XiangMuID) ?? refuse('检查项目不存在'), JiaoPianFY === '1')
  )

const createCatalogueSearch =
  (rows: CatalogueItem[]) =>
  ({ PinYinMa }: Record<string, string>) =>
    rows.filter(row => String(row.PinYinMa).includes(PinYinMa))

export default defineActions({
  'API_YiDongZJ.svc': {
    GetJianChaXMLX: () => examCategories.map(({ code, name }) => ({ LeiXingID: code, LeiXingMC: name })),
    GetJianChaXMMX: findExamRows,
    GetHisJianChaXMMX: findExamRows,
    GetBingShiSM: () => historyNotes.map(BingShiSM => ({ BingShiSM })),

    /** One element has the fees of all exams. */
    GetJianChaFYMX: (request): ExamPricing[] => [{ JianChaFYMXRList: feesByExam(request).flat() }],
    /** Each exam has an element of its own. */
    GetHisJianChaFYMX: (request): ExamPricing[] =>
      feesByExam(request).map(JianChaFYMXRList => ({ JianChaFYMXRList })),

    GetJianYanFL: () => labCategories,
    GetJianYanFLHMX: () => labCategories,
    GetJianYanXM: createCatalogueSearch(labCatalogue),
    GetHisJianYanXM: createCatalogueSearch(labCatalogue),
    GetJianYanYBLX: (_, { institution: { id, name } }) =>
      specimenTypes.map(type => ({
        ...type,
        ID: type.YangBenLX,
        HospitalID: id,
        JiGouDM: id,
        YiYuanMC: name
      })),

    GetZhiLiaoDXM: createCatalogueSearch(treatmentCatalogue),
    GetZhiLiaoDXMMX: ({ TaoCanYLXH }) =>
      treatmentPackageCatalogue.find(({ row }) => row.TaoCanYLXH === String(TaoCanYLXH))?.members ?? []
  }
})
