import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { openFurtherRecord, openRecord } from '@/kit/patientContext'
import { drag, painted, tapTwice } from '@/kit/testing'
import { appService } from '@/script/api'
import type { PushKind } from '@/script/rows/home'
import { session } from '@/script/session'
import { openSignIn } from '@/script/signInWindows'
import { dropCachesOfOthers } from '@/script/start/staffCaches'
import { closeToRoot } from '@/script/windows'
import { actionSheet, dialogs, toast, toasts } from '@/shell/dialogs'
import { send } from '@/shell/events'
import { clearNotices, notify, shownNotice, type Notice } from '@/shell/notices'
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
  tapAndWatch
} from '../../../test/screen'

const { hospital, signIn, signInByHand, start, open } = await startApp()
const notice = (title: string) => screen.getByRole('button', { name: title })
const names = () => windows.map(window => window.name)
/** Once it has come in: fingers don't wait by themselves. */
async function standing(title: string) {
  await expect.element(notice(title)).toBeVisible()
  await expect.poll(() => document.querySelector('.notice-enter-active')).toBeNull()
  return notice(title).element()
}

const claims = async () => (await hospital.calls('SaveJiGuangToken')).length

/** Starts, and waits until pushes reach this start of the app. */
async function startForPushes() {
  const before = await claims()
  start()
  await expect.poll(claims).toBeGreaterThan(before)
}
async function startAs(phone: string) {
  await signIn(phone)
  await startForPushes()
}
const user = () => `${session('HospitalID')}_${session('ZhiGongID')}`
const push = (kind: PushKind) => expect.poll(() => hospital.sendPush(user(), kind)).toBe(1)

beforeEach(() => {
  // A home page that is still loading would mark the pushes of the test before.
  open('empty')
  clearNotices()
  storage.keys().forEach(storage.remove)
  storage.set('LoginedAppVersion', system.appVersion)
})
afterEach(() => void vi.useRealTimers())

test('a clinic event asks for attention once a minute', async () => {
  await startAs(accounts.clinicDoctor)
  // Pushes arrive in order, so this mark tells that those before it are through.
  const through = async (kind: PushKind, code: string) => {
    await push(kind)
    await expect.poll(() => storage.get('tipModules')).toContain(code)
  }
  await through('典型病例', 'N04')
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(new Date(2026, 11, 1, 10, 0, 5))
  await push('新诊间图文咨询推送')
  vi.setSystemTime(new Date(2026, 11, 1, 10, 0, 59))
  await push('门诊聊天信息')
  await through('医学资讯', 'N01')
  expect(dialogs.map(({ text }) => text)).toEqual(['您有新的图文咨询 ~'])
  await answerMessage('您有新的图文咨询 ~', '知道了')
  vi.setSystemTime(new Date(2026, 11, 1, 10, 1, 0))
  await push('门诊聊天信息')
  await through('院内资讯', 'N02')
  expect(dialogs).toHaveLength(1)
  expect(storage.get('新的未读消息')).toBe(1)
})

test('a doctor whose clinic right could not be had at the start still gets to the patients', async () => {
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
  await tapAndWatch(notice('新邮件'))
  await expect.poll(names).toEqual(['root', 'EmailDetial_win'])
  await expect.poll(() => storage.get('tipModules')).toBe('[]')
})

/** Answers what breaks the line that pushes come through. */
async function startWithLine() {
  const said = vi.spyOn(WebSocket.prototype, 'send')
  await startAs(accounts.wardDoctor)
  await expect.poll(() => said.mock.calls.join()).toContain('register')
  const position = said.mock.calls.findIndex(([text]) => String(text).includes('register'))
  const line = said.mock.contexts[position] as WebSocket
  said.mockRestore()
  return () =>
    new Promise(resolve => {
      line.addEventListener('close', resolve)
      line.close()
    })
}

test('a phone belongs to its user again as soon as it or the line is back, until the sign-in has run out', async () => {
  const breakLine = await startWithLine()
  const before = await claims()
  await hospital.fail('SaveJiGuangToken', { cut: true }, 2)
  send('resume')
  send('online')
  await expect.poll(claims).toBe(before + 2)

  // A break that the phone itself doesn't notice.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await breakLine()
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  await expect.poll(claims).toBe(before + 3)
  await push('意见反馈')

  await hospital.endTokens()
  send('resume')
  await isOnTop('Login_win')
})

