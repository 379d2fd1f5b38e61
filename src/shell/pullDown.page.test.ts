import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { drag, putFingerOn, showPage } from '@/kit/testing'
import { usePage, type Page } from './page'

test('a page pulled down far enough reloads once, and shows a hint until the reload ends', async () => {
  const reload = vi.fn()
  let page!: Page
  let pullDown!: ReturnType<Page['onPullDown']>
  const rows = Array.from({ length: 40 }, (_, index) => h('p', `行 ${index}`))
  showPage(
    defineComponent(() => {
      page = usePage()
      pullDown = page.onPullDown(reload, { pull: '下拉刷新', release: '松开刷新' })
      return () => h('div', rows)
    })
  )
  await expect.element(screen.getByText('行 3', { exact: true })).toBeVisible()
  const row = screen.getByText('行 3', { exact: true }).element()

  await drag(row, 0, 40)
  await drag(row, 90, 60)
  expect(reload).not.toHaveBeenCalled()

  const { move, lift } = await putFingerOn(row)
  // The browser predicts where a moving finger goes, so this one comes to rest first.
  await move(0, 29)
  await new Promise(resolve => setTimeout(resolve, 100))
  await move(0, 30)
  await expect.element(screen.getByText('下拉刷新')).toBeVisible()
  await move(0, 60)
  await move(0, 90)
  await expect.element(screen.getByText('松开刷新')).toBeVisible()
  await lift()
  await expect.element(screen.getByText('加载中...')).toBeVisible()
  await drag(row, 0, 90)
  expect(reload).toHaveBeenCalledTimes(1)
  pullDown.end()
  await expect.element(screen.getByText('加载中...')).not.toBeInTheDocument()

  page.element.scrollTop = 200
  await drag(screen.getByText('行 9'), 0, 90)
  expect(reload).toHaveBeenCalledTimes(1)
})
