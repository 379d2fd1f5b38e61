import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answerFilePicker, drag, putFingerOn } from '@/kit/testing'
import { appService } from '@/script/api'
import type { Appointment } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { toasts } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { answerNext } from '@/shell/testAnswers'
import { goBack } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, pressBack, shows, tapByScript } from '../../../../test/screen'
import { quickAnswer } from '../../../../test/visit'

const { hospital, signIn, open, start } = await startApp()
await signIn(accounts.clinicDoctor)
const doctorId = `0020_${session('ZhiGongID')}`
const appointments = (await appService.postList<Appointment>('GetYuYueJL', { DangQianYe: 1 }))!
const runningAppointment = appointments.find(row => row.DangQianZT === '2')!

beforeEach(() => void vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] }))
afterEach(() => void vi.useRealTimers())

const said = (text: string) => screen.getByRole('log').getByText(text)
const poll = () => vi.advanceTimersByTime(12_000)

async function openChat(appointment = runningAppointment) {
  storage.set('CF_ZiShu', appointment)
  open('html/YiDongZj/ydzj_ChatContainer')
  await expect.element(said('疹子比昨天多')).toBeInTheDocument()
}

test("a patient's message shows as plain text, and counts as read", async () => {
  open('html/YiDongZj/ydzj_LiaoTianLB_win')
  await button(new RegExp(`1 ${runningAppointment.BingRenXM}`)).click()
  await expect.element(screen.getByAltText('[流泪]')).toBeVisible()
  await expect.poll(() => document.title).toMatch(/^\(2\)/)

  await hospital.writeAsPatient(doctorId, '<img src=x onerror=alert(1)>好些了')
  poll()
  await expect.element(said('<img src=x onerror=alert(1)>好些了')).toBeInViewport()
})

test("a patient's message shows even if its time is before the doctor's last one", async () => {
  const toRow = (NeiRong: string, minute: number) => ({
    NeiRong,
    NeiRongLX: '1',
    CaoZuoSJ: `2020-01-01 10:0${minute}`
  })
  const rows = [toRow('疹子比昨天多', 1), toRow('请服阿莫西林', 3)]
  await hospital.answer('GetWenZhenJL', rows)
  await openChat()
  rows.splice(1, 0, toRow('我对青霉素过敏', 2))
  await hospital.answer('GetWenZhenJL', rows)
  poll()
  await expect.element(said('我对青霉素过敏')).toBeInViewport()
})

test('a picture that loads late does not scroll away from earlier messages', async () => {
  const picture = { NeiRong: new URL('/icon-192.png', location.href).href, NeiRongLX: 2 }
  const messages = Array.from({ length: 30 }, (_, index) => ({ NeiRong: `第${index}句`, NeiRongLX: '1' }))
  await hospital.answer('GetWenZhenJL', [...messages, picture])
  storage.set('CF_ZiShu', runningAppointment)
  open('html/YiDongZj/ydzj_ChatContainer')
  const image = screen.getByRole('img', { name: '图片' })
  await expect.element(image).toBeInViewport()
  await drag(said('第29句'), 0, -100)
  const frame = document.querySelector('[data-page$=ydzj_Chat]')!
  const fireLoad = () => image.element().dispatchEvent(new Event('load'))
  // A touch alone doesn't count as reading earlier messages.
  const grownMessage = image.element().closest('article')!
  grownMessage.style.paddingBottom = '300px'
  fireLoad()
  await expect.element(image).toBeInViewport()
  expect(frame.scrollHeight - frame.scrollTop - frame.clientHeight).toBeLessThan(2)
  frame.scrollTop = 0
  await new Promise(requestAnimationFrame)
  fireLoad()
  expect(frame.scrollTop).toBe(0)
})

