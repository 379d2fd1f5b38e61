import { h, ref, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { drag, putFingerOn, showPage } from '@/kit/testing'
import { confirm, dialogs } from './dialogs'
import { usePage, type Page } from './page'
import { openWindow, windows } from './windows'

let formPage: Page
const openPanels = ref(['menu'])
const panelCloser = (name: string) => () => (openPanels.value = openPanels.value.filter(one => one !== name))

const createPage = (setup: (page: Page) => void): Component => ({
  setup: () => {
    setup(usePage())
    return () => h('p', { style: 'height: 300px' }, openPanels.value.join())
  }
})

/** Opens a form, over it a filter with an open menu, and on top a question. */
beforeEach(async () => {
  showPage(
    createPage(() => {}),
    {
      form: createPage(page => (formPage = page)),
      filter: createPage(page =>
        page.onPanelBack(panelCloser('menu'), () => openPanels.value.includes('menu'))
      )
    }
  )
  document.body.click()
  openWindow({ page: 'form', animation: 'none' })
  await expect.poll(() => formPage?.element?.isConnected).toBe(true)
  openPanels.value = ['menu', 'filter']
  formPage.openFrame({
    page: 'filter',
    onBack() {
      panelCloser('filter')()
      formPage.hideFrame('filter')
    }
  })
  await expect.poll(() => document.querySelector('[data-frame=filter] p')).not.toBeNull()
  void confirm({ text: '恢复？' })
})

const edgeElement = { getBoundingClientRect: () => new DOMRect(8, 200) } as Element
const backMethods: [string, () => unknown][] = [
  ['back key', () => history.back()],
  [
    'swipe from the edge',
    async () => {
      // An answered question stays there for a moment.
      await expect.poll(() => document.querySelector('.dialog-leave-active')).toBeNull()
      await drag(edgeElement, 200)
    }
  ]
]
test.each(backMethods)('the %s closes what lies on top, one at a time', async (_, stepBack) => {
  const openLayers = () => [dialogs.length, openPanels.value.join(), windows.length]
  for (const expectedLayers of [
    [0, 'menu,filter', 2],
    [0, 'filter', 2],
    [0, '', 2],
    [0, '', 1]
  ]) {
    await stepBack()
    await expect.poll(openLayers).toEqual(expectedLayers)
  }
})

test('a window that opens during a swipe back stays open', async () => {
  const swipe = await putFingerOn(edgeElement)
  await swipe.move(100)
  openWindow({ page: 'filter', animation: 'none', isUrgent: true })
  await swipe.move(200)
  await swipe.lift()
  expect([openPanels.value.join(), windows.length]).toEqual(['menu,filter', 3])
})

test('the swipe back works above an outside page', async () => {
  formPage.closeFrame('filter')
  formPage.openFrame({ name: 'outside', url: '/icon-192.png' })
  dialogs[0].answer(-1, '')
  await backMethods[1][1]()
  await expect.poll(() => windows.length).toBe(1)
})
