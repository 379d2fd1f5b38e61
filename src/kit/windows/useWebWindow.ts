import { asText, type ServiceValue } from '@/script/serviceValue'
import { shareText } from '@/shell/media/apps'
import { usePage } from '@/shell/page'
import { Vue_Tools_OpenFrame, type Header } from '../header/header'

export interface WebWindowOptions {
  /** Absent: the `title` among the window's parameters. */
  title?: string
  /** Name of the frame that holds the outside page. */
  frameName: string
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
export function useWebWindow({
  title,
  frameName,
  address,
  share: shareOptions,
  zoom,
  titleEvent
}: WebWindowOptions): Header {
  const page = usePage()
  let shownAddress = ''
  const header = Vue_Tools_OpenFrame({
    title: title ?? page.pageParam.title,
    left: 'back',
    right: shareOptions && {
      image: 'icon-share',
      click: () =>
        shownAddress && shareText({ text: shareOptions.text, url: shareOptions.address ?? shownAddress })
    }
  })
  page.onBack(() => page.historyBack(frameName, () => page.closeWindow()))

  function onMessage(message: unknown) {
    const { event, title } = Object(message)
    if (titleEvent && event === titleEvent && typeof title === 'string') header.mess.title = title
  }

  const showPage = page.whileOpen((url?: string) => {
    // An answer without content arrives as an empty list.
    shownAddress = typeof url === 'string' ? url : ''
    if (shownAddress)
      header.openFrame({ name: frameName, url: shownAddress, isOutside: true, zoom, onMessage })
  })
  if (address instanceof Promise) address.then(showPage)
  else showPage(address)
  return header
}

/** An address with values in its query, each percent-encoded. An absent value is left empty. */
export function addressWithQuery(base: string, values: Record<string, unknown>): string {
  const query = Object.entries(values).map(
    ([name, value]) => `${name}=${encodeURIComponent(String(value ?? ''))}`
  )
  // Pages that route by "#/..." read the query after the "#".
  const separator = base.slice(base.indexOf('#') + 1).includes('?') ? '&' : '?'
  return query.length ? base + separator + query.join('&') : base
}

/** Fills in a template: the first occurrence of each key of `values` is replaced by its percent-encoded value. */
export const fillAddress = (template: string, values: Record<string, ServiceValue>): string =>
  Object.entries(values).reduce(
    (address, [placeholder, value]) => address.replace(placeholder, encodeURIComponent(asText(value))),
    template
  )

/** Whether an address may carry the user's identity: only over https, or to the app's own server. */
export const mayCarryIdentity = (address: string): boolean =>
  /^(https:|\/\w)/i.test(address) || address.startsWith(`${location.origin}/`)
