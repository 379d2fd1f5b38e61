import { defineComponent, h, ref, toValue, type Component, type MaybeRefOrGetter } from 'vue'
import type { EventName, Events, EventWith } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'
import { Vue_Tools_OpenFrame, type HeaderButton, type HeaderFrame } from '../header/header'
import ModelHeader from '../header/ModelHeader.vue'
import SearchBar from '../search/SearchBar.vue'
import ModelFramegroupmenu from '../tabs/ModelFramegroupmenu.vue'

interface Bar {
  /** Absent: the `title` among the window's parameters. */
  title?: string
  /** A smaller line below the title; absent: the `whose` among the window's parameters. */
  subtitle?: MaybeRefOrGetter<string>
  /** A cross in place of "返回". */
  hasCross?: boolean
  right?: Omit<HeaderButton, 'click'> & { click: (page: Page) => void }
  /** A search field above the frames. */
  search?: Search
}

type Search = SearchEvent & {
  placeholder: string
  /** Sent only on a search, not with each change of the text. */
  onButton?: boolean
}

/** `field` is the name of the text in the event; absent: `key`. */
type SearchEvent =
  | { event: EventWith<{ key: string }>; field?: 'key' }
  | { event: EventWith<{ keywords: string }>; field: 'keywords' }
  | { event: EventWith<{ inputString: string }>; field: 'inputString' }

interface FrameWindow extends Bar, Partial<Omit<HeaderFrame, 'name'>> {
  /** Name and page of the frame in the window's folder; another address goes into `url`. */
  frame: string
  /** Parameters of the frame; absent: the window's own. */
  pageParam?: unknown
}

/** A tab with its frame, described as in a window without tabs. */
type Tab = Pick<FrameWindow, 'frame' | 'url' | 'pageParam'> & {
  /** A title that changes is a ref or a function. */
  title: MaybeRefOrGetter<string>
} & (Counted<EventName> | { countEvent?: EventWith<{ num?: number }>; count?: undefined })
type Count<Payload> = (payload: Payload) => number | string | null | undefined

/**
 * `countEvent` is the event of this window's pages that tells the number behind the title: "待办(3)". `count` finds the
 * number in it, or nothing if it is another tab's. Absent: `num`, as `ListPage` sends it.
 */
type Counted<Event extends EventName> = Event extends EventName
  ? { countEvent: Event; count: Count<Events[Event]> }
  : never

interface TabWindow extends Bar {
  tabs: Tab[]
  /** Position of the tab that is shown first. */
  start?: number
  /** Name of the group of frames; absent: the usual one. */
  group?: string
  /** How many frames on each side of the shown one are loaded with it. */
  preload?: number
  /** false: only a tap changes the tab. */
  swipe?: boolean
}

/** Describes a window: an object, or a function of the window's parameters, which may call `usePage`. */
export type WindowRow = FrameWindow | TabWindow | ((pageParam: any) => FrameWindow | TabWindow)

/** A row for a page of the kit that has an address in several areas. */
export interface SharedPage {
  page: () => Promise<{ default: Component }>
}

export const pageWindow = (row: WindowRow): Component =>
  defineComponent(() => {
    const page = usePage()
    const {
      title = page.pageParam.title,
      subtitle = page.pageParam.whose,
      hasCross,
      right,
      search,
      ...content
    } = typeof row === 'function' ? row(page.pageParam) : row
    const header = Vue_Tools_OpenFrame({
      title,
      left: hasCross ? { image: 'icon-close', click: () => page.closeWindow() } : 'back',
      right: right && { ...right, click: () => right.click(page) },
      frame: 'frame' in content ? frameOf(content, page) : undefined
    })
    const bar = () => h(ModelHeader, { header, subtitle: toValue(subtitle) })
    const searchBar = () => search && searchBarOf(search, page)
    if ('frame' in content) return () => [bar(), searchBar()]
    const { tabs, start, group, preload, swipe } = content
    const titles = tabs.map(tab => titleOf(tab, page))
    const frames = tabs.map(tab => ({
      name: tab.frame,
      page: tab.url ?? tab.frame,
      pageParam: tab.pageParam ?? page.pageParam
    }))
    return () => [
      bar(),
      h(
        ModelFramegroupmenu,
        {
          name: group,
          header: titles.map(title => title()),
          frames,
          chooseIndex: start,
          preload,
          scrollEnabled: swipe
        },
        searchBar
      )
    ]
  })

function searchBarOf({ placeholder, event, field = 'key', onButton }: Search, page: Page) {
  const send = (text: string) => page.send(event, { [field]: text } as Events[typeof event])
  return h(SearchBar, { placeholder, ...(onButton ? { onSearch: send } : { onChange: send }) })
}

function titleOf(
  { title, countEvent, count = ({ num }) => num }: Pick<Tab, 'title' | 'countEvent'> & { count?: Count<any> },
  page: Page
) {
  const shown = ref<number | string>()
  if (countEvent) page.onOwn(countEvent, payload => (shown.value = count(payload) ?? shown.value))
  return () => (shown.value === undefined ? toValue(title) : `${toValue(title)}(${shown.value})`)
}

const frameOf = (
  { frame, pageParam, ...options }: Omit<FrameWindow, keyof Bar>,
  page: Page
): HeaderFrame => ({
  ...options,
  name: frame,
  pageParam: pageParam ?? page.pageParam
})
