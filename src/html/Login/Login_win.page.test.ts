import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openRecord, setPatient } from '@/kit/patientContext'
import { storeChoices } from '@/kit/windows/choices'
import { appService } from '@/script/api'
import { removeDataIfUserChanged } from '@/script/start/staffCaches'
import { createMessage } from '@/shell/chatOutbox'
import { diskName } from '@/shell/disk'
import { downloads } from '@/shell/downloads'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { setAppBadgeCount } from '@/shell/notices'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { openApp } from '@/shell/testing'
import { openWindow, windows } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button, buttonWith, fill, isOnTop, pressBack, shows, tab } from '../../../test/screen'

const { hospital, signIn, signInByHand, start } = await startApp()
const windowNames = () => windows.map(window => window.name)
const createUnsentVoice = (voicePath: string) =>
  createMessage({ conversationType: 'PRIVATE', targetId: '0020_1001' }, '0020_1003', 'RC:VcMsg', {
    voicePath
  })
const drafts = { '0020_1001': '写到一半' }
const notices = [{ title: '检验危急值', text: '血钾 7.1', extra: {}, isUrgent: true }]

beforeEach(() => {
  for (const key of storage.keys()) storage.remove(key)
  storage.set('LoginedAppVersion', system.appVersion)
})

test('the first start shows the guide and checks no sign-in', async () => {
  storage.remove('LoginedAppVersion')
  // Some services require a sign-in even for the usage log.
  await hospital.fail('SaveMoKuaiSY', { status: 401, body: 'Valify Token Error' }, 1)
  start()
  await expect.poll(() => hospital.calls('SaveMoKuaiSY')).toHaveLength(1)
  await button('进入禾苗台').click()
  await expect.element(screen.getByPlaceholder('请输入手机号')).toBeVisible()
  expect(storage.get('LoginedAppVersion')).toBe(system.appVersion)
  expect(await hospital.calls('ExistDengLuZT')).toEqual([])
})

test('a new version shows the guide over tabs that are already built', async () => {
  await signIn(accounts.wardDoctor)
  storage.set('LoginedAppVersion', 'older')
  start()
  await expect.element(button('进入禾苗台')).toBeVisible()
  expect(document.querySelectorAll('.footer_model [role=tab]')).toHaveLength(4)
})

test('the code button can be tapped at once after a failure, and 61 seconds after a success', async () => {
  storage.set('CS_HospitalID', '0009')
  start()
  await screen.getByPlaceholder('请输入手机号').fill('13900000000')
  await button('获取验证码').click()
  await button('确定').click()
  await expect.element(button('获取验证码')).toBeEnabled()
  expect(storage.get('CS_HospitalID')).toBe('')

  await screen.getByPlaceholder('请输入手机号').fill(accounts.wardDoctor)
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await button('获取验证码').click()
  await expect.poll(() => storage.get('CS_HospitalID')).not.toBe('')
  vi.advanceTimersByTime(60_000)
  await expect.element(button('1')).toBeDisabled()
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  await expect.element(button('获取验证码')).toBeEnabled()
})

async function startAndRequestCode(phone: string) {
  start()
  await screen.getByPlaceholder('请输入手机号').fill(phone)
  await button('获取验证码').click()
  await expect.poll(() => storage.get('CS_HospitalID')).not.toBe('')
}
async function signInWithCode(phone: string) {
  await screen.getByPlaceholder('请输入验证码').fill(await hospital.smsCode(phone))
  await button('登录').click()
}

test('a number is accepted as phones suggest it, and only reformatted when it is submitted', async () => {
  start()
  const field = screen.getByPlaceholder('请输入手机号')
  for (const text of ['139001*37000', '+86 139 0013 7000']) {
    await field.fill(text)
    await expect.element(field).toHaveValue(text)
    await button('登录').click()
    await expect.element(field).toHaveValue('13900137000')
    await answerMessage('验证码不能为空')
  }
})