test('a line for pushes that has died without a word is taken up again', async () => {
  await startWithLine()
  await push('意见反馈')
  // By now all has been heard that the line has brought so far.
  await expect.element(notice('意见反馈')).toBeVisible()
  const before = await claims()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const said = vi.spyOn(WebSocket.prototype, 'send').mockReturnValue()
  send('resume')
  await expect.poll(() => said.mock.calls.join()).toContain('register')
  said.mockRestore()
  vi.advanceTimersByTime(15_000)
  vi.useRealTimers()
  await expect.poll(claims).toBe(before + 2)
  await push('意见反馈')
})

test('who holds the phone hears that no push can come, five minutes after the line has gone, until it is back', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const breakLine = await startWithLine()
  function Refused(this: WebSocket) {
    queueMicrotask(() => this.onclose!(new CloseEvent('close')))
  }
  vi.stubGlobal('WebSocket', Object.assign(Refused, { CONNECTING: 0 }))
  await breakLine()
  await vi.advanceTimersByTimeAsync(290_000)
  expect(dialogs).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  vi.unstubAllGlobals()
  await shows('收不到推送消息，包括危急值。请检查网络')
  send('resume')
  await expect.poll(() => dialogs).toEqual([])
  await push('意见反馈')
})

test('a phone that stays in hand is claimed again after a broken line, and hears of the end of its sign-in', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  await startAs(accounts.wardDoctor)
  const before = await claims()
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  toast('保存成功', 60_000)
  vi.advanceTimersByTime(60_000)
  await expect.poll(claims).toBe(before + 1)
  await appService.post('GetTongXunLu')
  expect(toasts.map(({ text }) => text)).toEqual(['保存成功'])
  vi.advanceTimersByTime(60_000)
  await expect.poll(claims).toBe(before + 2)

  // What was accepted for one sign-in doesn't hold for the next.
  await hospital.endTokens()
  await appService.post('GetTongXunLu')
  await hospital.fail('SaveJiGuangToken', { status: 500 })
  await signInByHand(accounts.wardDoctor)
  await expect.poll(claims).toBe(before + 3)
  vi.advanceTimersByTime(60_000)
  await expect.poll(claims).toBe(before + 4)

  vi.advanceTimersByTime(540_000)
  await hospital.fail('SaveJiGuangToken', { status: 500 }, 10)
  const isAway = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  for (const minute of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]) {
    if (minute > 5) isAway.mockRestore()
    expect(dialogs).toEqual([])
    vi.advanceTimersByTime(60_000)
    await expect.poll(claims).toBe(before + 4 + minute)
    await appService.post('GetTongXunLu')
  }
  await answerMessage('收不到推送消息，包括危急值')

  await hospital.endTokens()
  vi.advanceTimersByTime(600_000)
  await isOnTop('Login_win')
})

test('a phone that the service refuses is offered again without a word, until it is accepted', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await signIn(accounts.wardDoctor)
  await hospital.fail('SaveJiGuangToken', { refuse: '数据库连接超时' }, 8)
  await startForPushes()
  await answerMessage('数据库连接超时')
  let made = await claims()
  const isMade = () => expect.poll(claims).toBe(++made)
  for (const minute of [1, 2, 3, 4, 5, 6]) {
    expect(dialogs).toEqual([])
    vi.advanceTimersByTime(60_000)
    await isMade()
    await appService.post('GetTongXunLu')
    if (minute !== 4) continue
    // Taken up after a night in a drawer: the next minute is over at once.
    send('resume')
    await isMade()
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
  await notice('检验危急值').click()
  await expect.poll(names).toEqual(['root', 'JianYanInfo_win'])
  const { item, json, title } = windows[1].pageParam as any
  expect(JSON.parse(json)).toEqual([item])
  expect(title).toBe(`${item.DangQianCW}床 ${item.BingRenXM} ${item.JianYanZBMC}`)
  expect(['病人ID', 'Empi', '危机值推送'].map(key => storage.get(key))).toEqual([item.BingRenID, '', 0])
})

