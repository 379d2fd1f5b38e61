import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import { closeWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { flashes } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()

const feedbackField = screen.getByLabelText('意见', { exact: true })
const submitButton = screen.getByRole('button', { name: '提交' })
const messageLines = () => [...document.querySelectorAll('.message-line')]

test('text that could not be sent stays in the box; sent text joins the conversation', async () => {
  await signIn(accounts.wardDoctor)
  storage.set('YongHuTX', '/icon-192.png')
  await hospital.fail('GetYongHuJY', { cut: true })
  open('html/More/FeedbackContainer')
  await screen.getByText('加载失败，点击重试').click()
  await expect.poll(messageLines).toHaveLength(4)
  await submitButton.click()
  await expect.element(screen.getByText('请先填写意见。')).toBeVisible()

  await feedbackField.fill('<b>夜班</b>提醒')
  await hospital.fail('SaveYongHuJY', { refuse: '系统维护中' })
  await submitButton.click()
  await screen.getByRole('button', { name: '确定' }).click()
  await expect.element(feedbackField).toHaveValue('<b>夜班</b>提醒')
  expect(messageLines()).toHaveLength(4)

  await submitButton.click()
  await expect.element(feedbackField).toHaveValue('')
  await expect.element(screen.getByText('<b>夜班</b>提醒')).toBeInViewport()
  await feedbackField.fill(' ')
  await submitButton.click()
  await expect.poll(messageLines).toHaveLength(6)
  const [firstLine, secondLine] = messageLines().slice(4)
  expect([firstLine, secondLine].map(line => !!line!.querySelector('time'))).toEqual([true, false])
  expect([firstLine, secondLine].every(line => line!.querySelector('img'))).toBe(true)
})

test('text written while an earlier message is being sent stays in the box', async () => {
  open('html/More/FeedbackContainer')
  await feedbackField.fill('夜班提醒')
  await hospital.hold('SaveYongHuJY', 1)
  await submitButton.click()
  await expect.poll(() => topWindow().pendingSaveCount).toBe(1)
  closeWindow('FeedbackContainer')
  open('html/More/FeedbackContainer')
  await feedbackField.fill('字再大些')
  await hospital.release('SaveYongHuJY', 0)
  await flashes('已提交')
  await expect.element(feedbackField).toHaveValue('字再大些')
})
