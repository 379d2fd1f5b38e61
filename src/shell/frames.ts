import { shallowReactive } from 'vue'
import { deepCopy } from './deepCopy'

/** A rectangle in the window's coordinates. 'auto' reaches to the window's edge, `bottom` leaves room there. */
export interface Rect {
  x?: number
  y?: number
  w?: number | 'auto'
  h?: number | 'auto'
  bottom?: number
}

/** Windows and frames without a name of their own are called after their page. */
export const nameOf = ({ name, page = '' }: { name?: string; page?: string }) =>
  name ?? page.split('/').at(-1)!

export interface FrameOptions extends Rect {
  /** Absent: the last part of the page's address. */
  name?: string
  /** Address of a page, from the root or relative to the page that opens the frame. */
  page?: string
  /** A web address shown in place of a page. */
  url?: string
  pageParam?: unknown
  reload?: boolean
  bgColor?: string
  /** Whether the frame fades in. Absent: it does, unless it opens together with its window. */
  fade?: boolean
  allowEdit?: boolean
  /** Shows a bar while a web address loads. */
  progress?: boolean
  /** Makes the frame a panel over the page: the swipe and the back key run this and leave its window open. */
  onBack?: () => void
  /** Two fingers enlarge the page at a web address. */
  zoom?: boolean
  /** Receives what the page at a web address posts to the app. */
  onMessage?: (message: unknown) => void
}

export interface GroupOptions extends Rect {
  name: string
  frames: { name?: string; page: string; pageParam?: unknown; bgColor?: string }[]
  index?: number
  /** How many frames on each side of the shown one load with it. */
  preload?: number
  swipe?: boolean
  /** Runs for every frame that becomes the shown one, after a tap and a swipe alike. */
  onShow?: (index: number, name: string) => void
}

let lastId = 0

export class Frame {
  readonly id = ++lastId
  readonly name: string
  options: FrameOptions
  page: string
  pageParam: unknown
  version = 0
  hidden = false
  fades = false
  /** Position among the window's frames; the highest is on top. */
  layer = 0
  /** The page of a group that last opened this frame, if any. The frame shows only together with that page. */
  opener: GroupPlace | undefined

  constructor(options: FrameOptions, page: string, opener?: GroupPlace) {
    this.name = nameOf(options)
    this.options = options
    this.page = page
    this.pageParam = deepCopy(options.pageParam ?? {})
    this.opener = opener
  }

  get visible() {
    return !this.hidden && (!this.opener || isMemberShown(this.opener))
  }
}

export class GroupMember {
  version = 0
  isRendered = false
  readonly name: string
  readonly page: string
  pageParam: unknown
  readonly bgColor: string | undefined

  constructor(name: string, page: string, pageParam: unknown, bgColor?: string) {
    this.name = name
    this.page = page
    this.pageParam = deepCopy(pageParam ?? {})
    this.bgColor = bgColor
  }
}

/** One of the pages side by side in a group. */
export interface GroupPlace {
  group: FrameGroup
  member: GroupMember
}

export const isMemberShown = ({ group, member }: GroupPlace): boolean =>
  group.visible && group.members[group.index] === member

export class FrameGroup {
  readonly id = ++lastId
  readonly name: string
  readonly members: GroupMember[]
  rect: Rect
  index: number
  hidden = false
  /** Whether the latest change of the index slides. */
  slide = false
  readonly swipe: boolean
  readonly opener: GroupPlace | undefined
  private readonly preload: number
  private readonly onShow: GroupOptions['onShow']

  constructor(options: GroupOptions, resolveAddress: (page: string) => string, opener?: GroupPlace) {
    this.name = options.name
    this.rect = options
    this.members = options.frames.map(frame =>
      shallowReactive(
        new GroupMember(nameOf(frame), resolveAddress(frame.page), frame.pageParam, frame.bgColor)
      )
    )
    this.index = options.index && this.members[options.index] ? options.index : 0
    this.swipe = options.swipe ?? true
    this.preload = options.preload ?? 0
    this.onShow = options.onShow
    this.opener = opener
    this.renderNearbyMembers()
  }

  get visible(): boolean {
    return !this.hidden && (!this.opener || isMemberShown(this.opener))
  }

  private renderNearbyMembers() {
    const firstIndex = Math.max(0, this.index - this.preload)
    for (const member of this.members.slice(firstIndex, this.index + this.preload + 1))
      member.isRendered = true
  }

  /** Shows a frame by its position; a position without a frame has no effect. */
  setIndex(index: number, { slide = false, reload = false } = {}): void {
    const member = this.members[index]
    if (!member) return
    if (reload && member.isRendered) member.version++
    this.slide = slide
    this.index = index
    this.renderNearbyMembers()
    this.onShow?.(index, member.name)
  }

  setRect(rect: Rect): void {
    this.rect = { ...this.rect, ...rect }
  }
  show(): void {
    this.hidden = false
  }
  hide(): void {
    this.hidden = true
  }
  /** Replaced by `openGroup` of the page. */
  close(): void {}
}
