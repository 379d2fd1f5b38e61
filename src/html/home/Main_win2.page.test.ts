import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { openFurtherRecord, openRecord } from '@/kit/patientContext'
import { drag, untilPainted, tapTwice } from '@/kit/testing'
import { appService } from '@/script/api'
import type { PushKind } from '@/script/rows/home'
import { session } from '@/script/session'
import { openSignIn } from '@/script/signInWindows'
import { removeDataIfUserChanged } from '@/script/start/staffCaches'
import { closeToRoot } from '@/script/windows'
import { showActionSheet, dialogs, toast, toasts } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { clearNotices, notifyUser, shownNotice, type Notice } from '@/shell/notices'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { openWindow, windows } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import {
  answerMessage,
  button,
  fill,
  isOnTop,
  lastButton,
  pressBack,
  shows,
  tapByScript
} from '../../../test/screen'

const { hospital, signIn, signInByHand, start, open } = await startApp()
const noticeButton = (title: string) => screen.getByRole('button', { name: title })
const windowNames = () => windows.map(window => window.name)
/** Returns a notice once it has stopped moving and the one before it has gone. */
async function settledNotice(title: string) {
  await expect.element(noticeButton(title)).toBeVisible()
  await expect.poll(() => document.querySelector('.notice-enter-active, .notice-leave-active')).toBeNull()
  return noticeButton(title).element()
}
const tapNotice = async (title: string) => userEvent.click(await settledNotice(title))

const countClaims = async () => (await hospital.calls('SaveJiGuangToken')).length

/** Starts the app and waits until it can receive pushes. */
async function startForPushes() {
  const previousCount = await countClaims()
  start()
  await expect.poll(countClaims).toBeGreaterThan(previousCount)
}
async function startAs(phone: string) {
  await signIn(phone)
  await startForPushes()
}
const currentRecipientId = () => `${session('HospitalID')}_${session('ZhiGongID')}`
const push = (kind: PushKind) => expect.poll(() => hospital.sendPush(currentRecipientId(), kind)).toBe(1)

beforeEach(() => {
  // A home page that is still loading would mark modules for pushes of the previous test.
  open('empty')
  clearNotices()
  storage.keys().forEach(storage.remove)
  storage.set('LoginedAppVersion', system.appVersion)
})
afterEach(() => void vi.useRealTimers())

test('clinic events show at most one prompt a minute', async () => {
  await startAs(accounts.clinicDoctor)
  // Pushes arrive in order, so the mark of this one shows that all earlier ones have been handled.
  const pushAndWait = async (kind: PushKind, code: string) => {
    await push(kind)
    await expect.poll(() => storage.get('tipModules')).toContain(code)
  }
  await pushAndWait('典型病例', 'N04')
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(new Date(2026, 11, 1, 10, 0, 5))
  await push('新诊间图文咨询推送')
  vi.setSystemTime(new Date(2026, 11, 1, 10, 0, 59))
  await push('门诊聊天信息')
  await pushAndWait('医学资讯', 'N01')
  expect(dialogs.map(({ text }) => text)).toEqual(['您有新的图文咨询 ~'])
  await answerMessage('您有新的图文咨询 ~', '知道了')
  vi.setSystemTime(new Date(2026, 11, 1, 10, 1, 0))
  await push('门诊聊天信息')
  await pushAndWait('院内资讯', 'N02')
  expect(dialogs).toHaveLength(1)
  expect(storage.get('新的未读消息')).toBe(1)
})

test('a doctor whose right to the clinic failed to load at the start can still open its patients', async () => {
  await hospital.fail('GetYiShengZJQX', { cut: true })
  await startAs(accounts.clinicDoctor)
  await push('新诊间复诊配药推送')
  await button('查看').click()
  await isOnTop('ydzj_BingRenListPY_win')
})

test('a mark is kept for a module that is not on the home page, until its push is tapped', async () => {
  await signIn(accounts.wardDoctor)
  await appService.post('SaveMoKuaiDZ', { MoKuaiBM: 'N01' })
  await startForPushes()
  await push('新邮件推送')
  await expect.poll(() => storage.get('tipModules')).toBe('["N07"]')
  await tapByScript(noticeButton('新邮件'))
  await expect.poll(windowNames).toEqual(['root', 'EmailDetial_win'])
  await expect.poll(() => storage.get('tipModules')).toBe('[]')
})

