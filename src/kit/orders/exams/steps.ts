import { asText, is, type Loose } from '@/script/loose'
import type { ExamCatalogueItem, ExamOptionRow, ExamOrder, PendingExam } from '@/script/rows/ordering'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { paramsOfWindow } from '../../visit/openVisit'
import { useOrderVariant } from '../variants'

const host = 'ydzj_E_JianChaBaseContainer'
const confirmation = 'ydzj_E_JianChaXMQR'

/** The next page after a tap on a row of the catalogue, or after the step that is `done`. */
export function stepAfter(item: ExamCatalogueItem, done?: 'parts' | 'directions') {
  if (!is(item.ShiFouMJ, 1)) return 'ydzj_E_JianChaXM'
  if (!done && is(item.ShiFouDBW, 1)) return 'ydzj_E_JianChaDBW'
  if (done !== 'directions' && is(1, item.ShiFouYFX, item.ShiFouYZW)) return 'ydzj_E_JianChaFX'
  return confirmation
}

export const isSingle = (option: ExamOptionRow) => is(option.ShiFouDX, 0)
export const isMarked = (option: ExamOptionRow) => is(option.ischoosed, 1)

export const afterTap = (options: ExamOptionRow[], tapped: ExamOptionRow) =>
  options.map(option => {
    const marked = isSingle(tapped) ? option === tapped : isMarked(option) !== (option === tapped)
    return { ...option, ischoosed: marked ? '1' : '0' }
  })

/** Stores the chosen exam, still without parts and directions. */
export function chooseExam(item: ExamCatalogueItem | ''): void {
  storage.set('ydzj_e_jianchaxm', item)
  storage.set('ydzj_e_jianchabw', '')
  storage.set('ydzj_e_jianchafx', '')
}

const bracketed = (names: Loose[]) => (names.length ? `(${names.join('、')})` : '')

/** The exam that was chosen in the steps, named "(part)(direction)item" and not priced yet. */
export function chosenExam(): PendingExam | undefined {
  const item = storage.get('ydzj_e_jianchaxm')
  if (!item) return
  const bwJson = storage.get('ydzj_e_jianchabw') || []
  const fxJson = storage.get('ydzj_e_jianchafx') || []
  const XiangMuMC = bracketed(bwJson) + bracketed(fxJson) + asText(item.XiangMuMC)
  return { JianChaXm: { ...item, XiangMuMC }, bwJson, fxJson, fy: '', time: '' }
}

const asList = (text: Loose) => (is(text, '') ? [] : [asText(text)])

/** The exams of an order that is edited again. */
export const savedExams = ({ JianChaList }: ExamOrder) =>
  (JianChaList ?? []).map((item): PendingExam => ({
    JianChaXm: item,
    bwJson: asList(item.BuWeiMC),
    fxJson: asList(item.FangXiangMCXZ),
    fy: item.DanJia,
    time: ''
  }))

export function useExamSteps() {
  const page = usePage()
  const { openHosted, at } = useOrderVariant()
  const open = (name: string, title: Loose, data: object) => openHosted(host, name, title, data)

  function goTo(name: string, row: ExamCatalogueItem) {
    const type = storage.get('ydzj_jianchalx')
    const openParams = name === confirmation && paramsOfWindow(confirmation)
    if (name === confirmation) page.send('ydzj_updateJianChaXMQR')
    // If the confirmation is already open, it comes to the front without reloading.
    if (openParams) openWindow({ name, page: at(host), pageParam: openParams })
    else open(name, `${asText(type?.LeiXingMC)} - ${asText(row.XiangMuMC)}`, row)
  }

  return { open, goTo, begin: () => openHosted(host, 'ydzj_E_JianChaLX', '检查开单', undefined, false) }
}
