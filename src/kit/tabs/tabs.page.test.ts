import { defineComponent, h, reactive, type Component } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { sendEvent, type EventPayloads } from '@/shell/events'
import { usePage } from '@/shell/page'
import { openWindow } from '@/shell/windows'
import { defineWindow } from '../windows/defineWindow'
import { drag, showPage } from '../testing'
import ModelFramegroupmenu from './ModelFramegroupmenu.vue'

const callback = vi.fn()
const titles = reactive(['待审核', '已审核', '已拒绝'])
const contentPage: Component = defineComponent(() => {
  const { n } = usePage().pageParam
  return () => h('p', { style: 'height: 300px' }, `第${n}页`)
})
const tab = (name: string) => screen.getByRole('tab', { name, exact: true })
const chosenTab = () => screen.getByRole('tab', { selected: true }).element().textContent?.trim()

function showTabs(props: Record<string, unknown> = {}) {
  const frames = [1, 2, 3].map(n => ({ name: 'same', page: './Content_frm', pageParam: { n } }))
  showPage(
    {
      render: () =>
        h(ModelFramegroupmenu as Component, { header: titles, frames, onCallback: callback, ...props })
    },
    { 'html/Area/Content_frm': contentPage }
  )
}
beforeEach(() => callback.mockClear())

test('the marked tab is that of the shown frame, after a tap and after a swipe', async () => {
  showTabs()
  await expect.element(screen.getByText('第1页')).toBeVisible()
  await drag(screen.getByText('第1页'), -250)
  await expect.poll(chosenTab).toBe('已审核')
  expect(callback.mock.calls).toEqual([[1]])
  await tab('已拒绝').click()
  expect(chosenTab()).toBe('已拒绝')
  await expect.element(screen.getByText('第3页')).toBeInViewport()
  expect(callback).toHaveBeenLastCalledWith(2)
  titles[2] = '已拒绝(3)'
  await expect.element(tab('已拒绝(3)')).toBeVisible()
})

test('a slide that stalls halfway still ends at the tapped tab', async () => {
  showTabs()
  await expect.element(screen.getByText('第1页')).toBeVisible()
  const track = document.querySelector<HTMLElement>('.group')!
  track.style.scrollSnapType = 'none'
  const { scrollTo } = track
  track.scrollTo = (to?: ScrollToOptions | number) => {
    const isSmooth = typeof to === 'object' && to.behavior === 'smooth'
    Reflect.apply(scrollTo, track, [isSmooth ? { left: 100 } : to])
  }
  await screen.getByRole('tab').last().click()
  await expect.element(screen.getByText('第3页')).toBeInViewport()
  expect(callback.mock.calls).toEqual([[2]])
})

test('tabs at the foot change by a tap, not by a swipe', async () => {
  const footer = ['首页', '患者', '我的'].map(title => ({ title, icon: 'icon-home', icon_on: 'icon-home1' }))
  showTabs({ type: 'footer', footer, chooseIndex: 1 })
  await expect.element(screen.getByText('第2页')).toBeVisible()
  await drag(screen.getByText('第2页'), -250)
  expect(chosenTab()).toBe('患者')
  await tab('我的').click()
  await expect.element(screen.getByText('第3页')).toBeVisible()
  expect(tab('我的').element().getBoundingClientRect().bottom).toBeLessThanOrEqual(667)
})

test('a window is described by its tabs, and tabs without parameters get those of the window', async () => {
  const tabs = [
    { title: '已预约', frame: 'Booked_frm', url: 'Content_frm', pageParam: { n: 1 } },
    { title: '已取消', frame: 'Content_frm' }
  ]
  const pages = { 'html/Area/Tabs_win': defineWindow({ title: '预约检查', tabs }) }
  showPage({ render: () => null }, { ...pages, 'html/Area/Content_frm': contentPage })
  openWindow({ page: 'html/Area/Tabs_win', pageParam: { n: 7 } })
  await expect.element(screen.getByText('第1页')).toBeVisible()
  await tab('已取消').click()
  await expect.element(screen.getByText('第7页')).toBeInViewport()
})

test('a window starts at any tab, and titles show the counts of its own pages', async () => {
  const tabs = ['待办', '已办'].map((title, n) => ({
    title,
    frame: 'Content_frm',
    pageParam: { n },
    countEvent: 'updatWorkFlowCount' as const,
    count: ({ Status, Count }: EventPayloads['updatWorkFlowCount']) => (Status === title ? Count : undefined)
  }))
  const pages = { 'html/Area/Counts_win': defineWindow({ title: '审批', tabs, startIndex: 1 }) }
  showPage({ render: () => null }, { ...pages, 'html/Area/Content_frm': contentPage })
  openWindow({ page: 'html/Area/Counts_win' })
  await expect.element(screen.getByText('第1页')).toBeInViewport()
  sendEvent('updatWorkFlowCount', { Status: '已办', Count: 9 }, { windowName: 'Other_win' })
  sendEvent('updatWorkFlowCount', { Status: '待办', Count: 0 }, { windowName: 'Counts_win' })
  await expect.element(tab('待办(0)')).toBeVisible()
  expect(chosenTab()).toBe('已办')
})
