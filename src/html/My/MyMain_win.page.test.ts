import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import { removeDataIfUserChanged } from '@/script/start/staffCaches'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button, flashes } from '../../../test/screen'

const { hospital, signIn, open, lastAsked, resumeAt } = await startApp()
await signIn(accounts.wardDoctor)

const switchNamed = (name: string) => screen.getByRole('switch', { name })
/** Opens the tab 我的 without a stored profile, so that a profile shows only after it has loaded. */
function openProfileTab() {
  storage.remove('YongHuGRXX')
  open('html/My/MyMain_win', { footer_h: 51 })
}

test('a switch shows what the hospital has saved', async () => {
  openProfileTab()
  await expect.element(switchNamed('加号申请')).toBeEnabled()
  await expect.element(switchNamed('加号申请')).not.toBeChecked()
  await switchNamed('加号申请').click()
  await expect.element(switchNamed('加号申请')).toBeChecked()
  await expect.poll(() => hospital.calls('UpdateYiShengXX')).toHaveLength(1)

  await hospital.fail('UpdateYiShengXX', { refuse: '您没有开通图文咨询的权限' })
  await switchNamed('图文咨询').click()
  await answerMessage('您没有开通图文咨询的权限')
  await expect.element(switchNamed('图文咨询')).toBeChecked()

  openProfileTab()
  await expect.element(switchNamed('加号申请')).toBeChecked()
  await expect.element(switchNamed('图文咨询')).toBeChecked()
})

test('only a user who knows the second password can turn it on', async () => {
  openProfileTab()
  const passwordSwitch = switchNamed('二级登录密码')
  const turnOn = async (password: string, buttonName?: string) => {
    await passwordSwitch.click()
    await screen.getByPlaceholder('请输入登录密码').fill(password)
    await answerMessage('二级登录密码', buttonName)
  }
  const isOff = async () => {
    await expect.element(passwordSwitch).toBeEnabled()
    await expect.element(passwordSwitch).not.toBeChecked()
  }
  await isOff()
  await turnOn('123456', '取消')
  await turnOn('')
  await answerMessage('请输入登录密码')
  await isOff()
  expect(await hospital.calls('YongHuEJDL')).toEqual([])
  await turnOn('wrong')
  await answerMessage('登录密码错误，请重新输入')
  await isOff()
  await hospital.fail('YongHuEJDL', { cut: true })
  await turnOn('123456')
  await answerMessage('登录密码未能验证，请重试')
  await isOff()
  expect([await hospital.calls('UpdateYongHuXX'), storage.get('ErJiDLBZ')]).toEqual([[], '0'])

  await turnOn('123456')
  await expect.poll(() => storage.get('ErJiDLBZ')).toBe('1')
  await passwordSwitch.click()
  await expect.poll(() => storage.get('ErJiDLBZ')).toBe('0')
})

test('without a connection a sign-out changes nothing', async () => {
  openProfileTab()
  await expect.element(screen.getByText(/^[\d.]+万?元$/).first()).toBeVisible()
  const storedValues = () => Object.fromEntries(storage.keys().map(key => [key, storage.get(key)]))
  const previousValues = storedValues()
  await hospital.fail('YongHuTC', { cut: true })
  await button('退出登录').click()
  await button('确定').click()
  await expect.element(screen.getByText('连接错误')).toBeVisible()
  expect(storedValues()).toEqual(previousValues)
})

test('clearing the cache keeps the sign-in and has departments and directory fetched again', async () => {
  await files.write('EmailAttachment/报告.txt', 'downloaded')
  await files.write('cache/picture', new Blob([new Uint8Array(3 * 1048576)]))
  for (const key of ['YongHuKSCached', 'ContactsCached'] as const) storage.set(key, 1)
  openProfileTab()
  await button('清除缓存 3.00M').click()
  await expect.element(screen.getByText('缓存清理成功。')).toBeVisible()
  await expect.element(button('清除缓存 0.00M')).toBeVisible()
  expect(files.exists('EmailAttachment')).toBe(false)
  expect([storage.get('YongHuKSCached'), storage.get('ContactsCached')]).toEqual([undefined, ''])
  expect(storage.get('Token')).not.toBe('')
})

