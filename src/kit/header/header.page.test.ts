import { defineComponent, h, type Component } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { isWindowOpen, openWindow } from '@/shell/windows'
import { hostWindow } from '../windows/hostWindow'
import { defineWindow } from '../windows/defineWindow'
import { showPage } from '../testing'
import { Vue_Tools_OpenFrame, type Header, type HeaderParams } from './header'
import ModelHeader from './ModelHeader.vue'

const onRightButton = vi.fn()
const contentPage: Component = defineComponent(() => {
  const page = usePage()
  page.on('../Patient/AddBingLi_frmEvent', onRightButton)
  return () => h('p', `内容 ${JSON.stringify(page.pageParam)}`)
})
const emptyPage: Component = { render: () => null }

let header: Header
async function showHeader(params: HeaderParams) {
  const headerPage = defineComponent(() => {
    header = Vue_Tools_OpenFrame(params)
    return () => h(ModelHeader, { header })
  })
  showPage(emptyPage, { 'html/Area/Bar_win': headerPage, 'html/Area/Content_frm': contentPage })
  openWindow({ page: 'html/Area/Bar_win', animation: 'none' })
  if (params.frame) await expect.element(screen.getByText(/内容/)).toBeVisible()
  else await expect.element(screen.getByRole('heading')).toBeVisible()
}
const frameRect = () => {
  const { left, top, width, height } = document.querySelector('[data-frame]')!.getBoundingClientRect()
  return [left, top, width, height]
}
const storedHeight = () => storage.get('vue_model_header_height')

beforeEach(() => onRightButton.mockClear())

test.each<[string, HeaderParams, number, number[]]>([
  ['below the bar', {}, 46, [0, 46, 375, 621]],
  ['without a rule', { noborder: true }, 45, [0, 45, 375, 622]],
  ['below a bar of the page', { frame: { name: '', headerH: 50, footH: 60 } }, 46, [0, 96, 375, 511]],
  ['with a higher header', { frame: { name: '', headerHDelta: 53 } }, 99, [0, 99, 375, 568]],
  [
    'where `rect` says',
    { frame: { name: '', rect: { x: 10, y: 200, w: 300, h: 100 } } },
    46,
    [10, 200, 300, 100]
  ],
  [
    'as far below the header as `exH` says',
    { frame: { name: '', headerH: 4, rect: { x: 10, y: 200, w: 300, h: 100, exH: 30 } } },
    46,
    [10, 80, 300, 100]
  ]
])('the frame lies %s', async (_, params, height, expectedRect) => {
  await showHeader({ title: '标题', ...params, frame: { ...params.frame, name: 'Content_frm' } })
  expect(storedHeight()).toBe(height)
  expect(frameRect()).toEqual(expectedRect)
})

test('updateHeader changes how the right button looks, not what it does', async () => {
  const click = vi.fn()
  await showHeader({ title: '病例', left: 'back', right: { image: 'icon-collect', click } })
  header.updateHeader({ title: '别的', right: { image: 'icon-collect1' } })
  await screen.getByRole('button', { name: '取消收藏' }).click()
  expect(click).toHaveBeenCalledTimes(1)
  await expect.element(screen.getByRole('heading', { name: '病例' })).toBeVisible()
  await screen.getByRole('button', { name: '返回' }).click()
  expect(isWindowOpen('Bar_win')).toBe(false)
})

test('a window shows the page that its opener names, and passes taps on its right button to that page', async () => {
  showPage(emptyPage, {
    'html/Area/Host_win': defineWindow(hostWindow),
    'html/Patient/AddBingLi_frm': contentPage
  })
  const pageParam = { frameName: '../Patient/AddBingLi_frm', title: '病历编辑', data: { type: 1 } }
  openWindow({ name: 'A', page: 'html/Area/Host_win', pageParam })
  await expect.element(screen.getByText('内容 {"type":1}')).toBeVisible()
  expect(screen.getByRole('button').elements()).toHaveLength(1)

  openWindow({ name: 'B', page: 'html/Area/Host_win', pageParam: { ...pageParam, rightTitle: '完成' } })
  await screen.getByRole('button', { name: '完成' }).click()
  await expect.poll(() => onRightButton.mock.lastCall![0]).toEqual({ mess: '' })
  expect(isWindowOpen('B')).toBe(true)
})