/** Starts the app and returns a function that breaks the connection for pushes. */
async function startWithSocket() {
  const sendSpy = vi.spyOn(WebSocket.prototype, 'send')
  await startAs(accounts.wardDoctor)
  await expect.poll(() => sendSpy.mock.calls.join()).toContain('register')
  const callIndex = sendSpy.mock.calls.findIndex(([text]) => String(text).includes('register'))
  const socket = sendSpy.mock.contexts[callIndex] as WebSocket
  sendSpy.mockRestore()
  return () =>
    new Promise(resolve => {
      socket.addEventListener('close', resolve)
      socket.close()
    })
}

test('a phone claims its pushes again when it or the connection is back, until the sign-in runs out', async () => {
  const breakConnection = await startWithSocket()
  const previousCount = await countClaims()
  await hospital.fail('SaveJiGuangToken', { cut: true }, 2)
  sendEvent('resume')
  sendEvent('online')
  await expect.poll(countClaims).toBe(previousCount + 2)

  // Breaks only the connection for pushes: the phone stays online.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await breakConnection()
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  await expect.poll(countClaims).toBe(previousCount + 3)
  await push('意见反馈')

  await hospital.endTokens()
  sendEvent('resume')
  await isOnTop('Login_win')
})

test('a push connection that has died silently is opened again', async () => {
  await startWithSocket()
  await push('意见反馈')
  // Once this notice shows, the app has handled everything that the connection has brought.
  await expect.element(noticeButton('意见反馈')).toBeVisible()
  const previousCount = await countClaims()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const sendSpy = vi.spyOn(WebSocket.prototype, 'send').mockReturnValue()
  sendEvent('resume')
  await expect.poll(() => sendSpy.mock.calls.join()).toContain('register')
  sendSpy.mockRestore()
  vi.advanceTimersByTime(15_000)
  vi.useRealTimers()
  await expect.poll(countClaims).toBe(previousCount + 2)
  await push('意见反馈')
})

test('an alert says that no push can arrive, five minutes after a lost connection, until it is back', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const breakConnection = await startWithSocket()
  function RefusedSocket(this: WebSocket) {
    queueMicrotask(() => this.onclose!(new CloseEvent('close')))
  }
  vi.stubGlobal('WebSocket', Object.assign(RefusedSocket, { CONNECTING: 0 }))
  await breakConnection()
  await vi.advanceTimersByTimeAsync(290_000)
  expect(dialogs).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  vi.unstubAllGlobals()
  await shows('收不到推送消息，包括危急值。请检查网络')
  sendEvent('resume')
  await expect.poll(() => dialogs).toEqual([])
  await push('意见反馈')
})

test('a phone in use repeats a failed claim for pushes, and notices that its sign-in has ended', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  await startAs(accounts.wardDoctor)
  const previousCount = await countClaims()
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  toast('保存成功', 60_000)
  vi.advanceTimersByTime(60_000)
  await expect.poll(countClaims).toBe(previousCount + 1)
  await appService.post('GetTongXunLu')
  expect(toasts.map(({ text }) => text)).toEqual(['保存成功'])
  vi.advanceTimersByTime(60_000)
  await expect.poll(countClaims).toBe(previousCount + 2)

  // A claim that was accepted for one sign-in doesn't hold for the next.
  await hospital.endTokens()
  await appService.post('GetTongXunLu')
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  await signInByHand(accounts.wardDoctor)
  await expect.poll(countClaims).toBe(previousCount + 3)
  vi.advanceTimersByTime(60_000)
  await expect.poll(countClaims).toBe(previousCount + 4)
  // The answer to this request shows that the claim has been answered, too.
  await appService.post('GetTongXunLu')

  // In use, the phone claims every minute, because the hospital may push only to the device that claimed last.
  vi.advanceTimersByTime(60_000)
  await expect.poll(countClaims).toBe(previousCount + 5)
  await appService.post('GetTongXunLu')

  // After an hour without use, it claims every ten minutes.
  const timeSpy = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 3_600_000)
  vi.advanceTimersByTime(540_000)
  timeSpy.mockRestore()
  await hospital.fail('SaveJiGuangToken', { status: 500 }, 10)
  const hiddenSpy = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  for (const minute of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]) {
    if (minute > 5) hiddenSpy.mockRestore()
    expect(dialogs).toEqual([])
    vi.advanceTimersByTime(60_000)
    await expect.poll(countClaims).toBe(previousCount + 5 + minute)
    await appService.post('GetTongXunLu')
  }
  await answerMessage('收不到推送消息，包括危急值')

  await hospital.endTokens()
  vi.advanceTimersByTime(600_000)
  await isOnTop('Login_win')
})