test('without a profile the user can sign out, but change nothing until it has loaded', async () => {
  storage.set('YongHuGRXX', '')
  await hospital.fail('GetYongHuGRXX', { cut: true })
  openProfileTab()
  await expect.element(screen.getByText('连接错误')).toBeVisible()
  await expect.element(switchNamed('在线问诊')).toBeDisabled()
  await expect.element(button('退出登录')).toBeInTheDocument()
  await button('意见反馈').click()
  await expect.poll(() => topWindow().isFullyOpen).toBe(true)
  await button('返回').last().click()
  await expect.element(switchNamed('在线问诊')).toBeEnabled()
})

test('cleared texts clear the lines of the card; the pencil opens the editor only', async () => {
  openProfileTab()
  await expect.element(screen.getByText(/^简介：心血管内科/)).toBeVisible()
  // Another device changes the specialities in the clinic's settings.
  await appService.post('UpdateYiShengXX', { YiShengSC: '起搏器植入' })
  await button('编辑简介').click()
  await expect.element(screen.getByLabelText('医生擅长:')).toHaveValue('起搏器植入')
  expect(topWindow().name).toBe('EditDoctorInfo_win')
  await screen.getByLabelText('医生简介:').fill('')
  await screen.getByLabelText('医生擅长:').fill('高血压')
  await button('保 存').click()
  await expect.element(screen.getByText(/^简介：$/)).toBeVisible()
  await expect.element(screen.getByText('擅长：高血压')).toBeVisible()
})

test('if the record cannot be read before a save, an alert says that nothing was saved', async () => {
  openProfileTab()
  await button('编辑简介').click()
  await screen.getByLabelText('医生擅长:').fill('心力衰竭')
  await hospital.fail('GetYongHuGRXX', { broken: true })
  await button('保 存').click()
  await answerMessage('服务器的回复无法读取，没有保存')
})

test('a tap on a profile that failed to load requests it again', async () => {
  storage.set('YongHuGRXX', '')
  await hospital.fail('GetYongHuGRXX', { cut: true })
  openProfileTab()
  await expect.element(button('加载失败，点击重试')).toBeVisible()
  await button('设置').click()
  await expect.element(screen.getByText('林知远')).toBeVisible()
})

test("an app that comes back to the front in a new month shows that month's workload", async () => {
  const countRequests = async () => (await hospital.calls('GetYongHuGZL')).length
  const previousCount = await countRequests()
  // Early in a month, some figures of the local hospital are unknown.
  const workload = { MenZhenRS: 90, ZhuYuanRS: 4, ShouShuLS: 1, MenZhenSR: 18_000, ZhuYuanSR: 40_000 }
  await hospital.answer('GetYongHuGZL', [workload], 1)
  openProfileTab()
  await expect.poll(countRequests).toBeGreaterThan(previousCount)
  const countUnknownFigures = () => document.querySelectorAll('.my-workload .unknown').length
  await expect.poll(countUnknownFigures).toBe(0)
  const now = Date.now()
  await hospital.answer('GetYongHuGZL', [], 1)
  await resumeAt('2037-01-01T08:00')
  const monthParams = { KaiShiSJ: '20370101', JieShuSJ: '20370102' }
  await expect.poll(() => lastAsked('GetYongHuGZL')).toMatchObject(monthParams)
  await expect.poll(countUnknownFigures).toBe(7)
  await resumeAt(now)
  vi.useRealTimers()
})

// The last test, because the profile is held back from here on.
test('nothing of the former user stays after another one has signed in', async () => {
  removeDataIfUserChanged()
  const countRequests = async () => (await hospital.calls('GetYongHuGZL')).length
  const previousCount = await countRequests()
  await hospital.hold('GetYongHuGZL')
  openProfileTab()
  await expect.element(screen.getByText('林知远')).toBeVisible()
  await expect.poll(countRequests).toBeGreaterThan(previousCount)
  await signIn(accounts.leader)
  removeDataIfUserChanged()
  await hospital.release('GetYongHuGZL', 0)
  await hospital.hold('GetYongHuGRXX')
  sendEvent('Relogin')
  await expect.element(screen.getByText('林知远')).not.toBeInTheDocument()
  await expect.element(switchNamed('加号申请')).toBeDisabled()
  // Saving an editor without the texts would clear them at the hospital.
  await button(/方静宜/).click()
  await flashes('尚未获取到个人信息，请稍后再试')
  expect(topWindow().name).not.toBe('MyInfo_win')
  await hospital.release('GetYongHuGRXX', 0)
  await expect.element(screen.getByText('方静宜')).toBeVisible()
  await expect.element(switchNamed('加号申请')).not.toBeChecked()
  expect(screen.getByText('本月工作量').query()).toBeNull()
})
