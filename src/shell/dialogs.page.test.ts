import { expect, test, vi } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { startShell } from '.'
import { alert, confirm, dialogs, prompt, toast } from './dialogs'
import { notifyUser, shownNotice } from './notices'
import { registerPages } from './registry'

registerPages({ empty: { render: () => null } })
startShell(document.body.appendChild(document.createElement('div')), { page: 'empty' })

test('a double tap answers only one dialog, and an unread message is not shown twice', async () => {
  const answers: unknown[] = []
  void alert('第一条').then(() => answers.push('read'))
  void alert('第一条')
  void confirm({ text: '删除该记录？' }).then(button => answers.push(button))
  await screen.getByRole('button', { name: '确定' }).dblClick()
  await expect.element(screen.getByText('删除该记录？')).toBeVisible()
  expect(answers).toEqual(['read'])
  await screen.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => answers).toEqual(['read', 1])
})

test('a question that is answered twice closes no other dialog', () => {
  void confirm({ text: '正在保存' })
  void alert('保存成功')
  const [question, success] = dialogs
  question.answer(-1, '')
  question.answer(-1, '')
  expect(dialogs).toEqual([success])
  success.answer(0, '')
})

test('"取消" stands on the left, wherever a page has put it', async () => {
  const answer = confirm({ text: '撤销该申请？', buttons: ['确定', '取消'] })
  await expect.element(screen.getByText('撤销该申请？')).toBeVisible()
  const [yes, no] = ['确定', '取消'].map(name => screen.getByRole('button', { name }))
  expect(no.element().getBoundingClientRect().x).toBeLessThan(yes.element().getBoundingClientRect().x)
  await yes.click()
  expect(await answer).toBe(0)
})

test('a list that fails to load does not hide that the save before it succeeded', async () => {
  toast('危急值确认成功', 2000, 'middle')
  toast('连接错误')
  await expect.element(screen.getByText('连接错误')).toBeVisible()
  await expect.element(screen.getByText('危急值确认成功')).toBeVisible()
})

test('the Enter that confirms pinyin answers no dialog, also where composing has ended by then', async () => {
  const answer = prompt({ title: '群聊名称' })
  const field = screen.getByRole('textbox')
  await field.fill('晨会')
  const enter = { key: 'Enter', keyCode: 229, bubbles: true }
  field.element().dispatchEvent(new KeyboardEvent('keydown', enter))
  await field.fill('晨会交班')
  await userEvent.keyboard('{Enter}')
  expect(await answer).toMatchObject({ text: '晨会交班' })
})

test('the Enter that ends a text leaves the next question open, also while it is held down', async () => {
  const answers: unknown[] = []
  void prompt({ title: '退回原因' }).then(({ text }) => answers.push(text))
  void confirm({ text: '删除该记录？' }).then(button => answers.push(button))
  const heldEnter = { type: 'keyDown', key: 'Enter', windowsVirtualKeyCode: 13, text: '\r', autoRepeat: true }
  await screen.getByRole('textbox').fill('剂量有误')
  await cdp().send('Input.dispatchKeyEvent', heldEnter as never)
  expect(answers).toEqual([])
  await userEvent.keyboard('{Enter}')
  await expect.element(screen.getByRole('button', { name: '确定' })).toHaveFocus()
  await cdp().send('Input.dispatchKeyEvent', heldEnter as never)
  expect(answers).toEqual(['剂量有误'])
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => answers).toEqual(['剂量有误', 1])
})

test('a message that comes by itself leaves the focus in an outside page where the user is typing', async () => {
  const outside = document.body.appendChild(document.createElement('iframe'))
  outside.focus()
  void alert('网络中断')
  await expect.element(screen.getByText('网络中断')).toBeVisible()
  expect(document.activeElement).toBe(outside)
  await screen.getByRole('button', { name: '确定' }).click()
  outside.remove()
})

test('a notification that the system does not show waits in the app', async () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('granted')
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(undefined)
  await notifyUser({ title: '检验危急值', isUrgent: true })
  vi.restoreAllMocks()
  expect(shownNotice.value?.title).toBe('检验危急值')
})
