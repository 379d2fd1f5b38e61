import { markRaw, shallowReactive } from 'vue'
import { storage } from '@/shell/storage'
import { usePage, type Page } from '@/shell/page'
import type { FrameOptions, Rect } from '@/shell/frames'

export interface HeaderButton {
  /** Class of an icon, see `icons.ts`. */
  image?: string
  text?: string
  click?: (event: Event) => void
}

export interface HeaderFrame extends Pick<
  FrameOptions,
  'allowEdit' | 'reload' | 'fade' | 'zoom' | 'onMessage'
> {
  name: string
  /** Address of the frame's page, relative to the window's page, or a web address; absent: the page of that name. */
  url?: string
  /** `url` comes from outside: whatever it says, it is no page of the app. */
  isOutside?: boolean
  pageParam?: unknown
  /** A place of its own. */
  rect?: Rect
  /** How far below the header the frame starts; absent: below all that the window's page draws. */
  headerH?: number
  /** Height left free at the bottom of the window. */
  footH?: number
}

export interface HeaderParams {
  title?: string
  left?: 'back' | HeaderButton
  right?: HeaderButton
  /** Class names of the whole bar; "background_style_color fontColor1" is white on the theme colour. */
  styleClass?: string
  noborder?: boolean
  frame?: HeaderFrame
}

export interface Header {
  readonly params: HeaderParams
  /** What the bar shows; a page may change it. */
  readonly mess: { title: string; left: HeaderButton; right: HeaderButton }
  /** Opens a frame below the header later, when an answer has told what to show. */
  openFrame(frame: HeaderFrame): void
  /** `ModelHeader` tells that the bar is drawn. */
  layOut(bar: HTMLElement): void
}

const heightKey = 'vue_model_header_height'

/** Height of the header laid out last, to place what lies below it. */
export const getHeader_h = () => Number(storage.get(heightKey) ?? 46)

/** A header of any kind and the frame below it; `ModelHeader` draws it. For the usual one there is `TopTitleLayout`. */
export function Vue_Tools_OpenFrame(params: HeaderParams): Header {
  const page = usePage()
  const back = { image: 'icon-back', text: '返回', click: () => page.goBack() }
  const mess = shallowReactive({
    title: params.title ?? '',
    left: params.left === 'back' ? back : (params.left ?? {}),
    right: params.right ?? {}
  })
  let bar: HTMLElement | undefined
  let frame = params.frame
  return markRaw({
    params,
    mess,
    openFrame(later) {
      if (bar) openFrameBelow(page, bar, later)
      else frame = later
    },
    layOut(element) {
      bar = element
      storage.set(heightKey, bar.offsetHeight)
      if (frame?.name) openFrameBelow(page, bar, frame)
    }
  })
}

function openFrameBelow(page: Page, bar: HTMLElement, frame: HeaderFrame) {
  const { name, url = name, pageParam = {}, rect, headerH, footH = 0, isOutside } = frame
  const { allowEdit, reload, fade, zoom, onMessage } = frame
  const drawn = Math.max(bar.offsetHeight, bar.parentElement!.offsetHeight)
  const place = rect ?? { y: headerH === undefined ? drawn : bar.offsetHeight + headerH, bottom: footH }
  const content =
    isOutside || /^(https?:|\/)/i.test(url) ? { url, progress: true, zoom, onMessage } : { page: url }
  page.openFrame({ name, ...content, pageParam, ...place, bgColor: '#fff', allowEdit, reload, fade })
}
