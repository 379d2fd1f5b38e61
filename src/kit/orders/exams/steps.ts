import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { ExamCatalogueItem, ExamOptionRow, ExamOrder, PendingExam } from '@/script/rows/ordering'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { paramsOfWindow } from '../../visit/openVisit'
import { useOrderVariant } from '../variants'

const hostPageName = 'ydzj_E_JianChaBaseContainer'
const confirmationPageName = 'ydzj_E_JianChaXMQR'

/** The next page after a tap on a row of the catalogue, or after `finishedStep`. */
export function nextStepPageName(item: ExamCatalogueItem, finishedStep?: 'parts' | 'directions') {
  if (!equals(item.ShiFouMJ, 1)) return 'ydzj_E_JianChaXM'
  if (!finishedStep && equals(item.ShiFouDBW, 1)) return 'ydzj_E_JianChaDBW'
  if (finishedStep !== 'directions' && equals(1, item.ShiFouYFX, item.ShiFouYZW)) return 'ydzj_E_JianChaFX'
  return confirmationPageName
}

export const isSingleChoice = (option: ExamOptionRow) => equals(option.ShiFouDX, 0)
export const isMarked = (option: ExamOptionRow) => equals(option.ischoosed, 1)

export const optionsAfterTap = (options: ExamOptionRow[], tappedOption: ExamOptionRow) =>
  options.map(option => {
    const isNowMarked = isSingleChoice(tappedOption)
      ? option === tappedOption
      : isMarked(option) !== (option === tappedOption)
    return { ...option, ischoosed: isNowMarked ? '1' : '0' }
  })

/** Stores the chosen exam, still without parts and directions. */
export function storeChosenExam(item: ExamCatalogueItem | ''): void {
  storage.set('ydzj_e_jianchaxm', item)
  storage.set('ydzj_e_jianchabw', '')
  storage.set('ydzj_e_jianchafx', '')
}

const bracketText = (names: ServiceValue[]) => (names.length ? `(${names.join('、')})` : '')

/** The exam that was chosen in the steps, named "(part)(direction)item" and not priced yet. */
export function readChosenExam(): PendingExam | undefined {
  const item = storage.get('ydzj_e_jianchaxm')
  if (!item) return
  const bwJson = storage.get('ydzj_e_jianchabw') || []
  const fxJson = storage.get('ydzj_e_jianchafx') || []
  const XiangMuMC = bracketText(bwJson) + bracketText(fxJson) + asText(item.XiangMuMC)
  return { JianChaXm: { ...item, XiangMuMC }, bwJson, fxJson, fy: '', time: '' }
}

const toList = (text: ServiceValue) => (equals(text, '') ? [] : [asText(text)])

/** The exams of an order that is edited again. */
export const toPendingExams = ({ JianChaList }: ExamOrder) =>
  (JianChaList ?? []).map((item): PendingExam => ({
    JianChaXm: item,
    bwJson: toList(item.BuWeiMC),
    fxJson: toList(item.FangXiangMCXZ),
    fy: item.DanJia,
    time: ''
  }))

export function useExamSteps() {
  const page = usePage()
  const { openOrderPage, pathOf } = useOrderVariant()
  const openStep = (pageName: string, title: ServiceValue, data: object) =>
    openOrderPage(hostPageName, pageName, title, data)

  function goToStep(pageName: string, catalogueItem: ExamCatalogueItem) {
    const examType = storage.get('ydzj_jianchalx')
    if (pageName === confirmationPageName) {
      const pageParam = paramsOfWindow(pageName)
      page.send('ydzj_updateJianChaXMQR')
      // If the confirmation is already open, it comes to the front without reloading.
      if (pageParam) return openWindow({ name: pageName, page: pathOf(hostPageName), pageParam })
    }
    openStep(pageName, `${asText(examType?.LeiXingMC)} - ${asText(catalogueItem.XiangMuMC)}`, catalogueItem)
  }

  return {
    openStep,
    goToStep,
    beginExamOrder: () => openOrderPage(hostPageName, 'ydzj_E_JianChaLX', '检查开单', undefined, false)
  }
}
