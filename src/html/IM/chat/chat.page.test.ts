import { expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { choose, drag, finger } from '@/kit/testing'
import { getAddedDate } from '@/script/dates'
import { settings } from '@/script/settings'
import { rongCloud } from '@/script/start/chat'
import { init_GetYongHuKS } from '@/script/start/staffCaches'
import { chat } from '@/shell/chat'
import type { ChatMessage, Conversation } from '@/shell/chatTypes'
import { send } from '@/shell/events'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, flashes, lastButton, tap } from '../../../../test/screen'

const { hospital, signIn, open, resumeAt } = await startApp()
const [head, me] = ['0020_1001', '0020_1003']

async function enter(phone: string) {
  chat.logout()
  await signIn(phone)
  await init_GetYongHuKS()
  rongCloud()
}
await enter(accounts.wardDoctor)

const shown = (window = topWindow().name) =>
  [...document.querySelectorAll(`[data-window=${window}] :is(.message-bubble, .list-note)`)].map(line =>
    line.textContent.trim()
  )
const privately = (targetId: string) => ({ conversationType: 'PRIVATE', targetId })
const write = (from: string, target: object, text: string) =>
  hospital.chatAs(from, 'send', target, { objectName: 'RC:TxtMsg', content: { text } })
const openChat = (ID: string) =>
  open('html/IM/IMLiaoTianPrivate_win', { conversation: { ID, userName: '同事' } })

async function type(text: string) {
  await screen.getByRole('textbox', { name: '消息内容' }).fill(text)
  await button('发送').click()
}
async function unreadFrom(colleague: string) {
  const { result } = await hospital.chatAs(me, 'conversations')
  return result.find(({ targetId }: Conversation) => targetId === colleague).unreadMessageCount
}
const painted = () => new Promise(done => requestAnimationFrame(() => setTimeout(done)))
async function pullDown(frame: Element) {
  // The input bar scrolls the chat to its end when it is first laid out.
  await painted()
  frame.scrollTop = 0
  await drag(frame, 0, 150)
}
async function localFile(path: string, content = new Blob([path])) {
  await files.write(path, content)
  return files.localPath(path)
}

test('a doctor sends text, picture, a case and voice', async () => {
  open('html/IM/IMLiaoTianPrivate_win', { conversation: { ID: head, userName: '顾明哲' } })
  await type('  ')
  await expect.element(screen.getByText('对不起，消息不能为空')).toBeVisible()
  await type('<b>请看</b>[微笑]')

  await button('更多').click()
  const picture = await localFile('image/a.png', await (await fetch('/icon-192.png')).blob())
  answerNext('pictures', [
    { path: picture, suffix: 'png' },
    { path: picture, suffix: 'mov' }
  ])
  await tap('图片', '病历', '心血管内科', /周建国/)
  await screen.getByLabelText('有效天数').fill('2.5')
  await button('确定').click()

  await button('语音').click()
  for (const duration of [0.9, 1]) {
    answerNext('recording', { path: await localFile(`voice/${duration}.amr`), duration })
    await button('按住 说话').click()
  }
  await expect.poll(() => hospital.calls('chat.send')).toHaveLength(4)
  expect(files.exists('voice/0.9.amr')).toBe(false)
})

test('the colleague gets text, picture, case and voice, and answers', async () => {
  // Also after a failure: the following tests need the ward doctor.
  onTestFinished(() => enter(accounts.wardDoctor))
  await enter(accounts.head)
  open('html/IM/IMLiaoTianLB_win')
  await button(/^知远\s*4\s*林知远/).click()
  await expect.poll(() => shown().filter(Boolean)).toEqual(['<b>请看</b>', '患者周建国的病历有效时间:2天内'])
  await expect.element(screen.getByAltText('[微笑]')).toBeVisible()
  const image = button('图片消息').element().querySelector('img')!
  await expect.poll(() => image.naturalWidth).toBe(192)
  await expect.element(button('语音 1″')).toBeVisible()

  storage.set('婴儿ID', 'of a newborn before')
  await button(/患者周建国的病历/).click()
  await expect.element(screen.getByText('入院记录')).toBeVisible()
  expect((await hospital.calls('GetBingChengList'))[0].YingErID).toBe('0')
  await button('返回').click()
  await type('收到')
  await button('返回').click()
  await expect.element(button(/^知远\s*林知远.*收到$/)).toBeVisible()

  await enter(accounts.wardDoctor)
  openChat(head)
  await expect.poll(() => shown().at(-1)).toBe('收到')
})

