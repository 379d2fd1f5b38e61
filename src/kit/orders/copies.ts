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
interface OrderCopy {
  folder: string
  returnWindow: string
  /** The name of whom it is ordered for. */
  whose: () => Loose
  hasTreatments: boolean
  /** What the lists of exam types and of specimens are asked with. */
  scope: () => object
  examAction: ActionKey
  /** Ask for the first level of an exam type, and for what lies below a row. */
  firstLevel: (LeiXingID: Loose) => object
  nextLevel: (row: ExamCatalogueItem) => object
  pricingAction: ActionKey
  feeRows: (answer: ExamPricing[]) => ExamFeeRow[]
  /** What the history note of a new exam order begins as. */
  firstNote: () => string
  labCategories: () => Catalogue
  labItems: Catalogue
}

export const clinicCopy: OrderCopy = {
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

const stay = () => ({ ZhuYuanBZ: storage.get<Loose>('住院标志') })

export const followedCopy: OrderCopy = {
  folder: 'html/HuanZheGL/KaiDanJCJY',
  returnWindow: 'ydzj_E_MessMainContainer',
  whose: () => alliancePatient().患者姓名,
  hasTreatments: false,
  scope: stay,
  examAction: 'GetHisJianChaXMMX',
  firstLevel: LeiXingID => ({ CengJi: '0', FuLeiXH: '', LeiXingID, ...stay() }),
  nextLevel: ({ XiangMuID, LeiXingID }) => ({ CengJi: 1, FuLeiXH: XiangMuID, LeiXingID, ...stay() }),
  pricingAction: 'GetHisJianChaFYMX',
  feeRows: answer => answer.flatMap(feeRowsOf),
  firstNote: () => '',
  labCategories: () => ({
    cacheName: `interface_GetJianYanFLHMX_${asText(stay().ZhuYuanBZ)}`,
    action: 'GetJianYanFLHMX',
    params: stay()
  }),
  labItems: { cacheName: 'interface_GetHisJianYanXM', action: 'GetHisJianYanXM', params: { PinYinMa: '' } }
}

export const beginTreatments = () => openEditor('ydzj_E_ZhiLiaoXMContainer', { data: '' })

/** The copy that the calling page belongs to, which its address tells, and the ways to its other pages. */
export function useOrderCopy() {
  const page = usePage()
  const copy = page.path.startsWith(followedCopy.folder) ? followedCopy : clinicCopy
  const at = (name: string) => `${copy.folder}/${name}`
  const whose = asText(copy.whose())

  /** Shows the page `name` in a window of that name, drawn by `host`. */
  function openHosted(host: string, name: string, title: Loose, data?: unknown, reload = true) {
    const pageParam = { title: asText(title), name, url: at(name), data, whose }
    openWindow({ name, page: at(host), pageParam, reload, swipeBack: false })
  }

  return {
    ...copy,
    at,
    openHosted,
    beginLabs: () => openHosted('ydzj_E_JianYanBaseContainer', 'ydzj_E_JianYanXM', '检验开单'),
    /** Tells the order section, and shows it again. */
    answerSection: (change: OrderChange) => answerAndReturn(page, 'E_changeMess', change, copy.returnWindow)
  }
}
