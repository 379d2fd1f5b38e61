import { defineComponent, h, type Component } from 'vue'
import { usePage, type Page } from '@/shell/page'
import { Vue_Tools_OpenFrame, type HeaderFrame } from './header/header'
import ModelHeader from './header/ModelHeader.vue'

/** A window that is a header over one frame. */
export interface WindowRow extends Partial<Omit<HeaderFrame, 'name' | 'url' | 'pageParam'>> {
  /** Absent: the `title` among the window's parameters. */
  title?: string | ((pageParam: any) => string)
  /** Name and page of the frame in the window's folder; another address goes into `url`. */
  frame: string
  url?: string
  /** The button on the right and what it does. */
  right?: { image?: string; text?: string; click: (page: Page) => void }
  /** What the frame gets; absent: the window's own parameters. */
  pageParam?: (pageParam: any) => unknown
}

const titleOf = ({ title }: WindowRow, pageParam: any): string =>
  typeof title === 'function' ? title(pageParam) : (title ?? pageParam.title ?? '')

export const pageWindow = (row: WindowRow): Component =>
  defineComponent(() => {
    const page = usePage()
    const { title, frame, url = frame, right, pageParam = same => same, ...options } = row
    const header = Vue_Tools_OpenFrame({
      title: titleOf(row, page.pageParam),
      left: 'back',
      right: right && { ...right, click: () => right.click(page) },
      frame: { ...options, name: frame, url, pageParam: pageParam(page.pageParam) }
    })
    return () => h(ModelHeader, { header })
  })
