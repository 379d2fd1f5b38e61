import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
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
