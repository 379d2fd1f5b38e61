import { h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { showPage } from '../testing'
import ChartView from './ChartView.vue'
import LineChart from './LineChart.vue'

test('a chart below the screen is drawn only when it is scrolled to, with the options of that moment', async () => {
  const day = ref('周一')
  const optionBelow = vi.fn(() => ({ title: { text: day.value } }))
  showPage({
    render: () => [
      h(ChartView, { option: { title: { text: '上图' } } }),
      h(ChartView, { option: optionBelow, isLazy: true, style: 'margin-top: 1000px' })
    ]
  })
  await expect.element(screen.getByText('上图')).toBeVisible()
  expect(optionBelow).not.toHaveBeenCalled()
  day.value = '周二'
  document.querySelectorAll('.chart')[1].scrollIntoView()
  await expect.element(screen.getByText('周二')).toBeVisible()
  day.value = '周三'
  await expect.element(screen.getByText('周三')).toBeVisible()
})

test('a long chart shows no number or time that is cut at its edges, wherever it is scrolled', async () => {
  const points = Array.from({ length: 40 }, (_, position) => ({ value: 184 - position }))
  const categories = points.map((_, position) => `03-01 ${10 + position}时`)
  const lines = [{ points: [{ value: undefined, text: 'HI' }, ...points.slice(1)] }]
  const chart = { categories, lineBreakCharacter: ' ', pointWidth: 50, scales: [{ title: '' }], lines }
  showPage({ render: () => h(LineChart, { chart, opensAtNewest: true }) })
  await expect.element(screen.getByText('145')).toBeVisible()
  const scroller = document.querySelector('[dir=rtl]')!
  const { left, right } = scroller.getBoundingClientRect()
  const isCut = (text: Element) => {
    const place = text.getBoundingClientRect()
    return (
      place.right > left + 1 && place.left < right - 1 && (place.left < left - 1 || place.right > right + 1)
    )
  }
  let cutCount = 0
  for (let scrolled = 0; scrolled < scroller.scrollWidth; scrolled += 13) {
    scroller.scrollLeft = -scrolled
    await new Promise(requestAnimationFrame)
    const texts = [...scroller.querySelectorAll('text')]
    const visibleTexts = texts.filter(text => text.checkVisibility({ visibilityProperty: true }))
    expect(visibleTexts.filter(isCut).map(text => text.textContent)).toEqual([])
    expect(visibleTexts.length).toBeGreaterThan(9)
    cutCount += texts.filter(isCut).length
  }
  expect(cutCount).toBeGreaterThan(9)
  await expect.element(screen.getByText('HI')).toBeVisible()
})
