import { computed, ref, shallowRef } from 'vue'
import { M_alert, M_confirm } from '@/script/messages'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { EventName, Events } from '@/shell/events'
import { usePage } from '@/shell/page'
import { closeThis, windows } from '@/shell/windows'
import { chargedText, isCharged } from '../visit/charged'
import { mayOrder } from '../visit/mayAct'
import { visitWindow } from '../visit/openVisit'
import { fillSection, readSection, writeSection } from '../visit/visitSections'
import { beginTreatments, clinicVariant, followUpVariant, useOrderVariant } from './variants'
import { useExamSteps } from './exams/steps'
import { useRepricing } from './exams/usePricing'
import {
  cardsOf,
  applyChange,
  examOrderOf,
  orderKinds,
  withoutItem,
  withSums,
  type Card,
  type OrderKind
} from './record'

const sectionWindows = [clinicVariant.returnWindow, followUpVariant.returnWindow]

export type Orders = ReturnType<typeof useOrders>

/** The orders of one patient, stored under `YDZJ_E`, and the functions of the order section. */
export function useOrders() {
  const page = usePage()
  const variant = useOrderVariant()
  const exams = useExamSteps()
  const reprice = useRepricing()
  const record = shallowRef<OrdersSectionRecord>({})
  const cards = computed(() => cardsOf(record.value))
  const isPricing = ref(false)
  const isOutdated = computed(() => !isPricing.value && !!examOrderOf(record.value)?.isOutdated)
  let openedIndex = 0

  /**
   * A visit may open above the orders of a followed patient. The shared storage key and events are then the visit's.
   */
  const isInFront = () =>
    !windows.slice(windows.indexOf(page.host) + 1).some(({ name }) => sectionWindows.includes(name))
  const on = <Event extends EventName>(event: Event, handler: (payload: Events[Event]) => void) =>
    page.on(event, payload => isInFront() && handler(payload))

  function keep(next: OrdersSectionRecord) {
    record.value = next
    if (isInFront()) writeSection('E', next)
  }

  function load() {
    record.value = withSums(readSection('E'))
    if (isInFront()) fillSection('E', record.value)
    page.send('ydzj_MessMain_isLoadFrame', { status: true, type: 'E' })
  }

  /** Order pages below this window were opened for another patient. */
  function closeLeftovers() {
    for (const window of windows.slice(0, windows.indexOf(page.host)))
      if (/^ydzj_E_(JianCha|JianYan|ZhiLiao|ZhiXing)/.test(window.name)) closeThis(window)
  }

  async function start(kind: OrderKind) {
    if (variant.returnWindow === visitWindow && !mayOrder()) return
    if (kind === 'exam' && !(await ensurePriced())) return
    const order = examOrderOf(record.value)
    if (kind === 'lab') variant.beginLabs()
    else if (kind === 'treatment') beginTreatments()
    else if (order) exams.open('ydzj_E_JianChaXMQR', '', order)
    else exams.begin()
  }

  function open({ kind, index, order }: Card) {
    const { host, detail, name } = orderKinds[kind]
    openedIndex = index
    variant.openHosted(host, detail, `${name}详情`, order)
  }

  async function remove(card: Card, position: number) {
    if (isCharged(card.items[position])) return M_alert(chargedText)
    if (!(await M_confirm('确定要删除吗？')) || page.closed) return
    // New fees may have come while the question was shown.
    const current = cards.value.find(({ items }) => items === card.items)
    if (!current) return
    keep(withoutItem(record.value, current, position))
    if (card.kind === 'exam') await ensurePriced()
  }

  /** Requests new fees if those of the exams are outdated. Resolves to false if they still are. */
  async function ensurePriced() {
    const order = examOrderOf(record.value)
    if (!order?.isOutdated) return true
    isPricing.value = true
    const priced = await reprice(order)
    isPricing.value = false
    if (priced && record.value.JianChaD === order) keep({ ...record.value, JianChaD: priced })
    return !examOrderOf(record.value)?.isOutdated
  }

  on('E_changeMess', change => change && keep(applyChange(record.value, change, openedIndex)))
  on('ydzj_E_refresh', load)
  on('E_addJianChaD', () => start('exam'))
  closeLeftovers()
  load()
  // A repeat consultation takes over only the unpaid exams, but the fees of all exams.
  void ensurePriced()

  const kinds: OrderKind[] = variant.hasTreatments ? ['lab', 'exam', 'treatment'] : ['lab', 'exam']
  return { record, cards, kinds, isOutdated, ensurePriced, keep, start, open, remove }
}