test('a code still signs in after a restart of the app; an answer without a token does not', async () => {
  // The app encrypts the code for hospital 7003 only, so it must still know the hospital.
  const phone = '13800007003'
  await startAndRequestCode(phone)
  start()
  await hospital.fail('YongHuDL', { cut: true })
  await signInWithCode(phone)
  await answerMessage('登录未完成，请重试')
  await hospital.answer('YongHuDL', null)
  await button('登录').click()
  await answerMessage('登录失败，请重试')
  expect(windowNames()).toEqual(['root', 'Login_win'])

  await signInWithCode(phone)
  await expect.poll(() => storage.get('ContactsCached')).toBe(1)
  expect(windowNames()).toEqual(['root'])
  expect(storage.get('ZhiGongID')).toBe('1003')
})

test('a rejected token opens no sign-in over the registration; a code requested before it still works', async () => {
  await startAndRequestCode(accounts.wardDoctor)
  await button('注册账户').click()
  await expect.element(screen.getByPlaceholder('请输入工号')).toBeVisible()
  await appService.post('GetTongXunLu')
  expect(windowNames()).toEqual(['root', 'Login_win', 'Register_win'])

  await button('返回').click()
  await expect.element(screen.getByPlaceholder('请输入工号')).not.toBeInTheDocument()
  await signInWithCode(accounts.wardDoctor)
  await expect.poll(() => storage.get('ContactsCached')).toBe(1)
})

test('the next user finds nothing of the former one', async () => {
  start()
  await signInByHand(accounts.wardDoctor)
  await expect.poll(() => storage.get('ContactsCached')).toBe(1)
  await expect.poll(() => storage.get('YongHuKSCached')).toBe(1)
  const previousDepartments = preferences.get('UserDeptList')
  await files.write('image/1.jpg', new Blob(['伤口']))
  await files.write('voice/2.amr', new Blob(['语音']))
  storage.set('chatOutbox', [createUnsentVoice(files.toLocalPath('voice/2.amr'))])

  sendEvent('logout')
  await expect.poll(windowNames).toEqual(['root', 'Login_win'])
  for (const key of [
    'Token',
    'Token2',
    'RongYunToken',
    'CS_SheQuID',
    'dangQianKsId',
    'dangQianKsMC',
    'YongHuGRXX',
    'CS_HospitalID'
  ] as const)
    expect(storage.get(key)).toBe('')
  expect(storage.get('OpenID')).toBe(accounts.wardDoctor)
  expect(files.readText('Contacts.txt')).not.toBe('')
  await expect.poll(() => files.exists('image')).toBe(false)
  expect(files.exists('voice')).toBe(true)

  await hospital.hold('GetYongHuKS')
  await signInByHand(accounts.clinicDoctor)
  expect(preferences.get('UserDeptList')).toBeUndefined()
  await expect.poll(() => files.exists('voice')).toBe(false)
  await hospital.release('GetYongHuKS', 0)
  await expect.poll(() => preferences.get('UserDeptList')).toBeDefined()
  expect(preferences.get('UserDeptList')).not.toBe(previousDepartments)
  // The hospital would hold all later answers too, until the browser has no connection left.
  await hospital.restart()
})

test('the second password is asked for over the sign-in and cannot be bypassed', async () => {
  await signIn(accounts.withPassword)
  start()
  await expect.poll(windowNames).toEqual(['root', 'Login_win2'])
  expect(screen.getByPlaceholder('请输入手机号').query()).toBeNull()
  await pressBack()
  await screen.getByPlaceholder('请输入登录密码').fill('wrong')
  await button('登录').click()
  await expect.element(screen.getByText('登录密码错误，请重新输入')).toBeVisible()
  await button('确定').click()
  expect(windowNames()).toEqual(['root', 'Login_win2'])
  await screen.getByPlaceholder('请输入登录密码').fill('123456')
  await button('登录').click()
  await expect.poll(windowNames).toEqual(['root'])
})