test('a draft stays with the colleague to whom it was written', async () => {
  const field = screen.getByRole('textbox', { name: '消息内容' })
  openChat(head)
  await field.fill('3床的家属')
  openChat('0020_1002')
  await expect.element(field).toHaveValue('')
  openChat(head)
  await expect.element(field).toHaveValue('3床的家属')
  // This Enter only confirms pinyin.
  const enter = { key: 'Enter', keyCode: 229, bubbles: true }
  field.element().dispatchEvent(new KeyboardEvent('keydown', enter))
  await expect.element(field).toHaveValue('3床的家属')
  await field.fill('')
})

test('a case whose sharing ended yesterday says that it has expired', async () => {
  const extra = JSON.stringify({ type: '病历', bingRenXM: '周建国', youXiaoRQ: getAddedDate(-1) })
  await hospital.chatAs(head, 'send', privately(me), {
    objectName: 'RC:ImgTextMsg',
    content: { title: '旧病历', extra }
  })
  await button('旧病历').click()
  await expect.element(screen.getByText('该病人的病历分享已过期!')).toBeVisible()
})

test('a case is sent to the chat in which it was last begun', async () => {
  const begin = () => tap('更多', '病历', '心血管内科', /周建国/)
  openChat('0020_1011')
  await begin()
  const { result } = await hospital.chatAs(head, 'create', '随访', [me])
  const conversation = { ID: result.discussionId, userName: '随访' }
  openWindow({ page: 'html/IM/IMLiaoTianGroup_win', pageParam: { conversation } })
  await begin()
  await lastButton('确定').click()
  await expect.element(button(/患者周建国的病历/)).toBeVisible()
  expect(topWindow().name).toBe('IMLiaoTianGroup_win')
})

test('older messages come twenty at a time, also after a failure, and their end is shown once', async () => {
  const numbers = Array.from({ length: 25 }, (_, n) => String(n + 1))
  for (const text of numbers) await write('0020_1002', privately(me), text)
  openChat('0020_1002')
  await expect.poll(shown).toEqual(numbers.slice(5))
  await hospital.fail('chat.history', { cut: true })
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await pullDown(frame)
  await button('加载失败，点击重试').click()
  await expect.poll(shown).toEqual(numbers)
  for (let pulls = 0; pulls < 2; pulls++) {
    const asked = (await hospital.calls('chat.history')).length
    await pullDown(frame)
    await expect.poll(() => hospital.calls('chat.history')).toHaveLength(asked + 1)
    await expect.poll(() => frame.querySelector('.pull-head .spinner')).toBeNull()
    await expect.poll(shown).toEqual(['无更多记录', ...numbers])
  }
})