test('a refused claim for pushes is repeated silently until it is accepted', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await signIn(accounts.wardDoctor)
  await hospital.fail('SaveJiGuangToken', { refuse: '数据库连接超时' }, 8)
  await startForPushes()
  await answerMessage('数据库连接超时')
  let claimCount = await countClaims()
  const isClaimedAgain = () => expect.poll(countClaims).toBe(++claimCount)
  for (const minute of [1, 2, 3, 4, 5, 6]) {
    expect(dialogs).toEqual([])
    vi.advanceTimersByTime(60_000)
    await isClaimedAgain()
    await appService.post('GetTongXunLu')
    if (minute !== 4) continue
    // The phone wakes after a night. The timer's next minute is then over at once.
    sendEvent('resume')
    await isClaimedAgain()
  }
  expect(dialogs.map(({ text }) => text)).toEqual([expect.stringContaining('收不到推送消息，包括危急值')])
  vi.advanceTimersByTime(60_000)
  await expect.poll(() => dialogs).toEqual([])
})

test('a critical value opens its report, for its patient', async () => {
  await startAs(accounts.wardDoctor)
  storage.set('Empi', 'somebody else')
  await push('危机值推送')
  await expect.poll(() => storage.get('危机值推送')).toBe(1)
  await tapNotice('检验危急值')
  await expect.poll(windowNames).toEqual(['root', 'JianYanInfo_win'])
  const { item, json, title } = windows[1].pageParam as any
  expect(JSON.parse(json)).toEqual([item])
  expect(title).toBe(`${item.DangQianCW}床 ${item.BingRenXM} ${item.JianYanZBMC}`)
  expect((['病人ID', 'Empi', '危机值推送'] as const).map(key => storage.get(key))).toEqual([
    item.BingRenID,
    '',
    0
  ])
})

const createCriticalNotice = (patientName: string): Notice => ({
  title: '检验危急值',
  text: '请立即处理',
  extra: { 新消息模块: '危急值推送', BingRenID: patientName, BingRenXM: patientName },
  isUrgent: true
})

test('a double tap opens one of two critical values; one that was sent twice shows once', async () => {
  await startAs(accounts.wardDoctor)
  for (const name of ['赵一', '钱二', '赵一']) notifyUser(createCriticalNotice(name))
  await tapTwice(await settledNotice('检验危急值'), 300)
  await isOnTop('JianYanInfo_win')
  await expect.poll(() => shownNotice.value?.extra.BingRenXM).toBe('钱二')
  expect([windowNames(), storage.get('urgentNotices')]).toEqual([
    ['root', 'JianYanInfo_win'],
    [createCriticalNotice('钱二')]
  ])
})

test("a patient's second critical value stays until it is tapped, even if another notice is removed", async () => {
  await startAs(accounts.wardDoctor)
  const [highNotice, lowNotice] = ['24.6', '2.1'].map(text => ({ ...createCriticalNotice('赵一'), text }))
  const retitledNotice = { ...highNotice, title: '血糖 1.9' }
  notifyUser({ title: '新邮件', text: '' })
  const mailNotice = await settledNotice('新邮件')
  const touchAt = (clientY: number) => ({
    touches: [new Touch({ identifier: 1, target: mailNotice, clientY })]
  })
  mailNotice.dispatchEvent(new TouchEvent('touchstart', touchAt(200)))
  notifyUser(highNotice)
  notifyUser(lowNotice)
  notifyUser(retitledNotice)
  mailNotice.dispatchEvent(new TouchEvent('touchmove', touchAt(100)))
  await expect.poll(() => shownNotice.value?.text).toBe('24.6')
  await tapNotice('检验危急值')
  await isOnTop('JianYanInfo_win')
  expect(storage.get('urgentNotices')).toEqual([lowNotice, retitledNotice])
  expect(shownNotice.value?.text).toBe('2.1')
})