test('earlier messages stay in sight when an own answer loads from the hospital, until the patient writes', async () => {
  const toRow = (NeiRong: string, CaoZuoSJ = '2020-01-01 10:00') => ({ NeiRong, NeiRongLX: '1', CaoZuoSJ })
  const rows = Array.from({ length: 30 }, (_, index) => toRow(`第${index}句`))
  await hospital.answer('GetWenZhenJL', rows)
  storage.set('CF_ZiShu', runningAppointment)
  open('html/YiDongZj/ydzj_ChatContainer')
  await expect.element(said('第29句')).toBeInViewport()
  await screen.getByRole('textbox').fill('继续服药')
  await button('提交').click()
  await expect.element(said('继续服药')).toBeInViewport()
  await drag(said('第29句'), 0, 100)
  const frame = document.querySelector('[data-page$=ydzj_Chat]')!
  frame.scrollTop = 0
  await new Promise(requestAnimationFrame)
  rows.push(toRow('继续服药', '2020-01-01 12:00'))
  await hospital.answer('GetWenZhenJL', rows)
  poll()
  await expect.element(said('2020/01/01 12:00')).toBeInTheDocument()
  expect(frame.scrollTop).toBe(0)
  await hospital.answer('GetWenZhenJL', [...rows, toRow('好的')])
  poll()
  await expect.element(said('好的')).toBeInViewport()
})

test('the keyboard covers none of the words that are being answered', async () => {
  const messages = Array.from({ length: 30 }, (_, index) => ({ NeiRong: `第${index}句`, NeiRongLX: '1' }))
  await hospital.answer('GetWenZhenJL', messages)
  storage.set('CF_ZiShu', runningAppointment)
  open('html/YiDongZj/ydzj_ChatContainer')
  await expect.element(said('第29句')).toBeInViewport()
  onTestFinished(() => screen.viewport(375, 667))
  const frame = document.querySelector('[data-page$=ydzj_Chat]')!
  const distanceToEnd = () => Math.round(frame.scrollHeight - frame.scrollTop - frame.clientHeight)
  for (const scrolledBack of [0, 200]) {
    frame.scrollTop -= scrolledBack
    await new Promise(requestAnimationFrame)
    for (const height of [367, 667]) {
      const previousHeight = frame.clientHeight
      await screen.viewport(375, height)
      await expect.poll(() => frame.clientHeight).not.toBe(previousHeight)
      await expect.poll(distanceToEnd).toBe(scrolledBack)
    }
  }
})

test('a conversation that could not be loaded does not look empty', async () => {
  await hospital.fail('GetWenZhenJL', { refuse: '系统维护中' })
  storage.set('CF_ZiShu', runningAppointment)
  open('html/YiDongZj/ydzj_ChatContainer')
  await quickAnswer('系统维护中')
  await button('加载失败，点击重试').click()
  await expect.element(said('疹子比昨天多')).toBeInTheDocument()
  await expect.element(button('加载失败，点击重试')).not.toBeInTheDocument()
})

test('a polling chat reports unreadable answers once, and again after a recovery or when the app resumes', async () => {
  await openChat()
  async function pollAgain() {
    const { length } = await hospital.calls('GetWenZhenJL')
    poll()
    await expect.poll(() => hospital.calls('GetWenZhenJL')).toHaveLength(length + 1)
    await new Promise(resolve => setTimeout(resolve, 200))
    return toasts.splice(0).map(({ text }) => text)
  }
  await hospital.fail('GetWenZhenJL', { status: 200, body: '' }, 2)
  expect(await pollAgain()).toEqual(['服务器的回复无法读取'])
  expect(await pollAgain()).toEqual([])
  expect(await pollAgain()).toEqual([])
  await hospital.fail('GetWenZhenJL', { status: 200, body: '' }, 2)
  expect(await pollAgain()).toEqual(['服务器的回复无法读取'])
  sendEvent('resume')
  expect(await pollAgain()).toEqual(['服务器的回复无法读取'])
})

test('a text that could not be sent stays in the field; a sent one shows once', async () => {
  await openChat()
  await hospital.fail('SaveWenZhenJL', { refuse: '系统维护中' })
  await screen.getByRole('textbox').fill('请勿抓挠')
  await button('提交').click()
  await quickAnswer('系统维护中')
  await expect.element(said('请勿抓挠')).not.toBeInTheDocument()

  await button('提交').click()
  await expect.element(screen.getByRole('textbox')).toHaveValue('')
  await hospital.writeAsPatient(doctorId, '知道了')
  poll()
  await expect.element(said('知道了')).toBeVisible()
  await expect.element(said('请勿抓挠')).toHaveLength(1)
})

