import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { settings } from '@/script/settings'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { accounts, startApp } from '../../../test/app'

const { signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

test.each([
  ['0020', '云溪市信息中心', '2.4'],
  ['2016', '云溪市信息中心', '2.4'],
  ['0103', settings.makerName, system.appVersion]
])('the app of hospital %s is run by %s', async (hospitalId, owner, version) => {
  storage.set('HospitalID', hospitalId)
  storage.set('YiYuanDZCS', JSON.stringify({ 系统名: '云溪市信息中心', 版本号: '2.4' }))
  storage.set('YunXiuFSJ', hospitalId === '2016' ? '2026-05-06 08:00' : '')
  open('html/More/About_win')
  await expect.element(screen.getByText(owner)).toBeVisible()
  const repairText = hospitalId === '2016' ? ' 最新修复时间：2026-05-06 08:00' : ''
  await expect.element(screen.getByText(`版本号：${version}${repairText}`, { exact: true })).toBeVisible()
})

test('the recommendation page knows the user; without an address nothing opens', async () => {
  open('html/More/RecommendContainer')
  const frame = screen.getByTitle('Recommend')
  await expect.element(frame).toBeVisible()
  const { searchParams } = new URL((frame.element() as HTMLIFrameElement).src)
  expect(Object.fromEntries(searchParams)).toEqual({
    ZhiGongID: storage.get('ZhiGongID'),
    HospitalID: '0020',
    Token: storage.get('Token')
  })

  storage.set('HaoYouTJ', '')
  open('html/More/RecommendContainer')
  await expect.element(screen.getByText('暂无推荐页面')).toBeVisible()
  await expect.element(frame).not.toBeInTheDocument()
})

test('a rule is downloaded to the attachments and read there', async () => {
  open('html/More/RulesContainer')
  await screen.getByRole('button', { name: '三级查房制度.txt' }).click()
  await screen.getByRole('button', { name: '三级查房制度20240301.txt 0.67k' }).click()
  await expect.element(screen.getByText('规范各级医师查房行为')).toBeVisible()
})
