import { h, ref } from 'vue'
import { expect, onTestFinished, test } from 'vitest'
import { page as screen, userEvent, type Locator } from 'vitest/browser'
import { showPage } from '../testing'
import TextField from './TextField.vue'

test('a figure in a text beyond the limit can be corrected, and the text grows no longer', async () => {
  const text = ref(`体温最高39.2℃${'，伴咳嗽'.repeat(13)}`)
  showPage({
    render: () =>
      h(TextField, {
        limit: 50,
        modelValue: text.value,
        'onUpdate:modelValue': (now?: string) => (text.value = now ?? '')
      })
  })
  const field = screen.getByRole('textbox')
  await field.click()
  const area = field.element() as HTMLTextAreaElement
  area.setSelectionRange(4, 8)
  await userEvent.keyboard('39.85')
  expect(text.value).toBe(`体温最高39.8℃${'，伴咳嗽'.repeat(13)}`)
})

test('an open keyboard leaves the field above the pinned button', async () => {
  showPage({
    render: () => [
      h('div', { style: 'height: 500px' }),
      h(TextField, { placeholder: '处理意见' }),
      h('div', { class: 'actions foot' }, h('button', { class: 'button' }, '确认'))
    ]
  })
  await screen.getByRole('textbox').click()
  await screen.viewport(375, 400)
  onTestFinished(() => screen.viewport(375, 667))
  const place = (part: Locator) => part.element().getBoundingClientRect()
  const button = screen.getByText('确认')
  await expect.poll(() => place(button).bottom).toBeLessThan(400)
  await expect.poll(() => place(screen.getByRole('textbox')).bottom).toBeLessThan(place(button).top)
})
