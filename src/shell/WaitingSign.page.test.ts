import { defineComponent, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { showPage } from '@/kit/testing'
import { usePage, type Page } from './page'

test('the waiting sign takes the taps at once and shows after a moment', async () => {
  const page = await new Promise<Page>(resolve =>
    showPage(defineComponent(() => (resolve(usePage()), () => '医嘱')))
  )
  page.showProgress()
  await nextTick()
  expect(document.elementFromPoint(10, 10)).toHaveClass('waiting')
  expect(screen.getByText('加载中...').element()).not.toBeVisible()
  await expect.element(screen.getByText('加载中...')).toBeVisible()
})