test('a half-written reply is kept for its own patient, also for one added by card', async () => {
  await openChat()
  const field = screen.getByRole('textbox')
  const otherAppointment = appointments.find(row => row !== runningAppointment && row.DangQianZT === '2')!
  const conversations = [runningAppointment, otherAppointment].flatMap(row => [
    row,
    { ...row, YuYueJLUID: null }
  ])
  await hospital.answer('GetWenZhenJL', [], 2 * conversations.length)
  for (const conversation of conversations) {
    open('html/YiDongZj/ydzj_ChatContainer', { conversation })
    await expect.element(field).toHaveValue('')
    await field.fill(`${conversation.BingRenXM}，每日两次`)
  }
  for (const conversation of conversations) {
    open('html/YiDongZj/ydzj_ChatContainer', { conversation })
    await expect.element(field).toHaveValue(`${conversation.BingRenXM}，每日两次`)
    await field.fill('')
  }
})

test('a picture that could not be sent stays marked until it is sent, and later texts follow it', async () => {
  await files.write('image/a.jpg', new Blob(['picture'], { type: 'image/jpeg' }))
  await openChat()
  const previousCount = (await hospital.calls('SaveWenZhenJL')).length
  await hospital.fail('UploadFuJian', { refuse: '图片过大' })
  answerNext('picture', files.toLocalPath('image/a.jpg'))
  await button('发送图片').click()
  await button('相册').click()
  await quickAnswer('图片过大')
  await hospital.writeAsPatient(doctorId, '没有看到图片')
  poll()
  await expect.element(said('没有看到图片')).toBeVisible()
  expect(await hospital.calls('SaveWenZhenJL')).toHaveLength(previousCount)

  await hospital.hold('UploadFuJian', 2)
  await hospital.fail('UploadFuJian', { refuse: '系统维护中' })
  await screen.getByRole('textbox').fill('涂在图中这处')
  for (const uploadIndex of [0, 1]) {
    await hospital.hold('GetWenZhenJL', 1)
    await button('未发送，点击重试').click()
    await shows('加载中...')
    await hospital.release('GetWenZhenJL', 0)
    await button('提交').click()
    await hospital.release('UploadFuJian', uploadIndex)
    if (!uploadIndex) await quickAnswer('系统维护中')
  }
  await expect
    .poll(async () => (await hospital.calls('SaveWenZhenJL')).slice(previousCount))
    .toMatchObject([
      { NeiRongLX: 2, NeiRong: expect.stringMatching(/^http.*a\.jpg$/) },
      { NeiRongLX: '1', NeiRong: '涂在图中这处' }
    ])
})

test('a new message of the patient is in sight, even above many pictures that could not be sent', async () => {
  onTestFinished(() => storage.remove('chatOutbox'))
  await files.write('image/d.png', await (await fetch('/icon-192.png')).blob())
  await openChat()
  await hospital.fail('UploadFuJian', { refuse: '图片过大' }, 4)
  for (let pictureIndex = 0; pictureIndex < 4; pictureIndex++) {
    answerNext('picture', files.toLocalPath('image/d.png'))
    await button('发送图片').click()
    await button('相册').click()
    await quickAnswer('图片过大')
  }
  await hospital.writeAsPatient(doctorId, '嘴唇肿起来了')
  poll()
  await expect.element(said('嘴唇肿起来了')).toBeInViewport()
  await expect.element(button('未发送，点击重试').first()).toBeInViewport()
})

test('a picture that was saved without an answer is not sent twice', async () => {
  await files.write('image/b.jpg', new Blob(['picture'], { type: 'image/jpeg' }))
  await openChat()
  const previousCount = (await hospital.calls('SaveWenZhenJL')).length
  const { fetch } = window
  const fetchSpy = vi.spyOn(window, 'fetch').mockImplementation(async (url, options) => {
    const answer = await fetch(url, options)
    if (!String(url).endsWith('SaveWenZhenJL')) return answer
    fetchSpy.mockRestore()
    throw new TypeError('lost')
  })
  answerNext('picture', files.toLocalPath('image/b.jpg'))
  await button('发送图片').click()
  await button('相册').click()
  await quickAnswer('不能确定是否成功')
  await hospital.fail('GetWenZhenJL', { refuse: '系统维护中' })
  await button('未发送，点击重试').click()
  await quickAnswer('系统维护中')
  await button('未发送，点击重试').click()
  await expect.element(button('未发送，点击重试')).not.toBeInTheDocument()
  expect(await hospital.calls('SaveWenZhenJL')).toHaveLength(previousCount + 1)
})

