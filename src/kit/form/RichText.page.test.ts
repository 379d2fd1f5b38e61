import { h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { toSafeHtml } from '../media/safeHtml'
import { showPage } from '../testing'
import RichText from './RichText.vue'

vi.mock('../media/safeHtml', () => ({ toSafeHtml: vi.fn(async markup => markup) }))

const box = screen.getByRole('textbox', { name: '会诊意见' })
function showBox(savedMarkup: string) {
  const markup = ref(savedMarkup)
  showPage({
    render: () =>
      h(RichText, {
        label: '会诊意见',
        modelValue: markup.value,
        'onUpdate:modelValue': (newMarkup: string) => (markup.value = newMarkup)
      })
  })
  return markup
}

test('typing before a stored text has loaded does not replace it, also after a failed load', async () => {
  let finishLoading = (_: string) => {}
  vi.mocked(toSafeHtml)
    .mockRejectedValueOnce(new Error('offline'))
    .mockReturnValueOnce(new Promise(resolve => (finishLoading = resolve)))
  const markup = showBox('左侧')
  await expect.element(screen.getByText('加载失败，点击输入框重试')).toBeVisible()
  await box.click()
  await userEvent.keyboard('x')
  finishLoading('左侧')
  await expect.element(box).toHaveTextContent('左侧')
  expect(markup.value).toBe('左侧')
  await box.fill('左侧胸痛')
  expect(markup.value).toBe('左侧胸痛')
})

test('an empty box can be written in at once', async () => {
  const markup = showBox('')
  await box.fill('同意')
  expect(markup.value).toBe('同意')
})

test('what is dictated while somebody types leaves the cursor and a half-typed word alone', async () => {
  const markup = showBox('')
  await box.click()
  await cdp().send('Input.imeSetComposition', { text: 'ke sou', selectionStart: 6, selectionEnd: 6 })
  markup.value += '不能平卧'
  await expect.element(box).toHaveTextContent('ke sou不能平卧')
  await cdp().send('Input.insertText', { text: '咳嗽，' })
  await expect.poll(() => markup.value).toBe('咳嗽，不能平卧')
})

test('what is typed after a dictated phrase stands behind it', async () => {
  const markup = showBox('')
  await box.click()
  markup.value += '青霉素过敏'
  await expect.element(box).toHaveTextContent('青霉素过敏')
  await userEvent.keyboard('史待查')
  await expect.poll(() => markup.value).toBe('青霉素过敏史待查')
})