test("ten rejected tokens lead to one sign-in, and another user's sign-in ends the former one's chat", async () => {
  await signIn(accounts.wardDoctor)
  const previousChatId = `${storage.get('HospitalID')}_${storage.get('ZhiGongID')}`
  start()
  await expect.poll(() => hospital.sendChat(previousChatId, '在吗')).toBe(1)
  await expect.poll(() => storage.get('ContactsCached')).toBe(1)
  await hospital.endTokens()
  await Promise.all(Array.from({ length: 10 }, () => appService.post('GetTongXunLu')))
  expect(windowNames()).toEqual(['root', 'Login_win'])

  storage.set('dangQianKsId', 'of the former person')
  await files.write('EmailAttachment/工资条.txt', '')
  downloads.enqueue({ url: 'data:', savePath: 'EmailAttachment/病历.pdf', title: '病历.pdf' })
  await signInByHand(accounts.clinicDoctor)
  await expect.poll(() => hospital.sendChat(previousChatId, '在吗')).toBe(0)
  expect(storage.get('dangQianKsId')).not.toBe('of the former person')
  expect(downloads.list()).toEqual([])
  await expect.poll(() => files.exists('EmailAttachment/工资条.txt')).toBe(false)
})

test('only a refusal ends a sign-in; a check that the connection has cut off is repeated', async () => {
  await signIn(accounts.withPassword)
  const countChecks = async () => (await hospital.calls('ExistDengLuZT')).length
  const previousCount = await countChecks()
  await hospital.fail('ExistDengLuZT', { cut: true })
  start()
  await shows('连接错误')
  expect(windowNames()).toEqual(['root', 'Login_win2'])

  await hospital.fail('ExistDengLuZT', { refuse: '登录状态已失效' })
  sendEvent('online')
  await expect.poll(windowNames).toEqual(['root', 'Login_win'])
  expect(await countChecks()).toBe(previousCount + 2)
})

test("nobody signs in without an answer that names the hospital of the number's owner", async () => {
  start()
  await startAndRequestCode(accounts.wardDoctor)
  const { communityDoctor } = accounts
  // The code for this number was requested on another phone.
  await hospital.signIn(communityDoctor)
  await fill('请输入手机号', communityDoctor)
  await fill('请输入验证码', '123456')
  await button('登录').click()
  await answerMessage('请重新获取验证码')
  expect(windowNames()).toEqual(['root', 'Login_win'])
})

test('the sign-in waits for the answer if the message is quicker, and stays at the last campus', async () => {
  const phone = '13800000009'
  const campusButton = buttonWith('选择院区')
  const signInWithQuickCode = async () => {
    await hospital.hold('GetYanZhengMa', 1)
    await button('获取验证码').click()
    await expect.poll(() => hospital.smsCode(phone)).not.toBe('')
    await signInWithCode(phone)
    await shows('请稍候...')
    await hospital.release('GetYanZhengMa', 0)
  }
  start()
  await fill('请输入手机号', phone)
  await signInWithQuickCode()
  // The sign-in has stopped, so that the user can first choose a campus.
  await campusButton.click()
  await button('桐川市人民医院北湖分院').click()
  await expect.element(campusButton).toHaveTextContent('北湖分院')
  await button('登录').click()
  await expect.poll(windowNames).toEqual(['root'])

  // The answer to a sign-in may name another hospital than the request.
  storage.set('HospitalID', '0009')
  await hospital.endTokens()
  await appService.post('GetTongXunLu')
  await expect.poll(windowNames).toEqual(['root', 'Login_win'])
  await signInWithQuickCode()
  await expect.poll(windowNames).toEqual(['root'])
  expect(storage.get('CS_HospitalID')).toBe('0010')
})