test('a critical value that came while the app was hidden waits in the app too', async () => {
  await startAs(accounts.wardDoctor)
  const phoneNotifications: Notification[] = []
  const close = vi.fn()
  const showNotification = async (title: string, { data, body }: NotificationOptions) =>
    void phoneNotifications.push({ title, data, body, close } as any)
  const registration: any = { showNotification, getNotifications: async () => phoneNotifications }
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(registration)
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('granted')
  const hiddenSpy = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  notifyUser(createCriticalNotice('赵一'))
  await notifyUser({ title: '新邮件' })
  hiddenSpy.mockReturnValue(false)
  expect(phoneNotifications.map(({ title }) => title)).toEqual(['检验危急值', '新邮件'])
  await tapNotice('检验危急值')
  await isOnTop('JianYanInfo_win')
  await expect.poll(() => close.mock.calls.length).toBe(1)
  expect(shownNotice.value).toBeUndefined()
})

test('critical values whose reports failed to load show again with their text, to no other user', async () => {
  await startAs(accounts.wardDoctor)
  const texts = ['3床 张建国：脑疝', '7床 李秀英：硬膜外血肿']
  for (const text of texts)
    await notifyUser({
      title: '检查危急值',
      text,
      extra: { 新消息模块: '检查危急值推送', 检查ID: text },
      isUrgent: true
    })
  await hospital.fail('GetJianChaBGMX', { cut: true }, 2)
  for (const text of texts) {
    await screen.getByText(text).last().click()
    await expect.element(lastButton('加载失败，点击重试')).toBeVisible()
  }
  await pressBack()
  await pressBack()
  // Only the notification says whose report it is.
  await hospital.answer('GetJianChaBGMX', [{ JianChaJG: '出血' }], 2)
  for (const text of texts.toReversed()) {
    await screen.getByText(text).last().click()
    await shows(`患者：未注明（${text}）`)
  }
  await hospital.fail('GetJianChaBGMX', { cut: true })
  await push('检查危急值推送')
  await tapNotice('检查危急值')
  await expect.element(button('加载失败，点击重试')).toBeVisible()

  // At another hospital, people and patients may have the same numbers.
  const previousUserId = session('YongHuID')
  await signIn('13800000009')
  storage.set('YongHuID', previousUserId)
  removeDataIfUserChanged()
  closeToRoot()
  await expect.poll(() => storage.get('tappedPushes')).toEqual([])
  expect(shownNotice.value).toBeUndefined()
})

test('a critical value comes back until its report has been on the screen', async () => {
  const countResults = () => document.querySelectorAll('.lab-result').length
  const unseenNotice = screen.getByText('有新的检验危急值，请立即处理')
  const swipeUp = async (distance: number) => drag(await settledNotice('检验危急值'), 0, -distance)
  await startAs(accounts.wardDoctor)
  await push('危急值推送')
  await swipeUp(16)
  const firstNotice = shownNotice.value!
  await hospital.hold('GetJianYanBGMX', 1)
  await tapNotice('检验危急值')
  await shows('送检时间')
  await pressBack()
  await expect.element(unseenNotice).toBeVisible()
  expect(storage.get('urgentNotices')).toHaveLength(1)
  await hospital.release('GetJianYanBGMX', 0)

  // The department sends the critical value before it has released the report, and again afterwards.
  await hospital.answer('GetJianYanBGMX', [])
  await unseenNotice.click()
  await shows('不代表阴性')
  notifyUser(firstNotice)
  await tapNotice('检验危急值')
  await expect.poll(countResults).toBeGreaterThan(0)
  await pressBack()
  await shows('不代表阴性')
  await pressBack()
  await expect.poll(() => storage.get('tappedPushes')).toEqual([])
  expect(shownNotice.value).toBeUndefined()

  await push('危急值推送')
  await swipeUp(60)
  expect(shownNotice.value).toBeUndefined()
})

test('a critical value tapped after the sign-in has run out shows its report after the next sign-in', async () => {
  await startAs(accounts.wardDoctor)
  await push('危机值推送')
  await expect.element(noticeButton('检验危急值')).toBeVisible()
  // Only the request for the report is rejected. If another one were, the sign-in would open before the tap.
  await hospital.fail('GetJianYanBGMX', { status: 401, body: 'Valify Token Error' })
  await tapNotice('检验危急值')
  await isOnTop('Login_win')
  await hospital.endTokens()
  // The phone may end the app while the user looks for the code.
  start()
  await isOnTop('Login_win')
  await signInByHand(accounts.wardDoctor)
  await isOnTop('JianYanInfo_win')
  await expect.poll(() => document.querySelectorAll('.lab-result').length).toBeGreaterThan(0)

  await pressBack()
  start()
  await expect.element(screen.getByRole('tab', { name: '首页' })).toBeVisible()
  expect(storage.get('tappedPushes')).toEqual([])
})