const critical = (name: string): Notice => ({
  title: '检验危急值',
  text: '请立即处理',
  extra: { 新消息模块: '危急值推送', BingRenID: name, BingRenXM: name },
  isUrgent: true
})

test('a double tap opens one of two critical values; one that was sent twice is seen once', async () => {
  await startAs(accounts.wardDoctor)
  for (const name of ['赵一', '钱二', '赵一']) notify(critical(name))
  await tapTwice(await standing('检验危急值'), 300)
  await isOnTop('JianYanInfo_win')
  await expect.poll(() => shownNotice.value?.extra.BingRenXM).toBe('钱二')
  expect([names(), storage.get('urgentNotices')]).toEqual([['root', 'JianYanInfo_win'], [critical('钱二')]])
})

test('of two critical values of one patient the second stays until it is tapped, whatever is pushed away', async () => {
  await startAs(accounts.wardDoctor)
  const [high, low] = ['24.6', '2.1'].map(text => ({ ...critical('赵一'), text }))
  const titled = { ...high, title: '血糖 1.9' }
  notify({ title: '新邮件', text: '' })
  const mail = await standing('新邮件')
  const at = (clientY: number) => ({ touches: [new Touch({ identifier: 1, target: mail, clientY })] })
  mail.dispatchEvent(new TouchEvent('touchstart', at(200)))
  notify(high)
  notify(low)
  notify(titled)
  mail.dispatchEvent(new TouchEvent('touchmove', at(100)))
  await expect.poll(() => shownNotice.value?.text).toBe('24.6')
  await standing('检验危急值')
  await notice('检验危急值').click()
  await isOnTop('JianYanInfo_win')
  expect(storage.get('urgentNotices')).toEqual([low, titled])
  expect(shownNotice.value?.text).toBe('2.1')
})

test('a critical value that came while the phone was put away waits in the app too', async () => {
  await startAs(accounts.wardDoctor)
  const outside: Notification[] = []
  const close = vi.fn()
  const showNotification = async (title: string, { data, body }: NotificationOptions) =>
    void outside.push({ title, data, body, close } as any)
  const worker: any = { showNotification, getNotifications: async () => outside }
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(worker)
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('granted')
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  notify(critical('赵一'))
  await notify({ title: '新邮件' })
  hidden.mockReturnValue(false)
  expect(outside.map(({ title }) => title)).toEqual(['检验危急值', '新邮件'])
  await notice('检验危急值').click()
  await isOnTop('JianYanInfo_win')
  await expect.poll(() => close.mock.calls.length).toBe(1)
  expect(shownNotice.value).toBeUndefined()
})

test('critical values whose reports could not be loaded are told again in their own words, to nobody else', async () => {
  await startAs(accounts.wardDoctor)
  const told = ['3床 张建国：脑疝', '7床 李秀英：硬膜外血肿']
  for (const text of told)
    await notify({
      title: '检查危急值',
      text,
      extra: { 新消息模块: '检查危急值推送', 检查ID: text },
      isUrgent: true
    })
  await hospital.fail('GetJianChaBGMX', { cut: true }, 2)
  for (const text of told) {
    await screen.getByText(text).last().click()
    await expect.element(lastButton('加载失败，点击重试')).toBeVisible()
  }
  await pressBack()
  await pressBack()
  // Nothing else says whose report it is.
  await hospital.answer('GetJianChaBGMX', [{ JianChaJG: '出血' }], 2)
  for (const text of told.toReversed()) {
    await screen.getByText(text).last().click()
    await shows(`患者：未注明（${text}）`)
  }
  await hospital.fail('GetJianChaBGMX', { cut: true })
  await push('检查危急值推送')
  await notice('检查危急值').click()
  await expect.element(button('加载失败，点击重试')).toBeVisible()

  // At another hospital, people and patients may have the same numbers.
  const user = session('YongHuID')
  await signIn('13800000009')
  storage.set('YongHuID', user)
  dropCachesOfOthers()
  closeToRoot()
  await expect.poll(() => storage.get('tappedPushes')).toEqual([])
  expect(shownNotice.value).toBeUndefined()
})

