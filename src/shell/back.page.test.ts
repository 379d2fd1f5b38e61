import { h, ref, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { drag, finger, showPage } from '@/kit/testing'
import { confirm, dialogs } from './dialogs'
import { usePage, type Page } from './page'
import { openWindow, windows } from './windows'

let form: Page
const open = ref(['menu'])
const close = (name: string) => () => (open.value = open.value.filter(one => one !== name))

const page = (setup: (page: Page) => void): Component => ({
  setup: () => {
    setup(usePage())
    return () => h('p', { style: 'height: 300px' }, open.value.join())
  }
})

/** Opens a form, over it a filter with an open menu, and on top a question. */
beforeEach(async () => {
  showPage(
    page(() => {}),
    {
      form: page(page => (form = page)),
      filter: page(page => page.onPanelBack(close('menu'), () => open.value.includes('menu')))
    }
  )
  document.body.click()
  openWindow({ page: 'form', animation: 'none' })
  await expect.poll(() => form?.element?.isConnected).toBe(true)
  open.value = ['menu', 'filter']
  form.openFrame({
    page: 'filter',
    onBack() {
      close('filter')()
      form.hideFrame('filter')
    }
  })
  await expect.poll(() => document.querySelector('[data-frame=filter] p')).not.toBeNull()
  void confirm({ text: '恢复？' })
})

const edge = { getBoundingClientRect: () => new DOMRect(8, 200) } as Element
const ways: [string, () => unknown][] = [
  ['back key', () => history.back()],
  [
    'swipe from the edge',
    async () => {
      // An answered question stays there for a moment.
      await expect.poll(() => document.querySelector('.dialog-leave-active')).toBeNull()
      await drag(edge, 200)
    }
  ]
]
test.each(ways)('the %s closes what lies on top, one at a time', async (_, stepBack) => {
  const state = () => [dialogs.length, open.value.join(), windows.length]
  for (const after of [
    [0, 'menu,filter', 2],
    [0, 'filter', 2],
    [0, '', 2],
    [0, '', 1]
  ]) {
    await stepBack()
    await expect.poll(state).toEqual(after)
  }
})

test('a window that opens during a swipe back stays open', async () => {
  const swipe = await finger(edge)
  await swipe.move(100)
  openWindow({ page: 'filter', animation: 'none', isUrgent: true })
  await swipe.move(200)
  await swipe.lift()
  expect([open.value.join(), windows.length]).toEqual(['menu,filter', 3])
})

test('the swipe back works above an outside page', async () => {
  form.closeFrame('filter')
  form.openFrame({ name: 'outside', url: '/icon-192.png' })
  dialogs[0].answer(-1, '')
  await ways[1][1]()
  await expect.poll(() => windows.length).toBe(1)
})
