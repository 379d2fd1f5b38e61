import { h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { showPage } from '../testing'
import ChartView from './ChartView.vue'

test('a chart below the screen holds up none above it, and shows what holds once it is scrolled to', async () => {
  const day = ref('周一')
  const below = vi.fn(() => ({ title: { text: day.value } }))
  showPage({
    render: () => [
      h(ChartView, { option: { title: { text: '上图' } } }),
      h(ChartView, { option: below, isLazy: true, style: 'margin-top: 1000px' })
    ]
  })
  await expect.element(screen.getByText('上图')).toBeVisible()
  expect(below).not.toHaveBeenCalled()
  day.value = '周二'
  document.querySelectorAll('.chart')[1]!.scrollIntoView()
  await expect.element(screen.getByText('周二')).toBeVisible()
  day.value = '周三'
  await expect.element(screen.getByText('周三')).toBeVisible()
})