test('older messages stay in sight when the connection returns, and an alert reports a message that has failed', async () => {
  openChat('0020_1002')
  await expect.poll(() => shown().at(-1)).toBe('25')
  let fail = () => {}
  const isReading = new Promise<void>(resolve => (fail = resolve))
  const sent = vi.spyOn(chat, 'send').mockImplementationOnce(() => isReading.then(() => ({ code: 1 })))
  await type('27')
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await expect.poll(() => frame.scrollTop).toBeGreaterThan(frame.clientHeight)
  frame.scrollTop = 50
  fail()
  await answerMessage('发给同事的消息发送失败')
  sent.mockRestore()

  const asked = (await hospital.calls('chat.history')).length
  await hospital.cutChat(me)
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  await write('0020_1002', privately(me), '26')
  send('online')
  await expect.poll(() => shown().slice(-2)).toEqual(['26', '27'])
  await expect.poll(() => hospital.calls('chat.history')).toHaveLength(asked + 1)
  await chat.getTotalUnreadCount()
  expect(frame.scrollTop).toBe(50)
  await button('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('an older message stays in sight when the phone is turned, and so do those read next', async () => {
  const long = '患者血压平稳，请继续观察。'.repeat(9)
  for (let n = 1; n <= 40; n++) await write('0020_1002', privately(me), `${n}号 ${long}`)
  openChat('0020_1002')
  await expect.poll(shown).toHaveLength(20)
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await pullDown(frame)
  await expect.poll(shown).toHaveLength(40)
  await expect.poll(() => frame.querySelector('.pull-head .spinner')).toBeNull()

  const topOf = (n: number) => screen.getByText(`${n}号`).element().getBoundingClientRect().top
  const lead = (n: number) => (frame.scrollTop += topOf(n) - frame.getBoundingClientRect().top)
  lead(25)
  await painted()
  const before = topOf(25)
  onTestFinished(() => screen.viewport(375, 667))
  await screen.viewport(667, 375)
  await expect.poll(() => Math.abs(topOf(25) - before)).toBeLessThan(5)
  for (const n of [20, 15, 10]) {
    lead(n)
    const place = topOf(n)
    await painted()
    await painted()
    expect(Math.abs(topOf(n) - place)).toBeLessThan(5)
  }
})

test('a message that comes while older ones are read stays unread until it has been in sight', async () => {
  const from = '0020_1002'
  openChat(from)
  await expect.poll(shown).toHaveLength(20)
  await expect.poll(() => unreadFrom(from)).toBe(0)
  await painted()
  const frame = document.querySelector('[data-page$=Private_frm]')!
  frame.scrollTop = 0
  await painted()
  await write(from, privately(me), '3床血压80/50，请马上来')
  await expect.poll(() => shown().at(-1)).toBe('3床血压80/50，请马上来')
  await chat.getTotalUnreadCount()
  expect(await unreadFrom(from)).toBe(1)
  frame.scrollTop = frame.scrollHeight
  await expect.poll(() => unreadFrom(from)).toBe(0)

  // The next message is read without a connection.
  frame.scrollTop = 0
  await painted()
  await write(from, privately(me), '已经好转')
  await expect.poll(() => shown().at(-1)).toBe('已经好转')
  await hospital.cutChat(me)
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  frame.scrollTop = frame.scrollHeight
  await painted()
  send('online')
  await expect.poll(() => unreadFrom(from)).toBe(0)
})

test('a message that comes above a screenful of unsent text is in sight, and counts as read', async () => {
  const from = '0020_1002'
  openChat(from)
  await expect.poll(shown).toHaveLength(20)
  const sent = vi.spyOn(chat, 'send').mockResolvedValueOnce({ code: 1 })
  await type('未能发出。'.repeat(200))
  await expect.element(button('发送失败，点击重发')).toBeInTheDocument()
  sent.mockRestore()
  await write(from, privately(me), '请回电话')
  await expect.element(screen.getByText('请回电话')).toBeInViewport()
  await expect.poll(() => unreadFrom(from)).toBe(0)
  await button('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a message that comes while the app is in the background counts as read once it is in front', async () => {
  openChat('0020_1012')
  await expect.poll(() => hospital.calls('chat.read')).toContainEqual([privately('0020_1012')])
  const unread = () => unreadFrom('0020_1012')
  const away = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await write('0020_1012', privately(me), '3床血压80/50，请马上来')
  await expect.poll(shown).toEqual(['3床血压80/50，请马上来'])
  await chat.getTotalUnreadCount()
  expect(await unread()).toBe(1)
  away.mockRestore()
  send('resume')
  await expect.poll(unread).toBe(0)
})

test('stacked chats show their own messages, also after a lost connection; failed messages are marked', async () => {
  const other = '0020_1004'
  const { discussionId: ID } = (await hospital.chatAs(other, 'create', '周会', [me])).result
  const group = { conversationType: 'DISCUSSION', targetId: ID }
  openChat(other)
  await type('私聊')
  storage.set('聊天发起win', 'Closed_win')
  openWindow({ page: 'html/IM/IMLiaoTianGroup_win', pageParam: { conversation: { ID, userName: '周会' } } })
  await expect.poll(shown).toEqual(['‘欧阳宇航’邀请‘林知远’加入了讨论组'])
  await type('群聊')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()

  await hospital.fail('chat.send', { cut: true })
  await type('补发')
  await expect.element(button('发送失败，点击重发')).toBeVisible()
  await hospital.cutChat(me)
  await write(other, group, '断线时的群聊')
  await write(other, privately(me), '断线时的私聊')
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  await type('断线时写的')
  send('online')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.poll(() => shown().slice(-3)).toEqual(['断线时的群聊', '断线时写的', '补发'])
  await button('发送失败，点击重发').click()
  await expect.poll(() => shown().slice(1)).toEqual(['群聊', '断线时的群聊', '断线时写的', '补发'])

  await button('返回').click()
  expect([topWindow().name, ...shown()]).toEqual(['IMLiaoTianPrivate_win', '私聊', '断线时的私聊'])
  await expect.poll(() => storage.get('当前会话ID')).toBe(other)
})

test('a text written while a picture is being sent never arrives without it', async () => {
  openChat('0020_1005')
  const { send: deliver } = chat
  let goOn = () => {}
  const isUploaded = new Promise<void>(resolve => (goOn = resolve))
  vi.spyOn(chat, 'send')
    .mockImplementationOnce(message => isUploaded.then(() => deliver(message)))
    .mockResolvedValueOnce({ code: 1 })
  await button('更多').click()
  const picture = { path: await localFile('image/bed3.png'), suffix: 'png' }
  answerNext('pictures', [picture, picture])
  await button('图片').click()
  await type('上图是5床')
  await type('请看')
  goOn()
  await answerMessage('请先重发')
  await expect.element(button('发送失败，点击重发')).toHaveLength(3)
  const arrived = async () => {
    const { result } = await hospital.chatAs('0020_1005', 'history', privately(me), -1, 20)
    return result.map(({ content }: ChatMessage) => content.text ?? '图片').reverse()
  }
  expect(await arrived()).toEqual(['图片'])
  await lastButton('发送失败，点击重发').click()
  await expect.poll(arrived).toEqual(['图片', '图片', '上图是5床', '请看'])
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a message from a colleague is in sight above many failed pictures', async () => {
  openChat('0020_1009')
  const picture = { path: await localFile('image/bed5.png'), suffix: 'png' }
  answerNext('pictures', Array(6).fill(picture))
  await hospital.fail('chat.send', { cut: true })
  await tap('更多', '图片')
  await answerMessage('请先重发')
  await expect.element(button('发送失败，点击重发')).toHaveLength(6)
  await write('0020_1009', privately(me), '3床血压80/50，请马上来')
  await expect.element(screen.getByText('3床血压80/50，请马上来')).toBeInViewport()
  await type('马上到')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.element(screen.getByText('马上到')).toBeInViewport()
  await lastButton('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a photo keeps its place from the moment the camera closes, even if the chat is left and more is written', async () => {
  const { toBlob } = HTMLCanvasElement.prototype
  let goOn = () => {}
  const isLeft = new Promise<void>(resolve => (goOn = resolve))
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementationOnce(function (
    this: HTMLCanvasElement,
    ...how
  ) {
    void isLeft.then(() => toBlob.apply(this, how))
  })
  const photo = await (await fetch('/icon-192.png')).blob()
  const camera = choose(new File([photo], 'bed5.jpg'))
  openChat('0020_1007')
  await tap('更多', '拍照')
  await button('返回').click()
  openChat('0020_1007')
  await expect.element(button('图片消息')).toBeVisible()
  await type('上图是5床')
  goOn()
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  const { result } = await hospital.chatAs('0020_1007', 'history', privately(me), -1, 2)
  expect(result.map(({ objectName }: ChatMessage) => objectName)).toEqual(['RC:TxtMsg', 'RC:ImgMsg'])
  camera.mockRestore()
})

test('an unreadable picture is reported, and removed when it is to be sent again', async () => {
  openChat('0020_1008')
  const album = choose(new File(['no picture'], 'a.heic'))
  await tap('更多', '图片')
  await flashes('图片无法读取')
  await answerMessage('请先重发')
  await button('发送失败，点击重发').click()
  await flashes('图片或语音已丢失，请重新选图或录音')
  await expect.element(button('图片消息')).not.toBeInTheDocument()
  album.mockRestore()
})

test('a recording interrupted by a call is reported', async () => {
  openChat('0020_1008')
  await button('语音').click()
  answerNext('recording', { path: await localFile('voice/call.amr'), duration: 9 })
  const record = button('按住 说话').element()
  const held = await finger(record)
  await expect.element(button('松开 结束')).toBeVisible()
  record.dispatchEvent(new PointerEvent('pointercancel'))
  await flashes('录音被中断')
  await held.lift()
})

test('a second device takes over the chat; the user is told, and can take it back', async () => {
  openChat('0020_1006')
  const second = new WebSocket(settings.live.replace(/^http/, 'ws'))
  second.onopen = () => second.send(JSON.stringify({ connect: storage.get('RongYunToken') }))
  await expect.element(screen.getByText(/本机收不到新的聊天消息/)).toBeVisible()
  await button('知道了').click()
  await write('0020_1006', privately(me), '3床血压80/50，请马上来')
  await button(/点击在本机继续/).click()
  await expect.poll(shown).toEqual(['3床血压80/50，请马上来'])
  await type('马上到')
  await expect.poll(() => shown().at(-1)).toBe('马上到')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
  await expect.element(button(/点击在本机继续/)).not.toBeInTheDocument()
  second.close()
})

test('a message that fails after its chat was left is reported, and marked in the list until it is sent', async () => {
  open('html/IM/IMLiaoTianLB_win')
  await button(/断线时的私聊/).click()
  await hospital.fail('chat.send', { cut: true })
  const { send: deliver } = chat
  let goOn = () => {}
  const isLeft = new Promise<void>(resolve => (goOn = resolve))
  vi.spyOn(chat, 'send').mockImplementationOnce(message => isLeft.then(() => deliver(message)))
  await type('请急查血钾')
  await button('返回').click()
  goOn()
  await answerMessage('的消息发送失败')
  await tap(/有消息未发出.*断线时的私聊/, '发送失败，点击重发', '返回')
  await expect.element(button(/请急查血钾/)).toBeVisible()
})

test('a conversation with only unsent messages is listed until it is removed', async () => {
  open('html/IM/IMLiaoTianLB_win')
  const conversation = { ID: '0020_1010', userName: '新同事' }
  openWindow({ page: 'html/IM/IMLiaoTianPrivate_win', pageParam: { conversation } })
  await hospital.fail('chat.send', { cut: true })
  await type('3床请会诊')
  await expect.element(button('发送失败，点击重发')).toBeVisible()
  await button('返回').click()
  const held = await finger(button(/新同事.*有消息未发出/))
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await held.lift()
  await button('确定').click()
  await expect.element(button(/有消息未发出/)).not.toBeInTheDocument()
})

test('a tap on another conversation opens it although the previous one still loads', async () => {
  await hospital.hold('GetHuiZhenXXList')
  open('html/IM/IMLiaoTianLB_win')
  await tap(/等3人/, /旧病历/)
  await expect.poll(() => topWindow().name).toBe('IMLiaoTianPrivate_win')
  for (const call of [0, 1]) await hospital.release('GetHuiZhenXXList', call)
  await chat.getTotalUnreadCount()
  expect(topWindow().name).toBe('IMLiaoTianPrivate_win')
  await hospital.hold('GetHuiZhenXXList', 0)
})

test('a discussion is renamed and left; a row is removed by a long press', async () => {
  open('html/IM/IMLiaoTianLB_win')
  await tap(/周会/, '聊天信息', /群聊名称/)
  await screen.getByPlaceholder('群聊名称').fill('晨会')
  await tap('确定', '返回')
  await expect.element(screen.getByRole('heading', { name: '晨会' })).toBeVisible()
  await tap('聊天信息', '删除并退出')
  await expect.element(button(/旧病历/)).toBeVisible()
  await expect.element(button(/[周晨]会/)).not.toBeInTheDocument()

  // The rows slide back up after the refresh; until then the finger would land on the next one.
  await expect.poll(() => document.querySelector('.pull-head')!.clientHeight).toBe(0)
  const held = await finger(button(/旧病历/))
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await held.lift()
  await button('确定').click()
  await expect.element(button(/旧病历/)).not.toBeInTheDocument()
  expect(topWindow().name).toBe('IMLiaoTianLB_win')
})

test('a word that the keyboard has not finished is sent too', async () => {
  openChat(head)
  const field = screen.getByRole('textbox', { name: '消息内容' })
  await field.fill('每日一次，每次5')
  await cdp().send('Input.imeSetComposition', { text: 'mg', selectionStart: 2, selectionEnd: 2 })
  await button('发送').click()
  await expect.element(field).toHaveValue('')
  await expect.poll(() => shown().at(-1)).toContain('每日一次，每次5mg')
})

test('a row that was held but not removed opens with Enter', async () => {
  await write(head, privately(me), '交班了')
  open('html/IM/IMLiaoTianLB_win')
  const row = button(/交班了/)
  const held = await finger(row)
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await held.lift()
  await button('取消').click()
  row.element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => topWindow().name).toBe('IMLiaoTianPrivate_win')
})

test('a message of the previous evening shows its date the next morning', async () => {
  onTestFinished(async () => {
    vi.useRealTimers()
    await hospital.setTime(Date.now())
  })
  await resumeAt('2036-03-04T23:50')
  await write(head, privately(me), '晚安')
  open('html/IM/IMLiaoTianLB_win')
  await expect.element(button(/23:50\s*晚安/)).toBeVisible()
  await resumeAt('2036-03-05T07:30')
  await expect.element(button(/03\/04\s*晚安/)).toBeVisible()
})
