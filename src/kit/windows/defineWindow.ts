import { defineComponent, h, ref, toValue, type Component, type MaybeRefOrGetter } from 'vue'
import type { EventName, EventPayloads, EventNameWith } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'
import { Vue_Tools_OpenFrame, type HeaderButton, type HeaderFrame } from '../header/header'
import ModelHeader from '../header/ModelHeader.vue'
import SearchBar from '../search/SearchBar.vue'
import ModelFramegroupmenu from '../tabs/ModelFramegroupmenu.vue'

interface WindowHeader {
  /** Absent: the `title` among the window's parameters. */
  title?: string
  /** A smaller line below the title; absent: the `whose` among the window's parameters. */
  subtitle?: MaybeRefOrGetter<string>
  /** A cross in place of "返回". */
  hasCross?: boolean
  right?: Omit<HeaderButton, 'click'> & { click: (page: Page) => void }
  /** A search field above the frames. */
  search?: SearchField
}

type SearchField = SearchEvent & {
  placeholder: string
  /** Sent only on a search, not with each change of the text. */
  onlyOnSubmit?: boolean
}

/** `field` is the name of the text in the event; absent: `key`. */
type SearchEvent =
  | { event: EventNameWith<{ key: string }>; field?: 'key' }
  | { event: EventNameWith<{ keywords: string }>; field: 'keywords' }
  | { event: EventNameWith<{ inputString: string }>; field: 'inputString' }

interface FrameWindow extends WindowHeader, Partial<Omit<HeaderFrame, 'name'>> {
  /** Name and page of the frame in the window's folder; another address goes into `url`. */
  frame: string
  /** Parameters of the frame; absent: the window's own. */
  pageParam?: unknown
}

/** A tab with its frame, described as in a window without tabs. */
type Tab = Pick<FrameWindow, 'frame' | 'url' | 'pageParam'> & {
  /** A title that changes is a ref or a function. */
  title: MaybeRefOrGetter<string>
} & (CountedTab<EventName> | { countEvent?: EventNameWith<{ num?: number }>; count?: undefined })
type CountReader<Payload> = (payload: Payload) => number | string | null | undefined

/**
 * `countEvent` is the event of this window's pages that tells the number behind the title: "待办(3)". `count` finds
 * the number in it, or nothing if it is another tab's. Absent: `num`, as `ListPage` sends it.
 */
type CountedTab<Name extends EventName> = Name extends EventName
  ? { countEvent: Name; count: CountReader<EventPayloads[Name]> }
  : never

interface TabWindow extends WindowHeader {
  tabs: Tab[]
  /** Position of the tab that is shown first. */
  startIndex?: number
  /** Name of the group of frames; absent: the usual one. */
  groupName?: string
  /** How many frames on each side of the shown one are loaded with it. */
  preload?: number
  /** false: only a tap changes the tab. */
  swipe?: boolean
}

/** Describes a window: an object, or a function of the window's parameters, which may call `usePage`. */
export type WindowDescription = FrameWindow | TabWindow | ((pageParam: any) => FrameWindow | TabWindow)

/** A row for a page of the kit that has an address in several areas. */
export interface SharedPage {
  page: () => Promise<{ default: Component }>
}

export const defineWindow = (description: WindowDescription): Component =>
  defineComponent(() => {
    const page = usePage()
    const {
      title = page.pageParam.title,
      subtitle = page.pageParam.whose,
      hasCross,
      right,
      search,
      ...windowContent
    } = typeof description === 'function' ? description(page.pageParam) : description
    const header = Vue_Tools_OpenFrame({
      title,
      left: hasCross ? { image: 'icon-close', click: () => page.closeWindow() } : 'back',
      right: right && { ...right, click: () => right.click(page) },
      frame: 'frame' in windowContent ? toHeaderFrame(windowContent, page) : undefined
    })
    const renderHeader = () => h(ModelHeader, { header, subtitle: toValue(subtitle) })
    const renderSearchBar = () => search && createSearchBar(search, page)
    if ('frame' in windowContent) return () => [renderHeader(), renderSearchBar()]
    const { tabs, startIndex, groupName, preload, swipe } = windowContent
    const titleGetters = tabs.map(tab => createTitleGetter(tab, page))
    const frames = tabs.map(tab => ({
      name: tab.frame,
      page: tab.url ?? tab.frame,
      pageParam: tab.pageParam ?? page.pageParam
    }))
    return () => [
      renderHeader(),
      h(
        ModelFramegroupmenu,
        {
          name: groupName,
          header: titleGetters.map(getTitle => getTitle()),
          frames,
          chooseIndex: startIndex,
          preload,
          scrollEnabled: swipe
        },
        renderSearchBar
      )
    ]
  })

function createSearchBar(
  { placeholder, event: searchEventName, field: textField = 'key', onlyOnSubmit }: SearchField,
  page: Page
) {
  const sendText = (text: string) =>
    page.send(searchEventName, { [textField]: text } as EventPayloads[typeof searchEventName])
  return h(SearchBar, { placeholder, ...(onlyOnSubmit ? { onSearch: sendText } : { onChange: sendText }) })
}

function createTitleGetter(
  {
    title,
    countEvent,
    count: readCount = ({ num }) => num
  }: Pick<Tab, 'title' | 'countEvent'> & { count?: CountReader<any> },
  page: Page
) {
  const shownCount = ref<number | string>()
  if (countEvent)
    page.onSameWindow(countEvent, payload => (shownCount.value = readCount(payload) ?? shownCount.value))
  return () => (shownCount.value === undefined ? toValue(title) : `${toValue(title)}(${shownCount.value})`)
}

const toHeaderFrame = (
  { frame, pageParam, ...options }: Omit<FrameWindow, keyof WindowHeader>,
  page: Page
): HeaderFrame => ({
  ...options,
  name: frame,
  pageParam: pageParam ?? page.pageParam
})
