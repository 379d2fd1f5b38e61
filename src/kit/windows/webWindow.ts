import { asText, type Loose } from '@/script/loose'
import { share } from '@/shell/media/apps'
import { usePage } from '@/shell/page'
import { Vue_Tools_OpenFrame, type Header } from '../header/header'

export interface WebWindow {
  /** Absent: the `title` among the window's parameters. */
  title?: string
  /** Name of the frame that holds the outside page. */
  frame: string
  /** Address of the outside page, or a promise of it. Without an address only the header shows. */
  address: string | undefined | Promise<string | undefined>
  /** Shows a share button, by default for the address on show. */
  share?: { text: string; address?: string }
  /** Two fingers enlarge the page. */
  zoom?: boolean
  /** The only event that the page may post: `{ event, title }` changes the header's title. */
  titleEvent?: string
}

/**
 * A header over a page from outside; `ModelHeader` draws it. "返回" steps back through the pages seen there,
 * and closes the window on the first.
 */
export function webWindow({ title, frame, address, share: shared, zoom, titleEvent }: WebWindow): Header {
  const page = usePage()
  let shown = ''
  const header = Vue_Tools_OpenFrame({
    title: title ?? page.pageParam.title,
    left: 'back',
    right: shared && {
      image: 'icon-share',
      click: () => shown && share({ text: shared.text, url: shared.address ?? shown })
    }
  })
  page.onBack(() => page.historyBack(frame, () => page.closeWindow()))

  function onMessage(message: unknown) {
    const { event, title } = Object(message)
    if (titleEvent && event === titleEvent && typeof title === 'string') header.mess.title = title
  }

  const open = page.guard((url?: string) => {
    // An answer without content arrives as an empty list.
    shown = typeof url === 'string' ? url : ''
    if (shown) header.openFrame({ name: frame, url: shown, isOutside: true, zoom, onMessage })
  })
  if (address instanceof Promise) address.then(open)
  else open(address)
  return header
}

/** An address with values in its query, each percent-encoded. An absent value is left empty. */
export function webAddress(base: string, values: Record<string, unknown>): string {
  const query = Object.entries(values).map(
    ([name, value]) => `${name}=${encodeURIComponent(String(value ?? ''))}`
  )
  // Pages that route by "#/..." read the query after the "#".
  const joint = base.slice(base.indexOf('#') + 1).includes('?') ? '&' : '?'
  return query.length ? base + joint + query.join('&') : base
}

/** Fills in a template: the first occurrence of each key of `values` is replaced by its percent-encoded value. */
export const filledAddress = (template: string, values: Record<string, Loose>): string =>
  Object.entries(values).reduce(
    (address, [mark, value]) => address.replace(mark, encodeURIComponent(asText(value))),
    template
  )

/** Whether an address may carry the user's identity: only over https, or to the app's own server. */
export const isConfidential = (address: string): boolean =>
  /^(https:|\/\w)/i.test(address) || address.startsWith(`${location.origin}/`)
