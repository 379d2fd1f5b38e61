import { h } from 'vue'
import { expect, test } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { showPage } from '@/kit/testing'
import { toasts } from './dialogs'

const pasteText = (text: string) => cdp().send('Input.insertText', { text })
const composeText = async (text: string) => {
  const selection = { selectionStart: 20, selectionEnd: 20 }
  await cdp().send('Input.imeSetComposition', { text: 'qing mei su guo min ', ...selection })
  await pasteText(text)
}

test.each([
  ['typed', (text: string) => userEvent.keyboard(text)],
  ['pasted', pasteText],
  ['composed', composeText]
])('a field with a limit says that it is full: %s', async (_, enter) => {
  toasts.splice(0)
  showPage({ render: () => h('textarea', { maxlength: 12 }) })
  const field = screen.getByRole('textbox')
  const notice = screen.getByText('字数已满')
  await field.click()
  await enter('海鲜过敏，')
  await expect.element(field).toHaveValue('海鲜过敏，')
  await expect.element(notice).not.toBeInTheDocument()
  await enter('青霉素皮试阳性反应')
  await expect.element(field).toHaveValue('海鲜过敏，青霉素皮试阳性')
  await expect.element(notice).toBeVisible()
})