test.each([
  ['0010', '0010', '桐川市人民医院北湖分院'],
  ['', '0009', '桐川市人民医院'],
  ['0001', '0001', '']
])(
  'the first sign-in of a doctor of two campuses, where the answer names %j, leads to %s, shown as "%s"',
  async (HospitalID, expectedHospitalId, campusName) => {
    const Hospitals = [
      null,
      { YiYuanID: '0009', YiYuanMC: '桐川市人民医院' },
      { YiYuanID: '0010', YiYuanMC: '桐川市人民医院北湖分院' }
    ]
    await hospital.answer('GetYanZhengMa', { HospitalID, Hospitals }, 1)
    await startAndRequestCode('13800000009')
    expect(storage.get('CS_HospitalID')).toBe(expectedHospitalId)
    await expect.element(buttonWith('选择院区')).toHaveTextContent(new RegExp(`^选择院区${campusName}$`))
  }
)

test('a restart while the code is requested loses nothing; only a change of campus gives up a form', async () => {
  const phone = '13800000009'
  const campusButton = buttonWith('选择院区')
  const expireSignIn = async () => {
    await hospital.endTokens()
    await appService.post('GetTongXunLu')
    await isOnTop('Login_win')
  }
  const chooseCampus = async (buttonName: string) => {
    await campusButton.click()
    await button('桐川市人民医院北湖分院').click()
    await answerMessage('写到一半，在其他院区登录后将无法找回', buttonName)
  }
  start()
  await signInByHand(phone)
  storage.set('urgentNotices', notices)
  await expireSignIn()
  await hospital.hold('GetYanZhengMa', 1)
  await button('获取验证码').click()
  await expect.poll(() => hospital.smsCode(phone)).not.toBe('')
  start()
  await signInByHand(phone)
  expect(storage.get('urgentNotices')).toEqual(notices)

  windows[0].describeUnsaved = () => '写到一半'
  await expireSignIn()
  await button('获取验证码').click()
  await chooseCampus('取消')
  await expect.element(campusButton).not.toHaveTextContent('北湖分院')
  await chooseCampus('确定')
  await expect.element(campusButton).toHaveTextContent('北湖分院')
})

test('a restart with the registration open loses nothing of a user of another hospital', async () => {
  const phone = '13800000009'
  start()
  await signInByHand(phone)
  storage.set('urgentNotices', notices)
  await hospital.endTokens()
  await appService.post('GetTongXunLu')
  await button('注册账户').click()
  await expect.element(screen.getByPlaceholder('请输入工号')).toBeVisible()
  start()
  await signInByHand(phone)
  expect(storage.get('urgentNotices')).toEqual(notices)
})

test('the tabs depend on who signs in', async () => {
  const tabTitles = () =>
    [...document.querySelectorAll('.footer_model [role=tab]')].map(tab => tab.textContent.trim())
  start()
  await signInByHand(accounts.wardDoctor)
  await expect.poll(tabTitles).toEqual(['首页', '患者', '联系人', '我的'])
  sendEvent('logout')
  await signInByHand(accounts.communityDoctor)
  await expect.poll(tabTitles).toEqual(['首页', '我的'])
})

test('a user who signs in again finds the windows as they were; another user finds none of them', async () => {
  start()
  await signInByHand(accounts.wardDoctor)
  openWindow({ page: 'html/More/FeedbackContainer' })
  await screen.getByLabelText('意见').fill('写到一半')
  storeChoices({ 患者姓名: '周建国' })
  for (const [nextPhone, openWindowNames] of [
    [accounts.wardDoctor, ['root', 'FeedbackContainer']],
    [accounts.clinicDoctor, ['root']]
  ] as const) {
    await hospital.endTokens()
    await appService.post('GetTongXunLu')
    expect(windowNames()).toEqual(['root', 'FeedbackContainer', 'Login_win'])
    await signInByHand(nextPhone)
    expect(windowNames()).toEqual(openWindowNames)
    expect(storage.get('患者姓名')).toBe(openWindowNames.length > 1 ? '周建国' : undefined)
    if (openWindowNames.length > 1)
      await expect.element(screen.getByLabelText('意见')).toHaveValue('写到一半')
  }
})

