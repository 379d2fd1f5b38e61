import { beginTreatments, useOrderVariant } from '@/kit/orders/variants'
import type { Loose } from '@/script/loose'
import type { Events } from '@/shell/events'
import { usePage } from '@/shell/page'

/** `index`: position of the section to show. */
export type OrderRequest = { index: number } & (
  | { type: '开药'; data: { id: Loose; name: Loose } }
  | { type: '开检查单' | '开治疗单' | '开检验单'; data?: undefined }
)

/** Starts the order or prescription that was chosen in the menu. */
export function useOrderRequests() {
  const page = usePage()
  const { beginLabs } = useOrderVariant()
  const loaded = new Set<string>()
  page.on('ydzj_MessMain_isLoadFrame', ({ type }) => loaded.add(type))

  function sendWhenLoaded(
    section: 'E' | 'M',
    event: 'addChuFang' | 'E_addJianChaD',
    payload?: Events['addChuFang']
  ) {
    const send = () => page.send(event, payload)
    if (loaded.has(section)) return send()
    page.showProgress()
    page.after(600, () => {
      page.hideProgress()
      send()
    })
  }

  return ({ type, data }: OrderRequest) => {
    if (type === '开药') sendWhenLoaded('M', 'addChuFang', { json: data })
    if (type === '开检查单') sendWhenLoaded('E', 'E_addJianChaD')
    if (type === '开治疗单') beginTreatments()
    if (type === '开检验单') beginLabs()
  }
}
