import { defineComponent, h } from 'vue'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { isOpen, openWindow } from '@/shell/windows'
import ModelHeader from '../header/ModelHeader.vue'
import { showPage } from '../testing'
import { webWindow } from './webWindow'

test('the outside page shows below the header once its address is known; back leads through its pages and out', async () => {
  let answer: (address: string | undefined) => void = () => {}
  const web = defineComponent(() => {
    const header = webWindow({ frame: 'Web_frm', address: new Promise(resolve => (answer = resolve)) })
    return () => h(ModelHeader, { header })
  })
  showPage({ render: () => null }, { 'html/Area/Web_win': web })
  openWindow({ page: 'html/Area/Web_win', pageParam: { title: '转诊' } })
  const back = screen.getByRole('button', { name: '返回' })
  await expect.element(back).toBeVisible()
  const outside = () => document.querySelector('iframe')
  let loads = 0
  document.addEventListener('load', ({ target }) => target === outside() && loads++, true)

  const page = (text: string) => `${location.origin}/icon-192.png?${text}`
  answer(page('first'))
  await expect.poll(() => outside()?.src).toBe(page('first'))
  expect(outside()!.getBoundingClientRect().top).toBe(46)
  const loaded = (count: number) => expect.poll(() => loads).toBe(count)
  await loaded(1)
  outside()!.contentWindow!.location.href = page('second')
  await loaded(2)

  await back.click()
  await loaded(3)
  expect(isOpen('Web_win')).toBe(true)
  await back.click()
  expect(isOpen('Web_win')).toBe(false)
})
