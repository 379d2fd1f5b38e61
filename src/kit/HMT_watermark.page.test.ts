import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import HMT_watermark from './HMT_watermark.vue'
import { showPage } from './testing'

test('the mark covers the window with 45 copies, and a tap reaches the row below', async () => {
  storage.set('ZhiGongID', '0815')
  storage.set('YongHuXM', '林医生')
  const fillText = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText')
  const tapped = vi.fn()
  showPage({
    render: () => [h(HMT_watermark), h(HMT_watermark), h('button', { class: 'row', onClick: tapped }, '张三')]
  })
  await screen.getByRole('button', { name: '张三' }).click()
  expect(tapped).toHaveBeenCalledOnce()

  await expect.poll(() => fillText.mock.calls.length).toBeGreaterThan(0)
  const positions = fillText.mock.calls.map(([text, x, y]) => (expect(text).toBe('0815林医生'), `${x} ${y}`))
  expect(positions, 'drawn once for two watermarks').toHaveLength(45)
  expect(new Set(positions).size).toBe(45)
  expect([positions[0], positions.at(-1)]).toEqual(['-375 0', '225 1200'])

  await screen.viewport(667, 375)
  await expect.poll(() => document.querySelector('.watermark')!.clientWidth).toBe(667)
  await screen.viewport(375, 667)
})
