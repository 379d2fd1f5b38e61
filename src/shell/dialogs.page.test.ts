import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { startShell } from '.'
import { alert, confirm } from './dialogs'
import { registerPages } from './registry'

test('a double tap answers one dialog, not the next one too; what is unread is not said twice', async () => {
  registerPages({ empty: { render: () => null } })
  startShell(document.body.appendChild(document.createElement('div')), { page: 'empty' })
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