test('a picture that is in the conversation counts as sent, even while its save has no answer', async () => {
  await files.write('image/c.jpg', new Blob(['picture'], { type: 'image/jpeg' }))
  await openChat()
  const previousCount = (await hospital.calls('SaveWenZhenJL')).length
  await hospital.hold('SaveWenZhenJL', 1)
  answerNext('picture', files.toLocalPath('image/c.jpg'))
  await button('发送图片').click()
  await button('相册').click()
  await expect.poll(() => hospital.calls('SaveWenZhenJL')).toHaveLength(previousCount + 1)
  poll()
  await expect.element(screen.getByText('发送中...')).not.toBeInTheDocument()
  await hospital.release('SaveWenZhenJL', 0)
})

test('a text is not sent twice if the chat is left meanwhile, and a picture that fails names its patient', async () => {
  await openChat()
  const field = screen.getByRole('textbox')
  const previousCount = (await hospital.calls('SaveWenZhenJL')).length
  await hospital.hold('SaveWenZhenJL', 1)
  await field.fill('停用阿司匹林')
  await button('提交').click()
  await pressBack()
  await answerMessage('正在保存', '离开')
  await openChat()
  await expect.element(field).toHaveValue('停用阿司匹林')
  await button('提交').click()
  await hospital.release('SaveWenZhenJL', 0)
  await expect.element(field).toHaveValue('')
  await expect.element(said('停用阿司匹林')).toHaveLength(1)
  expect(await hospital.calls('SaveWenZhenJL')).toHaveLength(previousCount + 1)

  await files.write('image/a.jpg', new Blob(['picture'], { type: 'image/jpeg' }))
  await hospital.hold('UploadFuJian', 1)
  await hospital.fail('UploadFuJian', { refuse: '图片过大' })
  answerNext('picture', files.toLocalPath('image/a.jpg'))
  await button('发送图片').click()
  await button('相册').click()
  await expect.element(screen.getByText('发送中...')).toBeVisible()
  await pressBack()
  await answerMessage('正在保存', '离开')
  await hospital.release('UploadFuJian', 0)
  await quickAnswer(`${runningAppointment.BingRenXM}：图片过大`)

  await openChat()
  await hospital.hold('GetWenZhenJL', 1)
  await button('未发送，点击重试').click()
  await shows('加载中...')
  await pressBack()
  await answerMessage('正在保存', '离开')
  await quickAnswer(`${runningAppointment.BingRenXM}：页面已关闭，没有保存`)
  await hospital.release('GetWenZhenJL', 0)
})

test('a photo is sent even if the chat is left at once, and shows when the chat is opened again', async () => {
  await openChat()
  const previousCount = (await hospital.calls('SaveWenZhenJL')).length
  await hospital.hold('UploadFuJian', 1)
  const filePicker = answerFilePicker(new File([await (await fetch('/icon-192.png')).blob()], 'a.jpg'))
  await button('发送图片').click()
  await tapByScript(button('拍照'))
  goBack()
  await openChat()
  await expect.element(screen.getByText('发送中...')).toBeVisible()
  await hospital.release('UploadFuJian', 0)
  await expect.element(screen.getByText('发送中...')).not.toBeInTheDocument()
  expect(await hospital.calls('SaveWenZhenJL')).toHaveLength(previousCount + 1)
  filePicker.mockRestore()
})