test('a critical value comes back until its report has been on the screen', async () => {
  const results = () => document.querySelectorAll('.lab-result').length
  const unseen = screen.getByText('有新的检验危急值，请立即处理')
  const slipUp = async (distance: number) => drag(await standing('检验危急值'), 0, -distance)
  await startAs(accounts.wardDoctor)
  await push('危急值推送')
  await slipUp(16)
  const called = shownNotice.value!
  await hospital.hold('GetJianYanBGMX', 1)
  await notice('检验危急值').click()
  await shows('送检时间')
  await pressBack()
  await expect.element(unseen).toBeVisible()
  expect(storage.get('urgentNotices')).toHaveLength(1)
  await hospital.release('GetJianYanBGMX', 0)

  // The department calls before it has released the report, and once more when it has.
  await hospital.answer('GetJianYanBGMX', [])
  await unseen.click()
  await shows('暂无检验结果')
  notify(called)
  await notice('检验危急值').click()
  await expect.poll(results).toBeGreaterThan(0)
  await pressBack()
  await shows('暂无检验结果')
  await pressBack()
  await expect.poll(() => storage.get('tappedPushes')).toEqual([])
  expect(shownNotice.value).toBeUndefined()

  await push('危急值推送')
  await slipUp(60)
  expect(shownNotice.value).toBeUndefined()
})

