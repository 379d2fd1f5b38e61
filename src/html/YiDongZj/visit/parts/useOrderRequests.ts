import { useOrderCopy } from '@/kit/orders/copies'
import { openEditor } from '@/kit/visit/openVisit'
import { usePage } from '@/shell/page'

export interface OrderRequest {
  /** Of the section to show. */
  index: number
  type: string
  data?: unknown
}

/** Starts the order or prescription that was chosen in the menu. */
export function useOrderRequests() {
  const page = usePage()
  const { openHosted } = useOrderCopy()
  const loaded = new Set<string>()
  /** For frames that take longer to load than the pause. */
  const late = new Map<string, () => void>()

  page.on<{ type: string }>('ydzj_MessMain_isLoadFrame', ({ type }) => {
    loaded.add(type)
    late.get(type)?.()
    late.delete(type)
  })

  function tell(section: 'E' | 'M', event: string, payload?: object) {
    const send = () => page.send(event, payload)
    if (loaded.has(section)) return send()
    page.showProgress()
    page.after(600, () => {
      page.hideProgress()
      if (loaded.has(section)) send()
      else late.set(section, send)
    })
  }

  return ({ type, data = '' }: OrderRequest) => {
    if (type === '开药') tell('M', 'addChuFang', { json: data })
    if (type === '开检查单') tell('E', 'E_addJianChaD')
    if (type === '开治疗单') openEditor('ydzj_E_ZhiLiaoXMContainer', { data: '' })
    if (type === '开检验单') openHosted('ydzj_E_JianYanBaseContainer', 'ydzj_E_JianYanXM', '检验开单')
  }
}
