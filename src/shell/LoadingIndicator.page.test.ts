import { defineComponent, h, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { showPage } from '@/kit/testing'
import { usePage, type Page } from './page'

test('the loading indicator blocks taps at once and shows after a moment', async () => {
  const page = await new Promise<Page>(resolve =>
    showPage(defineComponent(() => (resolve(usePage()), () => '医嘱')))
  )
  page.showProgress()
  await nextTick()
  expect(document.elementFromPoint(10, 10)).toHaveClass('waiting')
  expect(screen.getByText('加载中...').element()).not.toBeVisible()
  await expect.element(screen.getByText('加载中...')).toBeVisible()
})

test('while something is only loading, 返回 can be tapped', async () => {
  const page = await new Promise<Page>(resolve =>
    showPage(
      defineComponent(() => {
        resolve(usePage())
        return () => [h('button', { class: 'header-left' }, '返回'), h('button', '医嘱')]
      })
    )
  )
  const isFree = (name: string) => {
    const button = screen.getByText(name).element()
    const { x, y } = button.getBoundingClientRect()
    return document.elementFromPoint(x + 2, y + 2) === button
  }
  page.showProgress({ canGoBack: true })
  await nextTick()
  expect([isFree('返回'), isFree('医嘱')]).toEqual([true, false])
  page.hideProgress()
  await nextTick()
  expect(isFree('医嘱')).toBe(true)
})