test('after a restart, untapped critical values are shown again and tapped ones open', async () => {
  await signIn(accounts.withPassword)
  await startForPushes()
  await push('危机值推送')
  await push('检查危机值推送')
  await push('血糖危急值')
  await expect.poll(() => storage.get('urgentNotices')).toHaveLength(3)
  const storedNotices = storage.get('urgentNotices')!
  clearNotices()
  storage.set('urgentNotices', storedNotices)
  storage.set('tappedPushes', storedNotices.slice(0, 2))
  storage.set('ErJiDLBZ', 1)
  await startForPushes()
  await isOnTop('Login_win2')
  await fill('请输入登录密码', '123456')
  await button('登录').click()
  await expect.poll(windowNames).toEqual(['root', 'JianYanInfo_win', 'JianChaInfo_win'])
  expect(shownNotice.value?.title).toBe('血糖危急值')
})

test('notifications show one after the other, a critical value first and until it is tapped', async () => {
  await startAs(accounts.wardDoctor)
  await push('意见反馈')
  await push('血糖危急值')
  await push('医学资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N01')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  sendEvent('resume')
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await tapNotice('血糖危急值')
  await tapByScript(noticeButton('意见反馈'))
  await expect.element(screen.getByText('您订阅的医学资讯已更新')).toBeVisible()
  expect(windowNames()).toEqual(['root', 'InPatientDetail_win', 'FeedbackContainer'])
})

test('a reply appears in its open conversation, where the text being written stays', async () => {
  await startAs(accounts.wardDoctor)
  openWindow({ page: 'html/More/FeedbackContainer' })
  const feedbackField = screen.getByLabelText('意见')
  await feedbackField.fill('写到一半')
  await hospital.answer('GetYongHuJY', [{ HuiFuNR: '已修复', HuiFuSJ: '2026-12-01 10:00:00' }])
  await push('意见反馈回复信息')
  await tapByScript(noticeButton('意见反馈'))
  await expect.element(screen.getByText('已修复')).toBeVisible()
  await expect.element(feedbackField).toHaveValue('写到一半')
})

test('requests for a signature show one prompt, for the newest, and the text field keeps the focus', async () => {
  await startAs(accounts.wardDoctor)
  openWindow({ page: 'html/More/FeedbackContainer' })
  const feedbackField = screen.getByLabelText('意见')
  await feedbackField.fill('每次5')
  for (const ID of [1, 2, 3])
    await hospital.push(currentRecipientId(), {
      title: '移动签名',
      text: '',
      extra: { 新消息模块: '移动签名', ID }
    })
  await push('医学资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N01')
  // The space bar would press a button if the prompt had the focus.
  await userEvent.keyboard('mg ')
  await button('知道了').click()
  await expect.poll(() => dialogs).toEqual([])
  await userEvent.keyboard('tid')
  await expect.element(feedbackField).toHaveValue('每次5mg tid')

  for (const ID of [4, 5])
    await hospital.push(currentRecipientId(), {
      title: '移动签名',
      text: '',
      extra: { 新消息模块: '移动签名', ID }
    })
  await push('院内资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N02')
  await button('查看').click()
  await isOnTop('YiDongQMDetail_win')
  expect([windows.at(-1)!.pageParam, dialogs.length]).toEqual([{ ID: 5 }, 0])
})

const glucoseExtra = {
  新消息模块: '血糖危急值',
  BingRenID: '2601001',
  BingRenXM: '周建国',
  DangQianCW: '01'
}

