import type { Catalogue } from '@/script/cache'
import type { ActionKey } from '@/script/actions'
import { asText, type Loose } from '@/script/loose'
import type { ExamCatalogueItem, ExamFeeRow, ExamPricing } from '@/script/rows/ordering'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { alliancePatient } from '../alliance/patient'
import { answerAndReturn } from '../windows/answerAndReturn'
import { openEditor, visitPatient, visitWindow } from '../visit/openVisit'
import { readSection } from '../visit/visitSections'
import { feeRowsOf } from './fees'
import type { OrderChange } from './record'

/** How ordering in a visit differs from ordering for a followed patient. */
interface OrderVariant {
  folder: string
  returnWindow: string
  /** The patient's name. */
  whose: () => Loose
  hasTreatments: boolean
  /** Parameters for the lists of exam types and of specimens. */
  scope: () => object
  examAction: ActionKey
  /** Parameters for the first catalogue level of an exam type, and for the level below a row. */
  firstLevel: (LeiXingID: Loose) => object
  nextLevel: (row: ExamCatalogueItem) => object
  pricingAction: ActionKey
  feeRows: (answer: ExamPricing[]) => ExamFeeRow[]
  /** Default text of a new exam order's history note. */
  firstNote: () => string
  labCategories: () => Catalogue
  labItems: Catalogue
}

export const clinicVariant: OrderVariant = {
  folder: 'html/YiDongZj',
  returnWindow: visitWindow,
  whose: () => visitPatient().BingRenXM,
  hasTreatments: true,
  scope: () => ({}),
  examAction: 'GetYDZJJianChaXMMX',
  firstLevel: LeiXingID => ({ CengJi: '', FuLeiXH: '', LeiXingID }),
  nextLevel: ({ CengJi, FuLeiXH, LeiXingID }) => ({ CengJi, FuLeiXH, LeiXingID }),
  pricingAction: 'GetJianChaFYMX',
  feeRows: ([first]) => feeRowsOf(first),
  firstNote: () => asText(readSection('O').XianBingShi),
  labCategories: () => ({ cacheName: 'interface_GetJianYanFL', action: 'GetJianYanFL' }),
  labItems: { cacheName: 'interface_GetJianYanXM', action: 'GetJianYanXM', params: { PinYinMa: '' } }
}

const stayParams = () => ({ ZhuYuanBZ: storage.get('住院标志') })

export const followUpVariant: OrderVariant = {
  folder: 'html/HuanZheGL/KaiDanJCJY',
  returnWindow: 'ydzj_E_MessMainContainer',
  whose: () => alliancePatient().患者姓名,
  hasTreatments: false,
  scope: stayParams,
  examAction: 'GetHisJianChaXMMX',
  firstLevel: LeiXingID => ({ CengJi: '0', FuLeiXH: '', LeiXingID, ...stayParams() }),
  nextLevel: ({ XiangMuID, LeiXingID }) => ({ CengJi: 1, FuLeiXH: XiangMuID, LeiXingID, ...stayParams() }),
  pricingAction: 'GetHisJianChaFYMX',
  feeRows: answer => answer.flatMap(feeRowsOf),
  firstNote: () => '',
  labCategories: () => ({
    cacheName: `interface_GetJianYanFLHMX_${asText(stayParams().ZhuYuanBZ)}`,
    action: 'GetJianYanFLHMX',
    params: stayParams()
  }),
  labItems: { cacheName: 'interface_GetHisJianYanXM', action: 'GetHisJianYanXM', params: { PinYinMa: '' } }
}

export const beginTreatments = () => openEditor('ydzj_E_ZhiLiaoXMContainer', { data: '' })

/** The variant for the calling page, known by its address, with functions that open the other order pages. */
export function useOrderVariant() {
  const page = usePage()
  const variant = page.path.startsWith(followUpVariant.folder) ? followUpVariant : clinicVariant
  const at = (name: string) => `${variant.folder}/${name}`
  const whose = asText(variant.whose())

  /** Opens the page `name` in a window of that name, drawn by `host`. */
  function openHosted(host: string, name: string, title: Loose, data?: unknown, reload = true) {
    const pageParam = { title: asText(title), name, url: at(name), data, whose }
    openWindow({ name, page: at(host), pageParam, reload, swipeBack: false })
  }

  return {
    ...variant,
    at,
    openHosted,
    beginLabs: () => openHosted('ydzj_E_JianYanBaseContainer', 'ydzj_E_JianYanXM', '检验开单'),
    /** Sends a change to the order section, and goes back to it. */
    answerSection: (change: OrderChange) =>
      answerAndReturn(page, 'E_changeMess', change, variant.returnWindow)
  }
}
