import { beginTreatmentOrder, useOrderVariant } from '@/kit/orders/variants'
import type { ServiceValue } from '@/script/serviceValue'
import type { EventPayloads } from '@/shell/events'
import { usePage } from '@/shell/page'

/** `index`: position of the section to show. */
export type OrderRequest = { index: number } & (
  | { type: '开药'; data: { id: ServiceValue; name: ServiceValue } }
  | { type: '开检查单' | '开治疗单' | '开检验单'; data?: undefined }
)

/** Starts the order or prescription that was chosen in the menu. */
export function useOrderRequests() {
  const page = usePage()
  const { beginLabOrder } = useOrderVariant()
  const loadedSections = new Set<string>()
  page.on('ydzj_MessMain_isLoadFrame', ({ type: section }) => loadedSections.add(section))

  function sendWithTimeToLoad(
    section: 'E' | 'M',
    eventName: 'addChuFang' | 'E_addJianChaD',
    payload?: EventPayloads['addChuFang']
  ) {
    const sendEvent = () => page.send(eventName, payload)
    if (loadedSections.has(section)) return sendEvent()
    page.showProgress()
    page.setTimeout(600, () => {
      page.hideProgress()
      sendEvent()
    })
  }

  return ({ type: orderType, data }: OrderRequest) => {
    if (orderType === '开药') sendWithTimeToLoad('M', 'addChuFang', { json: data })
    if (orderType === '开检查单') sendWithTimeToLoad('E', 'E_addJianChaD')
    if (orderType === '开治疗单') beginTreatmentOrder()
    if (orderType === '开检验单') beginLabOrder()
  }
}
