import { markRaw, onMounted, shallowReactive } from 'vue'
import { storage } from '@/shell/storage'
import { usePage, type Page } from '@/shell/page'
import type { FrameOptions } from '@/shell/frames'

export interface HeaderButton {
  /** Class of an icon, see `icons.ts`. */
  image?: string
  /** A tap on the icon saves something, as on a heart. Most icons only open something. */
  saves?: true
  text?: string
  click?: (event: Event) => void
}

export interface HeaderFrame extends Pick<
  FrameOptions,
  'allowEdit' | 'reload' | 'fade' | 'zoom' | 'onMessage'
> {
  name: string
  /** Address of the frame's page, relative to the window's page, or a web address; absent: `name`. */
  url?: string
  /** `url` comes from outside, so it is never taken for a page of the app. */
  isOutside?: boolean
  pageParam?: unknown
  /** Position and size; with `exH`, the frame starts that far below the header. */
  rect?: { x?: number; y?: number; w?: number; h?: number; exH?: number }
  /** How far below the header the frame starts; absent: below all that the window's page draws. */
  headerH?: number
  /** Extra height that counts as part of the header. */
  headerHDelta?: number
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
  mounted?: () => void
  frame?: HeaderFrame
}

export interface Header {
  readonly params: HeaderParams
  /** What the bar shows; a page may change it. */
  readonly mess: { title: string; left: HeaderButton; right: HeaderButton }
  /** Changes the icon and text of the right button; its action stays. */
  updateHeader(params: HeaderParams): void
  /** Opens a frame below the header later, when an answer has told what to show. */
  openFrame(frame: HeaderFrame): void
  /** Called by `ModelHeader` once the bar is drawn. */
  layOut(bar: HTMLElement): void
}

const heightKey = 'vue_model_header_height'

/** Height of the header laid out last, to place what lies below it. */
export const getHeader_h = () => Number(storage.get(heightKey) ?? 46)

/** A header of any kind, drawn by `ModelHeader`, and the frame below it. `TopTitleLayout` is the usual one. */
export function Vue_Tools_OpenFrame(params: HeaderParams): Header {
  const page = usePage()
  const backButton = { image: 'icon-back', text: '返回', click: () => page.goBack() }
  const mess = shallowReactive({
    title: params.title ?? '',
    left: params.left === 'back' ? backButton : (params.left ?? {}),
    right: params.right ?? {}
  })
  if (params.mounted) onMounted(params.mounted)
  let bar: HTMLElement | undefined
  let frame = params.frame
  const measureHeight = () => bar!.offsetHeight + toNumber(params.frame?.headerHDelta)
  return markRaw({
    params,
    mess,
    updateHeader({ right }) {
      mess.right = { image: right?.image, text: right?.text, click: mess.right.click }
    },
    openFrame(laterFrame) {
      if (bar) openFrameBelow(page, bar, measureHeight(), laterFrame)
      else frame = laterFrame
    },
    layOut(element) {
      bar = element
      // Only if it has changed: writing to the device would delay the window.
      if (storage.get(heightKey) !== measureHeight()) storage.set(heightKey, measureHeight())
      if (frame?.name) openFrameBelow(page, bar, measureHeight(), frame)
    }
  })
}

const toNumber = (value: unknown) => Number(value) || 0

function openFrameBelow(page: Page, bar: HTMLElement, height: number, frame: HeaderFrame) {
  const { name, url = name, pageParam = {}, rect, headerH, footH, isOutside } = frame
  const { allowEdit, reload, fade, zoom, onMessage } = frame
  const drawnHeight = Math.max(height, bar.parentElement!.offsetHeight)
  const y = headerH === undefined ? drawnHeight : height + toNumber(headerH)
  const frameRect = rect ? { ...rect, ...(rect.exH && { y: y + rect.exH }) } : { y, bottom: toNumber(footH) }
  const contentOptions =
    isOutside || /^(https?:|\/)/i.test(url) ? { url, progress: true, zoom, onMessage } : { page: url }
  page.openFrame({
    name,
    ...contentOptions,
    pageParam,
    ...frameRect,
    bgColor: '#fff',
    allowEdit,
    reload,
    fade
  })
}
