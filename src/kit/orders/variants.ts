import type { CatalogueRequest } from '@/script/cache'
import type { ActionKey } from '@/script/actions'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { ExamCatalogueItem, ExamFeeRow, ExamPricing } from '@/script/rows/ordering'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { alliancePatient } from '../alliance/patient'
import { answerAndReturn } from '../windows/answerAndReturn'
import { openVisitSubpage, visitAppointment, visitWindowName } from '../visit/openVisit'
import { readSection } from '../visit/visitSections'
import { feeRowsOf } from './fees'
import type { OrderChange } from './record'

/** How ordering in a visit differs from ordering for a followed patient. */
interface OrderVariant {
  folder: string
  returnWindowName: string
  patientName: () => ServiceValue
  hasTreatments: boolean
  /** Parameters for the lists of exam types and of specimens. */
  catalogueParams: () => object
  examCatalogueAction: ActionKey
  /** Parameters for the first catalogue level of an exam type, and for the level below a row. */
  firstLevelParams: (LeiXingID: ServiceValue) => object
  nextLevelParams: (row: ExamCatalogueItem) => object
  pricingAction: ActionKey
  feeRowsIn: (answer: ExamPricing[]) => ExamFeeRow[]
  /** Default text of a new exam order's history note. */
  defaultHistoryNote: () => string
  getLabCategoryCatalogue: () => CatalogueRequest
  labItemCatalogue: CatalogueRequest
}

export const clinicVariant: OrderVariant = {
  folder: 'html/YiDongZj',
  returnWindowName: visitWindowName,
  patientName: () => visitAppointment().BingRenXM,
  hasTreatments: true,
  catalogueParams: () => ({}),
  examCatalogueAction: 'GetYDZJJianChaXMMX',
  firstLevelParams: LeiXingID => ({ CengJi: '', FuLeiXH: '', LeiXingID }),
  nextLevelParams: ({ CengJi, FuLeiXH, LeiXingID }) => ({ CengJi, FuLeiXH, LeiXingID }),
  pricingAction: 'GetJianChaFYMX',
  feeRowsIn: ([firstPricing]) => feeRowsOf(firstPricing),
  defaultHistoryNote: () => asText(readSection('O').XianBingShi),
  getLabCategoryCatalogue: () => ({ cacheName: 'interface_GetJianYanFL', action: 'GetJianYanFL' }),
  labItemCatalogue: { cacheName: 'interface_GetJianYanXM', action: 'GetJianYanXM', params: { PinYinMa: '' } }
}

const inpatientFlagParams = () => ({ ZhuYuanBZ: storage.get('住院标志') })

export const followUpVariant: OrderVariant = {
  folder: 'html/HuanZheGL/KaiDanJCJY',
  returnWindowName: 'ydzj_E_MessMainContainer',
  patientName: () => alliancePatient().患者姓名,
  hasTreatments: false,
  catalogueParams: inpatientFlagParams,
  examCatalogueAction: 'GetHisJianChaXMMX',
  firstLevelParams: LeiXingID => ({ CengJi: '0', FuLeiXH: '', LeiXingID, ...inpatientFlagParams() }),
  nextLevelParams: ({ XiangMuID, LeiXingID }) => ({
    CengJi: 1,
    FuLeiXH: XiangMuID,
    LeiXingID,
    ...inpatientFlagParams()
  }),
  pricingAction: 'GetHisJianChaFYMX',
  feeRowsIn: answer => answer.flatMap(feeRowsOf),
  defaultHistoryNote: () => '',
  getLabCategoryCatalogue: () => ({
    cacheName: `interface_GetJianYanFLHMX_${asText(inpatientFlagParams().ZhuYuanBZ)}`,
    action: 'GetJianYanFLHMX',
    params: inpatientFlagParams()
  }),
  labItemCatalogue: {
    cacheName: 'interface_GetHisJianYanXM',
    action: 'GetHisJianYanXM',
    params: { PinYinMa: '' }
  }
}

export const beginTreatmentOrder = () => openVisitSubpage('ydzj_E_ZhiLiaoXMContainer', { data: '' })

/** The variant for the calling page, known by its address, with functions that open the other order pages. */
export function useOrderVariant() {
  const page = usePage()
  const variant = page.path.startsWith(followUpVariant.folder) ? followUpVariant : clinicVariant
  const pathOf = (name: string) => `${variant.folder}/${name}`
  const patientName = asText(variant.patientName())

  /** Opens the page `pageName` in a window of that name, drawn by `hostPageName`. */
  function openOrderPage(
    hostPageName: string,
    pageName: string,
    title: ServiceValue,
    data?: unknown,
    reload = true
  ) {
    const pageParam = {
      title: asText(title),
      name: pageName,
      url: pathOf(pageName),
      data,
      whose: patientName
    }
    openWindow({ name: pageName, page: pathOf(hostPageName), pageParam, reload, swipeBack: false })
  }

  return {
    ...variant,
    pathOf,
    openOrderPage,
    beginLabOrder: () => openOrderPage('ydzj_E_JianYanBaseContainer', 'ydzj_E_JianYanXM', '检验开单'),
    /** Sends a change to the order section, and goes back to it. */
    answerSection: (change: OrderChange) =>
      answerAndReturn(page, 'E_changeMess', change, variant.returnWindowName)
  }
}
