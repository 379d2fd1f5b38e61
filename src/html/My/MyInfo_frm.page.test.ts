import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { measureCacheSize } from '@/shell/download'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { accounts, startApp } from '../../../test/app'
import { answerMessage } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()

async function openProfile(phone: string) {
  await signIn(phone)
  const { ask } = await hospital.signIn(phone)
  const [yongHuGRXX] = await ask('API_GongYongYW.svc/GetYongHuGRXX')
  open('html/My/MyInfo_win', { yongHuGRXX })
  await expect.element(screen.getByText(yongHuGRXX.ShouJiHao)).toBeVisible()
}
const labels = () => [...document.querySelectorAll('.field-label')].map(label => label.textContent)

test('only doctors have a rating, an introduction and specialities', async () => {
  await openProfile(accounts.leader)
  const commonLabels = ['头像', '二维码名片', '姓名', '性别', '手机号', '经验值', '工号', '职务', '职称']
  expect(labels()).toEqual(commonLabels)
  await openProfile(accounts.wardDoctor)
  expect(labels()).toEqual([...commonLabels, '就诊评价', '医生简介', '医生擅长'])
})

test('a doctor whom nobody has rated shows no score', async () => {
  open('html/My/MyInfo_win', { yongHuGRXX: { XingMing: '林知远', ZhiGongLB: '医生' } })
  await expect.element(screen.getByText('就诊评价')).toBeVisible()
  expect(screen.getByText(/分$/).query()).toBeNull()
})

test('a refused picture leaves the old one; an accepted one is shown to all pages', async () => {
  await openProfile(accounts.wardDoctor)
  await files.write('image/me.png', await (await fetch('/icon-192.png')).blob())
  const picurl = files.toLocalPath('image/me.png')

  await hospital.fail('UploadYongHuTX', { refuse: '图片不清晰' })
  sendEvent('postHead', { picurl })
  await expect.element(screen.getByRole('alertdialog').getByText('图片不清晰')).toBeVisible()
  await screen.getByRole('button', { name: '确定' }).click()
  expect(storage.get('YongHuTX')).toBe('')
  await expect.element(screen.getByText('知远', { exact: true })).toBeVisible()

  sendEvent('postHead', { picurl })
  await expect.poll(() => storage.get('YongHuTX')).toMatch(/^http.*me\.png$/)
  const shownWidth = () => document.querySelector<HTMLImageElement>('.own-picture img')?.naturalWidth
  await expect.poll(shownWidth).toBe(192)

  // The next picture gets the same address, from which it can't be fetched.
  await files.write('image/me.png', await (await fetch('/icon-512.png')).blob())
  const { fetch: originalFetch } = window
  const fetchSpy = vi.spyOn(window, 'fetch')
  onTestFinished(() => fetchSpy.mockRestore())
  fetchSpy.mockImplementation((...request) =>
    String(request[0]).endsWith('me.png') ? Promise.reject(new TypeError()) : originalFetch(...request)
  )
  sendEvent('postHead', { picurl })
  await expect.poll(shownWidth).toBe(512)

  for (const answer of [null, { TouXiangURL: null }, { TouXiangURL: '{"TouXiangURL":""}' }]) {
    await hospital.answer('UploadYongHuTX', answer)
    sendEvent('postHead', { picurl })
    await answerMessage('服务器的回复无法读取')
  }
  expect(storage.get('YongHuTX')).toMatch(/me\.png$/)
  expect(await measureCacheSize()).toBeGreaterThan(0)
})