test('a critical value that is notified again leads back to its own patient, with the newest results', async () => {
  await startAs(accounts.wardDoctor)
  const getRequestedPatientIds = async () =>
    (await hospital.calls('GetJianYanBG')).map(({ BingRenID }) => BingRenID)
  const previousIds = await getRequestedPatientIds()
  const expectRequestsFor = (...patientIds: string[]) =>
    expect.poll(getRequestedPatientIds).toEqual([...previousIds, ...patientIds])
  const notifyUserOfGlucose = () => notifyUser({ title: '血糖危急值', extra: glucoseExtra, isUrgent: true })
  notifyUserOfGlucose()
  await tapNotice('血糖危急值')
  await isOnTop('InPatientDetail_win')
  const recordWindow = windows[1]
  await expect.poll(() => recordWindow.seenVersion).toBe(0)
  await expectRequestsFor('2601001')
  const patientName = storage.get('病人姓名')
  openFurtherRecord({ BingRenID: '2601009', BingRenXM: '乙某某' })
  await expect.poll(() => storage.get('病人姓名')).toBe('乙某某')
  await expectRequestsFor('2601001', '2601009')

  notifyUserOfGlucose()
  await tapNotice('血糖危急值')
  await expect.poll(() => windows.at(-1)).toBe(recordWindow)
  expect(storage.get('病人姓名')).toBe(patientName)
  await expectRequestsFor('2601001', '2601009', '2601001')
})

test('the text of a notification stays in the record that it has opened, until the user dismisses it', async () => {
  await startAs(accounts.wardDoctor)
  const noticeText = (value: string) => screen.getByText(`血糖危急值：${value}`)
  for (const text of ['2.1mmol/L', '24.6mmol/L']) {
    notifyUser({ title: '血糖危急值', text, extra: glucoseExtra, isUrgent: true })
    await tapNotice('血糖危急值')
    await expect.element(noticeText(text)).toBeVisible()
    await expect.poll(() => windows[1].seenVersion).toBe(windows[1].version)
  }
  await expect.element(noticeText('2.1mmol/L')).toBeVisible()

  await push('危急值推送')
  await tapNotice('检验危急值')
  await isOnTop('JianYanInfo_win')
  await expect.element(noticeText('2.1mmol/L')).not.toBeVisible()
  expect(windows.map(window => window.noticeTexts.length)).toEqual([0, 2, 0])
  await pressBack()
  // The button ignores taps until it has been in sight for a moment.
  await untilPainted(350)
  await tapTwice(button('知道了').last().element(), 300)
  await expect.element(noticeText('2.1mmol/L')).not.toBeInTheDocument()
  await expect.element(noticeText('24.6mmol/L')).toBeVisible()

  openRecord({ BingRenID: '2601002', BingRenXM: '李秀英' })
  await expect.element(noticeText('24.6mmol/L')).not.toBeInTheDocument()
  expect(windowNames()).toEqual(['root', 'InPatientDetail_win'])
})

test('a corrected report replaces the earlier one in its window, with its new result and patient', async () => {
  await startAs(accounts.wardDoctor)
  const labExtra = { ...createCriticalNotice('赵一').extra, 新消息模块: '危机值推送' }
  const examExtra = { 新消息模块: '检查危急值推送', 检查ID: '1' }
  for (const [text, result] of [
    ['3床 张建国', '未见出血'],
    ['更正：7床 李秀英', '脑出血']
  ]) {
    await hospital.answer('GetJianYanBGMX', [{ ZhongWenMC: result, JianYanJG: 1 }])
    await hospital.answer('GetJianChaBGMX', [{ JianChaJG: result }])
    for (const extra of [labExtra, examExtra]) {
      storage.set('危机值推送', 1)
      notifyUser({ title: '检验危急值', text, extra, isUrgent: true })
      await tapNotice('检验危急值')
      await expect.element(noticeButton('检验危急值')).not.toBeInTheDocument()
      await shows(result!)
      expect(storage.get('危机值推送')).toBe(extra === labExtra ? 0 : 1)
    }
    await shows(`患者：未注明（${text}）`)
  }
  expect(windowNames()).toEqual(['root', 'JianYanInfo_win', 'JianChaInfo_win'])
})

test('no message covers a critical exam whose patient can not be looked up', async () => {
  await startAs(accounts.wardDoctor)
  const countLookups = async () => (await hospital.calls('GetJianChaWJZLSList')).length
  const previousCount = await countLookups()
  await hospital.fail('GetJianChaWJZLSList', { refuse: '系统维护中' }, 2)
  await push('检查危急值推送')
  await tapNotice('检查危急值')
  await shows('患者：未注明')
  await expect.poll(countLookups).toBe(previousCount + 2)
  await untilPainted(300)
  expect(dialogs).toEqual([])
})