test('a long press copies the words of a message', async () => {
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await hospital.writeAsPatient(doctorId, '谢谢[抱拳]医生')
  await openChat()
  // Each picture that loads moves the text.
  await expect
    .poll(() =>
      [...document.querySelectorAll<HTMLImageElement>('.picture img')].every(
        image => image.src && image.complete
      )
    )
    .toBe(true)
  await expect.element(said('谢谢')).toBeInViewport()
  await expect.element(screen.getByText('加载中...')).not.toBeInTheDocument()
  const { lift } = await putFingerOn(said('谢谢'))
  await expect.element(screen.getByText('复制成功，去粘贴吧！')).toBeVisible()
  await lift()
  expect(writeText.mock.calls).toEqual([['谢谢医生']])

  // Safari refuses to copy until the finger is lifted.
  writeText.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  vi.spyOn(document, 'execCommand').mockReturnValueOnce(false)
  const secondPress = await putFingerOn(said('谢谢'))
  await expect.poll(() => writeText.mock.calls).toHaveLength(2)
  await secondPress.lift()
  await expect.poll(() => writeText.mock.calls).toHaveLength(3)
})

test('the chat of a finished visit can only be read, and polls until its window closes', async () => {
  await openChat({ ...runningAppointment, DangQianZT: 4 })
  await expect.element(screen.getByRole('textbox')).not.toBeInTheDocument()
  await hospital.answer('GetWenZhenJL', [{ NeiRong: null, CaoZuoSJ: 5 }, { NeiRong: '还在吗' }])
  poll()
  await expect.element(said('还在吗')).toBeVisible()
  const timerCount = vi.getTimerCount()
  goBack()
  await expect.poll(() => vi.getTimerCount()).toBe(timerCount - 1)
})

test('the chat of a visit that was finished elsewhere can only be read, also when opened from the list', async () => {
  const { YuYueJLUID, BingRenXM } = runningAppointment
  open('html/YiDongZj/ydzj_LiaoTianLB_win')
  for (const DangQianZT of ['4', '2']) {
    await button(new RegExp(String(BingRenXM))).click()
    await expect.element(said('疹子比昨天多')).toBeInTheDocument()
    expect(screen.getByRole('textbox').elements()).toHaveLength(DangQianZT === '4' ? 1 : 0)
    sendEvent('appointmentChanged', { YuYueJLUID, DangQianZT })
    await expect.element(screen.getByRole('textbox')).toHaveLength(DangQianZT === '4' ? 0 : 1)
    goBack()
  }
})

test('a late answer to an earlier request removes no message', async () => {
  await openChat()
  await hospital.hold('GetWenZhenJL')
  const previousCount = (await hospital.calls('GetWenZhenJL')).length
  poll()
  await expect.poll(() => hospital.calls('GetWenZhenJL')).toHaveLength(previousCount + 1)
  await hospital.writeAsPatient(doctorId, '现在喘不上气')
  poll()
  await hospital.release('GetWenZhenJL', 1)
  await expect.element(said('现在喘不上气')).toBeVisible()
  await hospital.release('GetWenZhenJL', 0)
  // When this further request is answered, the late answer has arrived, too.
  await appService.post('GetWenZhenXXWDS', session('ZhiGongID'))
  expect(said('现在喘不上气').elements()).toHaveLength(1)
})

test('the inquiry site gets the doctor and a valid token; a refusal shows no credential', async () => {
  settings.wenZhenTokenUrl = `${hospital.address}outside/wenzhen`
  settings.wenZhenUrl = `${hospital.address}outside/wenzhen/doctor`
  await signIn('13800000001')
  open('html/YiDongZj/ZiXunWZ_win')
  await expect.element(screen.getByTitle('ZiXunWZ_frm')).toBeInTheDocument()
  const { src } = screen.getByTitle('ZiXunWZ_frm').element() as HTMLIFrameElement
  expect(src).toContain('?hospitalID=9999&zhiGongGH=')
  expect(await (await fetch(src)).text()).toContain(`${session('YongHuXM')}的咨询问诊`)

  settings.wenZhenCredential = 'wrong'
  open('html/YiDongZj/ZiXunWZ_win')
  await quickAnswer('{"code":2,"msg":"授权错误"}')
})

test('the next start warns of a text whose save was never answered', async () => {
  await signIn(accounts.clinicDoctor)
  storage.set('LoginedAppVersion', system.appVersion)
  await openChat()
  await hospital.hold('SaveWenZhenJL', 1)
  await screen.getByRole('textbox').fill('停用阿司匹林')
  await button('提交').click()
  await expect.poll(() => storage.get('textUnderWay')).toBeTruthy()
  start()
  await answerMessage(`发给患者${runningAppointment.BingRenXM}的消息可能没有发出`)
})
