import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { showPage } from '@/kit/testing'

test('fields that the browser resets on the way back to the app keep their text, but no password', async () => {
  const inputTypes = ['text', 'tel', 'password']
  showPage({ render: () => h('form', [inputTypes.map(type => h('input', { type, autocomplete: 'off' }))]) })
  const form = await vi.waitUntil(() => document.querySelector('form'))
  const fields = [...form.querySelectorAll('input')]
  for (const field of fields) field.value = '72'
  dispatchEvent(new PageTransitionEvent('pagehide'))
  form.reset()
  expect(fields.map(({ value }) => value)).toEqual(['72', '72', ''])
})
