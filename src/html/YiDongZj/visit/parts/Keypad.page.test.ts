import { h } from 'vue'
import { expect, test } from 'vitest'
import { cdp, page as screen, userEvent, type Locator } from 'vitest/browser'
import { putFingerOn, middleOf, untilPainted, showPage } from '@/kit/testing'
import Keypad from './Keypad.vue'

test('every key counts once: touched, also by a finger that slips or beside another, clicked or entered', async () => {
  showPage({ render: () => h('div', { class: 'keypad' }, h(Keypad)) })
  const keyButton = (name: string) => screen.getByRole('button', { name, exact: true })
  const slippingFinger = await putFingerOn(keyButton('1'))
  await slippingFinger.move(0, 25)
  await slippingFinger.lift()
  const thumb = await putFingerOn(keyButton('2'))
  await putFingerOn(keyButton('.'), undefined, 1)
  await thumb.lift()
  await putFingerOn(keyButton('5')).then(({ lift }) => lift())
  await keyButton('0').click()
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => document.querySelector('output')!.textContent).toBe('12.500')
})

/** Taps while a script blocks the page from the first touch on, so that the clicks follow the last touch. */
async function tapWhileBusy(...targets: Locator[]) {
  await expect.element(targets[0]).toBeVisible()
  await untilPainted(600)
  // The first command may be overtaken by the next one, so this one does nothing.
  await cdp().send('Browser.getVersion')
  const blockPage = () => {
    const endTime = performance.now() + 400
    while (performance.now() < endTime);
  }
  addEventListener('pointerdown', blockPage, { once: true, capture: true })
  const touches = targets.flatMap(target => [
    { type: 'touchStart' as const, touchPoints: [middleOf(target.element())] },
    { type: 'touchEnd' as const, touchPoints: [] }
  ])
  await Promise.all(touches.map(touch => cdp().send('Input.dispatchTouchEvent', touch)))
  await untilPainted(300)
}

test('a key that a busy phone clicks late, after a touch beside the keys, counts once', async () => {
  showPage({ render: () => h('div', { class: 'keypad' }, h(Keypad)) })
  await tapWhileBusy(screen.getByRole('status'), screen.getByRole('button', { name: '5' }))
  expect(document.querySelector('output')!.textContent).toBe('5')
})

test('a key that is touched after 确定 changes no number', async () => {
  const answers: string[] = []
  const onAnswer = (text: string) => answers.push(text)
  showPage({ render: () => h('div', { class: 'keypad' }, h(Keypad, { onAnswer })) })
  await tapWhileBusy(...['5', '确定', '7'].map(name => screen.getByRole('button', { name })))
  expect(answers).toEqual(['5'])
})

test('a second thumb counts while the first slips', async () => {
  showPage({ render: () => h('div', { class: 'keypad' }, h(Keypad)) })
  const slippingThumb = await putFingerOn(screen.getByRole('button', { name: '1' }))
  for (const dy of [10, 20, 30]) {
    await slippingThumb.move(0, dy)
    await new Promise(requestAnimationFrame)
  }
  const secondThumb = await putFingerOn(screen.getByRole('button', { name: '2' }), undefined, 1)
  await secondThumb.lift()
  await expect.poll(() => document.querySelector('output')!.textContent).toBe('12')
})