test('an open record leaves nothing behind for the next user', async () => {
  start()
  await signInByHand(accounts.wardDoctor)
  openRecord({ BingRenID: '2601002', BingRenXM: '周建国' })
  await isOnTop('InPatientDetail_win')
  await hospital.endTokens()
  await appService.post('GetTongXunLu')
  await signInByHand(accounts.clinicDoctor)
  // A window in front makes its patient the current one again.
  openWindow({ page: 'html/Patient/ZhuanZhenSQD_win' })
  await shows('转诊申请单')
  setPatient({ BingRenXM: '王测试' })
  await expect.poll(() => storage.get('病人姓名')).toBe('')
})

test('after a sign-in at another hospital, its name and its departments show', async () => {
  start()
  await signInByHand('13800000004')
  await shows('临湖大学附属医院-禾苗台')
  await tab('联系人').click()
  await shows('心血管内科(12)')
  sendEvent('logout')
  await signInByHand('13800000009')
  await expect.element(screen.getByText('临湖大学附属医院-禾苗台')).not.toBeInTheDocument()
  await tab('联系人').click()
  await shows('松岗院区')
})

test('two people without a staff number are not taken for one', async () => {
  const signInWithoutStaffNumber = async (phone: string) => {
    await signIn(phone)
    storage.set('ZhiGongID', '')
    setAppBadgeCount(3)
    return removeDataIfUserChanged()
  }
  await signInWithoutStaffNumber(accounts.communityDoctor)
  storage.set('drafts', drafts)
  expect(await signInWithoutStaffNumber(accounts.communityDoctor)).toBe(false)
  expect(document.title).toBe(`(3) ${system.appName}`)
  expect(storage.get('drafts')).toEqual(drafts)
  expect(await signInWithoutStaffNumber(accounts.wardDoctor)).toBe(true)
  expect(document.title).toBe(system.appName)
  expect(storage.get('drafts')).toBeUndefined()
})

test("an update of the app keeps a user's drafts, but not at clinics", async () => {
  for (const [phone, keepsDrafts] of [
    [accounts.wardDoctor, true],
    // At clinics, several people may have the same staff number.
    [accounts.communityDoctor, false]
  ] as const) {
    await signIn(phone)
    removeDataIfUserChanged()
    storage.set('drafts', drafts)
    storage.set('staffCacheOwner', `${storage.get('CS_HospitalID')} ${storage.get('ZhiGongID')}`)
    expect(removeDataIfUserChanged()).toBe(!keepsDrafts)
    expect(storage.get('drafts')).toEqual(keepsDrafts ? drafts : undefined)
  }
})

test('the next person finds nothing that another tab has kept of the former one, from the first sign-in on', async () => {
  const otherTab = await openApp(diskName.replace('shell/', ''))
  async function signInAndRestartOther(phone: string) {
    const restartPromise = otherTab.waitForNextStart()
    await signIn(phone)
    removeDataIfUserChanged()
    return restartPromise
  }
  const previousApp = await signInAndRestartOther(accounts.wardDoctor)
  previousApp.storage.set('chatOutbox', [createUnsentVoice('voice/a.amr')])
  previousApp.preferences.set('PatternLock', '1235')
  previousApp.preferences.set('signingCertificate 1003', 'serial')
  for (const path of ['voice/a.amr', 'EmailAttachment/工资.pdf', 'ZhenDuanKu.txt'])
    await previousApp.files.write(path, path)
  await otherTab.reload()

  const nextApp = await signInAndRestartOther(accounts.clinicDoctor)
  expect(nextApp.storage.get('YongHuXM')).toBe(storage.get('YongHuXM'))
  expect(nextApp.storage.get('chatOutbox')).toBeUndefined()
  expect(nextApp.preferences.get('PatternLock')).toBeUndefined()
  expect(nextApp.preferences.get('signingCertificate 1003')).toBe('serial')
  expect(['voice', 'EmailAttachment', 'ZhenDuanKu.txt'].flatMap(nextApp.files.list)).toEqual([
    'ZhenDuanKu.txt'
  ])
})