test('critical values tapped during a sign-in open after it, on top, each for its own patient', async () => {
  await startAs(accounts.wardDoctor)
  for (const kind of ['危急值推送', '检查危急值推送', '血糖危急值'] as const) await push(kind)
  await expect.poll(() => storage.get('urgentNotices')).toHaveLength(3)
  const notices = storage.get('urgentNotices')!
  const tapPhoneNotification = ({ title, text, extra }: Notice) =>
    navigator.serviceWorker.onmessage!(new MessageEvent('message', { data: { tapped: extra, title, text } }))
  openRecord({ BingRenID: '2601003', BingRenXM: '吴志强', ChuangHao: '03' })
  const endSignIn = async () => {
    await hospital.endTokens()
    sendEvent('resume')
    await isOnTop('Login_win')
  }
  const examRow = { JianChaID: notices[1].extra.检查ID, BingRenXM: '曹文斌' }
  await hospital.answer('GetJianChaWJZLSList', [examRow])
  await endSignIn()
  notices.forEach(tapPhoneNotification)
  await signInByHand(accounts.wardDoctor)
  const openedWindowNames = [
    'root',
    'InPatientDetail_win',
    'JianYanInfo_win',
    'JianChaInfo_win',
    'InPatientDetail_win+'
  ]
  await expect.poll(windowNames).toEqual(openedWindowNames)
  await expect.poll(() => windows.at(-1)!.seenVersion).toBe(0)

  // One of the critical values is sent again.
  await endSignIn()
  tapPhoneNotification(notices[2])
  await expect.poll(() => storage.get('tappedPushes')!.at(-1)!.extra).toEqual(notices[2].extra)
  expect(windowNames()).toEqual([...openedWindowNames, 'Login_win'])
  await signInByHand(accounts.wardDoctor)
  const currentPatientName = () => storage.get('病人姓名')
  const glucosePatientName = notices[2].extra.BingRenXM
  await expect.poll(windowNames).toEqual([...openedWindowNames, 'InPatientDetail_win++'])
  for (const name of [
    glucosePatientName,
    glucosePatientName,
    '曹文斌',
    notices[0].extra.BingRenXM,
    '吴志强'
  ]) {
    await expect.poll(currentPatientName).toBe(name)
    await pressBack()
  }
})

test('a question about one patient closes when a push opens another', async () => {
  await startAs(accounts.wardDoctor)
  openRecord({ BingRenID: 'A', BingRenXM: '甲' })
  const sheetAnswerPromise = showActionSheet({ buttons: ['加入血糖管理病区'] })
  await push('血糖危急值')
  await tapNotice('血糖危急值')
  expect(await sheetAnswerPromise).toBe(-1)
})

test.each([
  ['is kept for the same user after a rejected token', accounts.wardDoctor, openSignIn, '血糖危急值'],
  ['is not shown to another user', accounts.clinicDoctor, openSignIn, undefined],
  ['ends with the sign-out', accounts.wardDoctor, () => sendEvent('logout'), undefined]
])('a notification %s', async (_, nextPhone, endSession, expectedTitle) => {
  await startAs(accounts.wardDoctor)
  await push('血糖危急值')
  await expect.element(noticeButton('血糖危急值')).toBeVisible()
  storage.set('病人姓名', '周建国')
  endSession()
  await expect.poll(windowNames).toEqual(['root', 'Login_win'])
  expect(shownNotice.value).toBeUndefined()

  const previousCount = await countClaims()
  await signIn(nextPhone)
  sendEvent('Relogin')
  closeToRoot()
  await expect.poll(countClaims).toBe(previousCount + 1)
  expect(shownNotice.value?.title).toBe(expectedTitle)
  expect(storage.get('病人姓名')).toBe(nextPhone === accounts.wardDoctor ? '周建国' : undefined)
})

test('nothing shows or opens above the second password', async () => {
  await signIn(accounts.withPassword)
  storage.set('ErJiDLBZ', 1)
  await startForPushes()
  await expect.poll(windowNames).toEqual(['root', 'Login_win2'])
  await push('血糖危急值')
  await push('咨询问诊申请')
  await button('查看').click()
  expect([windowNames(), shownNotice.value]).toEqual([['root', 'Login_win2'], undefined])
  await screen.getByPlaceholder('请输入登录密码').fill('123456')
  await button('登录').click()
  await tapNotice('血糖危急值')
  await expect.poll(windowNames).toEqual(['root', 'ZiXunWZ_win', 'InPatientDetail_win'])
})
