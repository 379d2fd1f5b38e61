import { h, ref } from 'vue'
import { expect, onTestFinished, test } from 'vitest'
import { cdp, page as screen, userEvent, type Locator } from 'vitest/browser'
import { answerNext } from '@/shell/testAnswers'
import { showPage } from '../testing'
import TextField from './TextField.vue'

function showField(storedText: string) {
  const text = ref(storedText)
  showPage({
    render: () =>
      h(TextField, {
        limit: 50,
        modelValue: text.value,
        'onUpdate:modelValue': (newText?: string) => (text.value = newText ?? '')
      })
  })
  return { text, field: screen.getByRole('textbox') }
}

test('a figure in a text beyond the limit can be corrected, and the text grows no longer', async () => {
  const { text, field } = showField(`体温最高39.2℃${'，伴咳嗽'.repeat(13)}`)
  await field.click()
  const area = field.element() as HTMLTextAreaElement
  area.setSelectionRange(4, 8)
  await userEvent.keyboard('39.85')
  expect(text.value).toBe(`体温最高39.8℃${'，伴咳嗽'.repeat(13)}`)
})

test('words that were dictated beyond the limit while the field is in use can be corrected there', async () => {
  const { text, field } = showField('咳嗽'.repeat(20))
  answerNext('speech', [{ success: true, wordStr: '停华法林五天后复查凝血', eventType: 'record_end' }])
  await field.click()
  const microphone = screen.getByRole('button', { name: '语音输入' }).element() as HTMLElement
  microphone.click()
  await expect.poll(() => text.value).toMatch(/凝血$/)
  await userEvent.keyboard('{Control>}{End}{/Control}{Backspace}{Backspace}血糖')
  expect(text.value).toMatch(/复查血糖$/)
})

test('dictated words that come in the middle of a word in pinyin stand behind it', async () => {
  const { text, field } = showField('胸闷，')
  answerNext('speech', [{ success: true, wordStr: '夜间不能平卧', eventType: 'record_end' }])
  await field.click()
  await cdp().send('Input.imeSetComposition', { text: 'ke sou', selectionStart: 6, selectionEnd: 6 })
  const microphone = screen.getByRole('button', { name: '语音输入' }).element() as HTMLElement
  microphone.click()
  await expect.element(screen.getByText('语音识别中...')).not.toBeInTheDocument()
  await cdp().send('Input.insertText', { text: '咳嗽，' })
  await expect.poll(() => text.value).toBe('胸闷，咳嗽，夜间不能平卧')
})

test.each([
  ['a figure that is being corrected', '3mg每日', 0, '2', '2.5mg每日，三天后复查'],
  ['a figure that is marked at the end', '华法林3', 3, '', '华法林.5，三天后复查']
])('dictated words leave %s alone', async (_, storedText, start, typedStart, expectedText) => {
  const { text, field } = showField(storedText)
  answerNext('speech', [{ success: true, wordStr: '，三天后复查', eventType: 'record_end' }])
  await field.click()
  const area = field.element() as HTMLTextAreaElement
  area.setSelectionRange(start, start + 1)
  if (typedStart) await userEvent.keyboard(typedStart)
  const microphone = screen.getByRole('button', { name: '语音输入' }).element() as HTMLElement
  microphone.click()
  await expect.poll(() => text.value).toMatch(/复查$/)
  await userEvent.keyboard('.5')
  expect(text.value).toBe(expectedText)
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
  const rectOf = (part: Locator) => part.element().getBoundingClientRect()
  const button = screen.getByText('确认')
  await expect.poll(() => rectOf(button).bottom).toBeLessThan(400)
  await expect.poll(() => rectOf(screen.getByRole('textbox')).bottom).toBeLessThan(rectOf(button).top)
})
