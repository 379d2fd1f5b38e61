import { computed, ref, shallowRef } from 'vue'
import { M_alert, M_confirm } from '@/script/messages'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { EventName, EventPayloads } from '@/shell/events'
import { usePage } from '@/shell/page'
import { closeThisWindow, windows } from '@/shell/windows'
import { chargedText, isCharged } from '../visit/charged'
import { mayOrder } from '../visit/mayAct'
import { visitWindowName } from '../visit/openVisit'
import { storeLoadedSection, readSection, storeEditedSection } from '../visit/visitSections'
import { beginTreatmentOrder, clinicVariant, followUpVariant, useOrderVariant } from './variants'
import { useExamSteps } from './exams/steps'
import { useRepricing } from './exams/pricing'
import {
  cardsOf,
  applyOrderChange,
  examOrderOf,
  orderKinds,
  withoutItem,
  withSums,
  type OrderCard,
  type OrderKind
} from './record'

const sectionWindowNames = [clinicVariant.returnWindowName, followUpVariant.returnWindowName]

export type Orders = ReturnType<typeof useOrders>

/** The orders of one patient, stored under `YDZJ_E`, and the functions of the order section. */
export function useOrders() {
  const page = usePage()
  const orderVariant = useOrderVariant()
  const examSteps = useExamSteps()
  const reprice = useRepricing()
  const record = shallowRef<OrdersSectionRecord>({})
  const cards = computed(() => cardsOf(record.value))
  const isPricing = ref(false)
  const mayRetryPricing = computed(() => !isPricing.value && !!examOrderOf(record.value)?.isOutdated)
  let openedOrderIndex = 0

  /**
   * A visit may open above the orders of a followed patient. The shared storage key and events are then the visit's.
   */
  const isFrontSection = () =>
    !windows.slice(windows.indexOf(page.hostWindow) + 1).some(({ name }) => sectionWindowNames.includes(name))
  const listenAsFrontSection = <Name extends EventName>(
    eventName: Name,
    handler: (payload: EventPayloads[Name]) => void
  ) => page.on(eventName, payload => isFrontSection() && handler(payload))

  function storeRecord(newRecord: OrdersSectionRecord) {
    record.value = newRecord
    if (isFrontSection()) storeEditedSection('E', newRecord)
  }

  function showStoredOrders() {
    record.value = withSums(readSection('E'))
    if (isFrontSection()) storeLoadedSection('E', record.value)
    page.send('ydzj_MessMain_isLoadFrame', { status: true, type: 'E' })
  }

  /** Order pages below this window were opened for another patient. */
  function closeLeftoverWindows() {
    for (const window of windows.slice(0, windows.indexOf(page.hostWindow)))
      if (/^ydzj_E_(JianCha|JianYan|ZhiLiao|ZhiXing)/.test(window.name)) closeThisWindow(window)
  }

  async function startOrder(kind: OrderKind) {
    if (orderVariant.returnWindowName === visitWindowName && !mayOrder()) return
    if (kind === 'exam' && !(await ensureCurrentFees())) return
    const order = examOrderOf(record.value)
    if (kind === 'lab') orderVariant.beginLabOrder()
    else if (kind === 'treatment') beginTreatmentOrder()
    else if (order) examSteps.openStep('ydzj_E_JianChaXMQR', '', order)
    else examSteps.beginExamOrder()
  }

  function openOrder({ kind, index, order }: OrderCard) {
    const { hostPage, detailPage, name } = orderKinds[kind]
    openedOrderIndex = index
    orderVariant.openOrderPage(hostPage, detailPage, `${name}详情`, order)
  }

  async function removeItem(card: OrderCard, itemIndex: number) {
    if (isCharged(card.items[itemIndex])) return M_alert(chargedText)
    if (!(await M_confirm('确定要删除吗？')) || page.closed) return
    // New fees may have come while the question was shown.
    const currentCard = cards.value.find(({ items }) => items === card.items)
    if (!currentCard) return
    storeRecord(withoutItem(record.value, currentCard, itemIndex))
    if (card.kind === 'exam') await ensureCurrentFees()
  }

  /** Requests new fees if those of the exams are outdated. Resolves to false if they still are. */
  async function ensureCurrentFees() {
    const order = examOrderOf(record.value)
    if (!order?.isOutdated) return true
    isPricing.value = true
    const pricedOrder = await reprice(order)
    isPricing.value = false
    if (pricedOrder && record.value.JianChaD === order)
      storeRecord({ ...record.value, JianChaD: pricedOrder })
    return !examOrderOf(record.value)?.isOutdated
  }

  listenAsFrontSection(
    'E_changeMess',
    change => change && storeRecord(applyOrderChange(record.value, change, openedOrderIndex))
  )
  listenAsFrontSection('ydzj_E_refresh', showStoredOrders)
  listenAsFrontSection('E_addJianChaD', () => startOrder('exam'))
  closeLeftoverWindows()
  showStoredOrders()
  // A repeat visit takes over only the unpaid exams, but the fees of all exams.
  void ensureCurrentFees()

  const kinds: OrderKind[] = orderVariant.hasTreatments ? ['lab', 'exam', 'treatment'] : ['lab', 'exam']
  return {
    record,
    cards,
    kinds,
    mayRetryPricing,
    ensureCurrentFees,
    storeRecord,
    startOrder,
    openOrder,
    removeItem
  }
}
