import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { drag, finger, showPage } from '@/kit/testing'
import { usePage, type Page } from './page'

test('a page pulled down far enough reloads once, and shows a hint until the reload ends', async () => {
  const asked = vi.fn()
  let page!: Page
  let pull!: ReturnType<Page['onPullDown']>
  const rows = Array.from({ length: 40 }, (_, row) => h('p', `行 ${row}`))
  showPage(
    defineComponent(() => {
      page = usePage()
      pull = page.onPullDown(asked, { pull: '下拉刷新', release: '松开刷新' })
      return () => h('div', rows)
    })
  )
  await expect.element(screen.getByText('行 3', { exact: true })).toBeVisible()
  const row = screen.getByText('行 3', { exact: true }).element()

  await drag(row, 0, 40)
  await drag(row, 90, 60)
  expect(asked).not.toHaveBeenCalled()

  const { move, lift } = await finger(row)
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
  expect(asked).toHaveBeenCalledTimes(1)
  pull.end()
  await expect.element(screen.getByText('加载中...')).not.toBeInTheDocument()

  page.element.scrollTop = 200
  await drag(screen.getByText('行 9'), 0, 90)
  expect(asked).toHaveBeenCalledTimes(1)
})