test('a critical value tapped after the sign-in has run out shows its report after the next one', async () => {
  await startAs(accounts.wardDoctor)
  await push('危机值推送')
  await expect.element(notice('检验危急值')).toBeVisible()
  // Only the report meets the end of the sign-in: any other answer would cover the notice.
  await hospital.fail('GetJianYanBGMX', { status: 401, body: 'Valify Token Error' })
  await notice('检验危急值').click()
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

test('critical values that nobody has tapped outlive a restart; all that were tapped open', async () => {
  await signIn(accounts.withPassword)
  await startForPushes()
  await push('危机值推送')
  await push('检查危机值推送')
  await push('血糖危急值')
  await expect.poll(() => storage.get('urgentNotices')).toHaveLength(3)
  const kept = storage.get('urgentNotices')
  clearNotices()
  storage.set('urgentNotices', kept)
  storage.set('tappedPushes', kept.slice(0, 2))
  storage.set('ErJiDLBZ', 1)
  await startForPushes()
  await isOnTop('Login_win2')
  await fill('请输入登录密码', '123456')
  await button('登录').click()
  await expect.poll(names).toEqual(['root', 'JianYanInfo_win', 'JianChaInfo_win'])
  expect(shownNotice.value?.title).toBe('血糖危急值')
})

test('every notification gets its turn, a critical value first and for as long as it takes', async () => {
  await startAs(accounts.wardDoctor)
  await push('意见反馈')
  await push('血糖危急值')
  await push('医学资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N01')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  send('resume')
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await notice('血糖危急值').click()
  await tapAndWatch(notice('意见反馈'))
  await expect.element(screen.getByText('您订阅的医学资讯已更新')).toBeVisible()
  expect(names()).toEqual(['root', 'InPatientDetail_win', 'FeedbackContainer'])
})

test('a reply whose conversation is open already comes into it, beside what is being written', async () => {
  await startAs(accounts.wardDoctor)
  openWindow({ page: 'html/More/FeedbackContainer' })
  const written = screen.getByLabelText('意见')
  await written.fill('写到一半')
  await hospital.answer('GetYongHuJY', [{ HuiFuNR: '已修复', HuiFuSJ: '2026-12-01 10:00:00' }])
  await push('意见反馈回复信息')
  await tapAndWatch(notice('意见反馈'))
  await expect.element(screen.getByText('已修复')).toBeVisible()
  await expect.element(written).toHaveValue('写到一半')
})

test('requests for a signature ask once, about the newest, and leave the cursor to whoever is writing', async () => {
  await startAs(accounts.wardDoctor)
  openWindow({ page: 'html/More/FeedbackContainer' })
  const written = screen.getByLabelText('意见')
  await written.fill('每次5')
  for (const ID of [1, 2, 3])
    await hospital.push(user(), { title: '移动签名', text: '', extra: { 新消息模块: '移动签名', ID } })
  await push('医学资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N01')
  // A blank would answer the question.
  await userEvent.keyboard('mg ')
  await button('知道了').click()
  await expect.poll(() => dialogs).toEqual([])
  await userEvent.keyboard('tid')
  await expect.element(written).toHaveValue('每次5mg tid')

  for (const ID of [4, 5])
    await hospital.push(user(), { title: '移动签名', text: '', extra: { 新消息模块: '移动签名', ID } })
  await push('院内资讯')
  await expect.poll(() => storage.get('tipModules')).toContain('N02')
  await button('查看').click()
  await isOnTop('YiDongQMDetail_win')
  expect([windows.at(-1)!.pageParam, dialogs.length]).toEqual([{ ID: 5 }, 0])
})

test('a critical value that is told again leads back to its own patient, and to the newest results', async () => {
  await startAs(accounts.wardDoctor)
  await push('血糖危急值')
  await notice('血糖危急值').click()
  await isOnTop('InPatientDetail_win')
  const record = windows[1]
  await expect.poll(() => record.seenVersion).toBe(0)
  const name = storage.get('病人姓名')
  openFurtherRecord({ BingRenID: '2601009', BingRenXM: '乙某某' })
  await expect.poll(() => storage.get('病人姓名')).toBe('乙某某')

  const patients = async () => (await hospital.calls('GetJianYanBG')).map(({ BingRenID }) => BingRenID)
  await expect.poll(patients).toContain('2601009')
  const before = await patients()
  await push('血糖危急值')
  await notice('血糖危急值').click()
  await expect.poll(() => windows.at(-1)).toBe(record)
  expect(storage.get('病人姓名')).toBe(name)
  await expect.poll(patients).toEqual([...before, before[0]])
})

test('what only the notification tells stays with the record that it has opened, until it is taken away', async () => {
  await startAs(accounts.wardDoctor)
  const extra = { 新消息模块: '血糖危急值', BingRenID: '2601001', BingRenXM: '周建国', DangQianCW: '01' }
  const told = (value: string) => screen.getByText(`血糖危急值：${value}`)
  for (const text of ['2.1mmol/L', '24.6mmol/L']) {
    notify({ title: '血糖危急值', text, extra, isUrgent: true })
    await notice('血糖危急值').click()
    await expect.element(told(text)).toBeVisible()
    await expect.poll(() => windows[1].seenVersion).toBe(windows[1].version)
  }
  await expect.element(told('2.1mmol/L')).toBeVisible()

  await push('危急值推送')
  await notice('检验危急值').click()
  await isOnTop('JianYanInfo_win')
  await expect.element(told('2.1mmol/L')).not.toBeVisible()
  expect(windows.map(window => window.keptWords.length)).toEqual([0, 2, 0])
  await pressBack()
  // Nobody taps what has been in sight for less.
  await painted(350)
  await tapTwice(button('知道了').last().element(), 300)
  await expect.element(told('2.1mmol/L')).not.toBeInTheDocument()
  await expect.element(told('24.6mmol/L')).toBeVisible()

  openRecord({ BingRenID: '2601002', BingRenXM: '李秀英' })
  await expect.element(told('24.6mmol/L')).not.toBeInTheDocument()
  expect(names()).toEqual(['root', 'InPatientDetail_win'])
})

test('a report that the department corrects shows what it says now, and of whom, in its former place', async () => {
  await startAs(accounts.wardDoctor)
  const lab = { ...critical('赵一').extra, 新消息模块: '危机值推送' }
  const exam = { 新消息模块: '检查危急值推送', 检查ID: '1' }
  for (const [text, result] of [
    ['3床 张建国', '未见出血'],
    ['更正：7床 李秀英', '脑出血']
  ]) {
    await hospital.answer('GetJianYanBGMX', [{ ZhongWenMC: result, JianYanJG: 1 }])
    await hospital.answer('GetJianChaBGMX', [{ JianChaJG: result }])
    for (const extra of [lab, exam]) {
      storage.set('危机值推送', 1)
      notify({ title: '检验危急值', text, extra, isUrgent: true })
      await notice('检验危急值').click()
      await shows(result!)
      expect(storage.get('危机值推送')).toBe(extra === lab ? 0 : 1)
    }
    await shows(`患者：未注明（${text}）`)
  }
  expect(names()).toEqual(['root', 'JianYanInfo_win', 'JianChaInfo_win'])
})

test('critical values tapped while the sign-in stands open after it, above all, each for its own patient', async () => {
  await startAs(accounts.wardDoctor)
  for (const kind of ['危急值推送', '检查危急值推送', '血糖危急值'] as const) await push(kind)
  await expect.poll(() => storage.get('urgentNotices')).toHaveLength(3)
  const told = storage.get<Notice[]>('urgentNotices')!
  const tapOutside = ({ title, text, extra }: Notice) =>
    navigator.serviceWorker.onmessage!(new MessageEvent('message', { data: { tapped: extra, title, text } }))
  openRecord({ BingRenID: '2601003', BingRenXM: '吴志强', ChuangHao: '03' })
  const runOut = async () => {
    await hospital.endTokens()
    send('resume')
    await isOnTop('Login_win')
  }
  const exam = { JianChaID: told[1].extra.检查ID, BingRenXM: '曹文斌' }
  await hospital.answer('GetJianChaWJZLSList', [exam])
  await runOut()
  told.forEach(tapOutside)
  await signInByHand(accounts.wardDoctor)
  const opened = ['root', 'InPatientDetail_win', 'JianYanInfo_win', 'JianChaInfo_win', 'InPatientDetail_win+']
  await expect.poll(names).toEqual(opened)
  await expect.poll(() => windows.at(-1)!.seenVersion).toBe(0)

  // The department calls again.
  await runOut()
  tapOutside(told[2])
  await expect.poll(() => storage.get('tappedPushes').at(-1).extra).toEqual(told[2].extra)
  expect(names()).toEqual([...opened, 'Login_win'])
  await signInByHand(accounts.wardDoctor)
  const current = () => storage.get('病人姓名')
  const own = told[2].extra.BingRenXM
  await expect.poll(names).toEqual([...opened, 'InPatientDetail_win++'])
  for (const name of [own, own, '曹文斌', told[0].extra.BingRenXM, '吴志强']) {
    await expect.poll(current).toBe(name)
    await pressBack()
  }
})

test('a question about one patient ends when a push opens another', async () => {
  await startAs(accounts.wardDoctor)
  openRecord({ BingRenID: 'A', BingRenXM: '甲' })
  const asked = actionSheet({ buttons: ['加入血糖管理病区'] })
  await push('血糖危急值')
  await notice('血糖危急值').click()
  expect(await asked).toBe(-1)
})

test.each([
  ['waits for the same person after a rejected token', accounts.wardDoctor, openSignIn, '血糖危急值'],
  ['is nothing for somebody else', accounts.clinicDoctor, openSignIn, undefined],
  ['ends with the sign-out', accounts.wardDoctor, () => send('logout'), undefined]
])('a notification %s', async (_, next, leave, shown) => {
  await startAs(accounts.wardDoctor)
  await push('血糖危急值')
  await expect.element(notice('血糖危急值')).toBeVisible()
  storage.set('病人姓名', '周建国')
  leave()
  await expect.poll(names).toEqual(['root', 'Login_win'])
  expect(shownNotice.value).toBeUndefined()

  const before = await claims()
  await signIn(next)
  send('Relogin')
  closeToRoot()
  await expect.poll(claims).toBe(before + 1)
  expect(shownNotice.value?.title).toBe(shown)
  expect(storage.get('病人姓名')).toBe(next === accounts.wardDoctor ? '周建国' : undefined)
})

test('nothing shows or opens above the second password', async () => {
  await signIn(accounts.withPassword)
  storage.set('ErJiDLBZ', 1)
  await startForPushes()
  await expect.poll(names).toEqual(['root', 'Login_win2'])
  await push('血糖危急值')
  await push('咨询问诊申请')
  await button('查看').click()
  expect([names(), shownNotice.value]).toEqual([['root', 'Login_win2'], undefined])
  await screen.getByPlaceholder('请输入登录密码').fill('123456')
  await button('登录').click()
  await notice('血糖危急值').click()
  await expect.poll(names).toEqual(['root', 'ZiXunWZ_win', 'InPatientDetail_win'])
})
