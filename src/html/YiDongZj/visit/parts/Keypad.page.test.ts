import { h } from 'vue'
import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { finger, showPage } from '@/kit/testing'
import Keypad from './Keypad.vue'

test('every key counts once: touched, also by a finger that slips or beside another, clicked or entered', async () => {
  showPage({ render: () => h('div', { class: 'keypad' }, h(Keypad)) })
  const key = (name: string) => screen.getByRole('button', { name, exact: true })
  const slipping = await finger(key('1'))
  await slipping.move(0, 25)
  await slipping.lift()
  const thumb = await finger(key('2'))
  await finger(key('.'), undefined, 1)
  await thumb.lift()
  await finger(key('5')).then(({ lift }) => lift())
  await key('0').click()
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => document.querySelector('output')!.textContent).toBe('12.500')
})
