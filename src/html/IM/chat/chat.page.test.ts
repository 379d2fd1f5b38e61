import { expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { answerFilePicker, drag, putFingerOn } from '@/kit/testing'
import { getAddedDate } from '@/script/dates'
import { settings } from '@/script/settings'
import { rongCloud } from '@/script/start/chat'
import { init_GetYongHuKS } from '@/script/start/staffCaches'
import { chat } from '@/shell/chat'
import type { ChatMessage, Conversation } from '@/shell/chatTypes'
import { sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, flashes, lastButton, tap } from '../../../../test/screen'

const { hospital, signIn, open, resumeAt } = await startApp()
const [headId, myId] = ['0020_1001', '0020_1003']

async function signInToChat(phone: string) {
  chat.logout()
  await signIn(phone)
  await init_GetYongHuKS()
  rongCloud()
}
await signInToChat(accounts.wardDoctor)

const shownTexts = (windowName = topWindow().name) =>
  [...document.querySelectorAll(`[data-window=${windowName}] :is(.message-bubble, .list-note)`)].map(line =>
    line.textContent.trim()
  )
const privateChatWith = (targetId: string) => ({ conversationType: 'PRIVATE', targetId })
const sendTextAs = (senderId: string, target: object, text: string) =>
  hospital.chatAs(senderId, 'send', target, { objectName: 'RC:TxtMsg', content: { text } })
const openChat = (ID: string) =>
  open('html/IM/IMLiaoTianPrivate_win', { conversation: { ID, userName: '同事' } })

async function sendText(text: string) {
  await screen.getByRole('textbox', { name: '消息内容' }).fill(text)
  await button('发送').click()
}
async function countUnreadFrom(colleagueId: string) {
  const { result } = await hospital.chatAs(myId, 'conversations')
  return result.find(({ targetId }: Conversation) => targetId === colleagueId).unreadMessageCount
}
const untilPainted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
async function pullDown(frame: Element) {
  // The input bar scrolls the chat to its end when it is first laid out.
  await untilPainted()
  frame.scrollTop = 0
  await drag(frame, 0, 150)
}
async function writeLocalFile(path: string, content = new Blob([path])) {
  await files.write(path, content)
  return files.toLocalPath(path)
}

test('a doctor sends text, picture, a case and voice', async () => {
  open('html/IM/IMLiaoTianPrivate_win', { conversation: { ID: headId, userName: '顾明哲' } })
  await sendText('  ')
  await expect.element(screen.getByText('对不起，消息不能为空')).toBeVisible()
  await sendText('<b>请看</b>[微笑]')

  await button('更多').click()
  const picturePath = await writeLocalFile('image/a.png', await (await fetch('/icon-192.png')).blob())
  answerNext('pictures', [
    { path: picturePath, suffix: 'png' },
    { path: picturePath, suffix: 'mov' }
  ])
  await tap('图片', '病历', '心血管内科', /周建国/)
  await screen.getByLabelText('有效天数').fill('2.5')
  await button('确定').click()

  await button('语音').click()
  for (const duration of [0.9, 1]) {
    answerNext('recording', { path: await writeLocalFile(`voice/${duration}.amr`), duration })
    await button('按住 说话').click()
  }
  await expect.poll(() => hospital.calls('chat.send')).toHaveLength(4)
  expect(files.exists('voice/0.9.amr')).toBe(false)
})

test('the colleague gets text, picture, case and voice, and answers', async () => {
  // Also after a failure: the following tests need the ward doctor.
  onTestFinished(() => signInToChat(accounts.wardDoctor))
  await signInToChat(accounts.head)
  open('html/IM/IMLiaoTianLB_win')
  await button(/^知远\s*4\s*林知远/).click()
  await expect
    .poll(() => shownTexts().filter(Boolean))
    .toEqual(['<b>请看</b>', '患者周建国的病历有效时间:2天内'])
  await expect.element(screen.getByAltText('[微笑]')).toBeVisible()
  const image = button('图片消息').element().querySelector('img')!
  await expect.poll(() => image.naturalWidth).toBe(192)
  await expect.element(button('语音 1″')).toBeVisible()

  storage.set('婴儿ID', 'of a newborn before')
  await button(/患者周建国的病历/).click()
  await expect.element(screen.getByText('入院记录')).toBeVisible()
  expect((await hospital.calls('GetBingChengList'))[0].YingErID).toBe('0')
  await button('返回').click()
  await sendText('收到')
  await button('返回').click()
  await expect.element(button(/^知远\s*林知远.*收到$/)).toBeVisible()

  await signInToChat(accounts.wardDoctor)
  openChat(headId)
  await expect.poll(() => shownTexts().at(-1)).toBe('收到')
})

test('a draft stays with the colleague to whom it was written', async () => {
  const field = screen.getByRole('textbox', { name: '消息内容' })
  openChat(headId)
  await field.fill('3床的家属')
  openChat('0020_1002')
  await expect.element(field).toHaveValue('')
  openChat(headId)
  await expect.element(field).toHaveValue('3床的家属')
  // This Enter only confirms pinyin.
  const enterKey = { key: 'Enter', keyCode: 229, bubbles: true }
  field.element().dispatchEvent(new KeyboardEvent('keydown', enterKey))
  await expect.element(field).toHaveValue('3床的家属')
  await field.fill('')
})

test('a case whose sharing ended yesterday says that it has expired', async () => {
  const extra = JSON.stringify({ type: '病历', bingRenXM: '周建国', youXiaoRQ: getAddedDate(-1) })
  await hospital.chatAs(headId, 'send', privateChatWith(myId), {
    objectName: 'RC:ImgTextMsg',
    content: { title: '旧病历', extra }
  })
  await button('旧病历').click()
  await expect.element(screen.getByText('该病人的病历分享已过期!')).toBeVisible()
})

test.each([
  ['病历', 'GetBingChengList', { BingRenID: '1', HospitalID: '0010' }],
  ['会诊', 'GetYYHuiZhenSQD', { HuiZhenSQDID: '2', HospitalID: '0010' }]
])('a card of type %s from another hospital is looked up there', async (type, action, params) => {
  const colleagueId = '0010_1001'
  const patientFields = { bingRenID: '1', bingRenXM: '周建国', youXiaoRQ: getAddedDate(1) }
  const extra = JSON.stringify({ type, ...patientFields, huizhenID: '2' })
  openChat(colleagueId)
  await expect.poll(() => storage.get('当前会话ID')).toBe(colleagueId)
  const message = { ...privateChatWith(colleagueId), senderUserId: colleagueId, messageDirection: 'RECEIVE' }
  const content = { title: `分院${type}`, extra }
  await hospital.chat(myId, { ...message, messageUId: type, objectName: 'RC:ImgTextMsg', content })
  await button(`分院${type}`).click()
  await expect.poll(async () => (await hospital.calls(action)).at(-1)).toMatchObject(params)
})

test('a case is sent to the chat in which it was last begun', async () => {
  const choosePatientToShare = () => tap('更多', '病历', '心血管内科', /周建国/)
  openChat('0020_1011')
  await choosePatientToShare()
  const { result } = await hospital.chatAs(headId, 'create', '随访', [myId])
  const conversation = { ID: result.discussionId, userName: '随访' }
  openWindow({ page: 'html/IM/IMLiaoTianGroup_win', pageParam: { conversation } })
  await choosePatientToShare()
  await lastButton('确定').click()
  await expect.element(button(/患者周建国的病历/)).toBeVisible()
  expect(topWindow().name).toBe('IMLiaoTianGroup_win')
})

test('older messages come twenty at a time, also after a failure, and their end is shown once', async () => {
  const messageTexts = Array.from({ length: 25 }, (_, index) => String(index + 1))
  for (const text of messageTexts) await sendTextAs('0020_1002', privateChatWith(myId), text)
  openChat('0020_1002')
  await expect.poll(shownTexts).toEqual(messageTexts.slice(5))
  await hospital.fail('chat.history', { cut: true })
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await pullDown(frame)
  await button('加载失败，点击重试').click()
  await expect.poll(shownTexts).toEqual(messageTexts)
  for (let pulls = 0; pulls < 2; pulls++) {
    const previousCount = (await hospital.calls('chat.history')).length
    await pullDown(frame)
    await expect.poll(() => hospital.calls('chat.history')).toHaveLength(previousCount + 1)
    await expect.poll(() => frame.querySelector('.pull-head .spinner')).toBeNull()
    await expect.poll(shownTexts).toEqual(['无更多记录', ...messageTexts])
  }
})

test('older messages stay in sight when the connection returns, and an alert reports a message that has failed', async () => {
  openChat('0020_1002')
  await expect.poll(() => shownTexts().at(-1)).toBe('25')
  let failToSend = () => {}
  const untilFailure = new Promise<void>(resolve => (failToSend = resolve))
  const sendSpy = vi.spyOn(chat, 'send').mockImplementationOnce(() => untilFailure.then(() => ({ code: 1 })))
  await sendText('27')
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await expect.poll(() => frame.scrollTop).toBeGreaterThan(frame.clientHeight)
  frame.scrollTop = 50
  failToSend()
  await answerMessage('发给同事的消息发送失败')
  sendSpy.mockRestore()

  const previousCount = (await hospital.calls('chat.history')).length
  await hospital.cutChat(myId)
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  await sendTextAs('0020_1002', privateChatWith(myId), '26')
  sendEvent('online')
  await expect.poll(() => shownTexts().slice(-2)).toEqual(['26', '27'])
  await expect.poll(() => hospital.calls('chat.history')).toHaveLength(previousCount + 1)
  await chat.getTotalUnreadCount()
  expect(frame.scrollTop).toBe(50)
  await button('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('an older message stays in sight when the phone is turned, and so do those read next', async () => {
  const longText = '患者血压平稳，请继续观察。'.repeat(9)
  for (let messageNumber = 1; messageNumber <= 40; messageNumber++)
    await sendTextAs('0020_1002', privateChatWith(myId), `${messageNumber}号 ${longText}`)
  openChat('0020_1002')
  await expect.poll(shownTexts).toHaveLength(20)
  const frame = document.querySelector('[data-page$=Private_frm]')!
  await pullDown(frame)
  await expect.poll(shownTexts).toHaveLength(40)
  await expect.poll(() => frame.querySelector('.pull-head .spinner')).toBeNull()

  const topOf = (messageNumber: number) =>
    screen.getByText(`${messageNumber}号`).element().getBoundingClientRect().top
  const scrollToMessage = (messageNumber: number) =>
    (frame.scrollTop += topOf(messageNumber) - frame.getBoundingClientRect().top)
  scrollToMessage(25)
  await untilPainted()
  const topBeforeRotation = topOf(25)
  onTestFinished(() => screen.viewport(375, 667))
  await screen.viewport(667, 375)
  await expect.poll(() => Math.abs(topOf(25) - topBeforeRotation)).toBeLessThan(5)
  for (const messageNumber of [20, 15, 10]) {
    scrollToMessage(messageNumber)
    const previousTop = topOf(messageNumber)
    await untilPainted()
    await untilPainted()
    expect(Math.abs(topOf(messageNumber) - previousTop)).toBeLessThan(5)
  }
})

test('a message that comes while older ones are read stays unread until it has been in sight', async () => {
  const colleagueId = '0020_1002'
  openChat(colleagueId)
  await expect.poll(shownTexts).toHaveLength(20)
  await expect.poll(() => countUnreadFrom(colleagueId)).toBe(0)
  await untilPainted()
  const frame = document.querySelector('[data-page$=Private_frm]')!
  frame.scrollTop = 0
  await untilPainted()
  await sendTextAs(colleagueId, privateChatWith(myId), '3床血压80/50，请马上来')
  await expect.poll(() => shownTexts().at(-1)).toBe('3床血压80/50，请马上来')
  await chat.getTotalUnreadCount()
  expect(await countUnreadFrom(colleagueId)).toBe(1)
  frame.scrollTop = frame.scrollHeight
  await expect.poll(() => countUnreadFrom(colleagueId)).toBe(0)

  // The next message is read without a connection.
  frame.scrollTop = 0
  await untilPainted()
  await sendTextAs(colleagueId, privateChatWith(myId), '已经好转')
  await expect.poll(() => shownTexts().at(-1)).toBe('已经好转')
  await hospital.cutChat(myId)
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  frame.scrollTop = frame.scrollHeight
  await untilPainted()
  sendEvent('online')
  await expect.poll(() => countUnreadFrom(colleagueId)).toBe(0)
})

test('a message that comes above a screenful of unsent text is in sight, and counts as read', async () => {
  const colleagueId = '0020_1002'
  openChat(colleagueId)
  await expect.poll(shownTexts).toHaveLength(20)
  const sendSpy = vi.spyOn(chat, 'send').mockResolvedValueOnce({ code: 1 })
  await sendText('未能发出。'.repeat(200))
  await expect.element(button('发送失败，点击重发')).toBeInTheDocument()
  sendSpy.mockRestore()
  await sendTextAs(colleagueId, privateChatWith(myId), '请回电话')
  await expect.element(screen.getByText('请回电话')).toBeInViewport()
  await expect.poll(() => countUnreadFrom(colleagueId)).toBe(0)
  await button('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a message that comes while the app is in the background counts as read once it is in front', async () => {
  openChat('0020_1012')
  await expect.poll(() => hospital.calls('chat.read')).toContainEqual([privateChatWith('0020_1012')])
  const countUnread = () => countUnreadFrom('0020_1012')
  const hiddenSpy = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await sendTextAs('0020_1012', privateChatWith(myId), '3床血压80/50，请马上来')
  await expect.poll(shownTexts).toEqual(['3床血压80/50，请马上来'])
  await chat.getTotalUnreadCount()
  expect(await countUnread()).toBe(1)
  hiddenSpy.mockRestore()
  sendEvent('resume')
  await expect.poll(countUnread).toBe(0)
})

test('stacked chats show their own messages, also after a lost connection; failed messages are marked', async () => {
  const colleagueId = '0020_1004'
  const { discussionId: ID } = (await hospital.chatAs(colleagueId, 'create', '周会', [myId])).result
  const groupTarget = { conversationType: 'DISCUSSION', targetId: ID }
  openChat(colleagueId)
  await sendText('私聊')
  storage.set('聊天发起win', 'Closed_win')
  openWindow({ page: 'html/IM/IMLiaoTianGroup_win', pageParam: { conversation: { ID, userName: '周会' } } })
  await expect.poll(shownTexts).toEqual(['‘欧阳宇航’邀请‘林知远’加入了讨论组'])
  await sendText('群聊')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()

  await hospital.fail('chat.send', { cut: true })
  await sendText('补发')
  await expect.element(button('发送失败，点击重发')).toBeVisible()
  await hospital.cutChat(myId)
  await sendTextAs(colleagueId, groupTarget, '断线时的群聊')
  await sendTextAs(colleagueId, privateChatWith(myId), '断线时的私聊')
  await expect.poll(chat.getConnectionStatus).not.toBe('CONNECTED')
  await sendText('断线时写的')
  sendEvent('online')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.poll(() => shownTexts().slice(-3)).toEqual(['断线时的群聊', '断线时写的', '补发'])
  await button('发送失败，点击重发').click()
  await expect.poll(() => shownTexts().slice(1)).toEqual(['群聊', '断线时的群聊', '断线时写的', '补发'])

  await button('返回').click()
  expect([topWindow().name, ...shownTexts()]).toEqual(['IMLiaoTianPrivate_win', '私聊', '断线时的私聊'])
  await expect.poll(() => storage.get('当前会话ID')).toBe(colleagueId)
})

test('a text written while a picture is being sent never arrives without it', async () => {
  openChat('0020_1005')
  const { send: originalSend } = chat
  let finishUpload = () => {}
  const untilUploaded = new Promise<void>(resolve => (finishUpload = resolve))
  vi.spyOn(chat, 'send')
    .mockImplementationOnce(message => untilUploaded.then(() => originalSend(message)))
    .mockResolvedValueOnce({ code: 1 })
  await button('更多').click()
  const picture = { path: await writeLocalFile('image/bed3.png'), suffix: 'png' }
  answerNext('pictures', [picture, picture])
  await button('图片').click()
  await sendText('上图是5床')
  await sendText('请看')
  finishUpload()
  await answerMessage('请先重发')
  await expect.element(button('发送失败，点击重发')).toHaveLength(3)
  const loadArrivedTexts = async () => {
    const { result } = await hospital.chatAs('0020_1005', 'history', privateChatWith(myId), -1, 20)
    return result.map(({ content }: ChatMessage) => content.text ?? '图片').reverse()
  }
  expect(await loadArrivedTexts()).toEqual(['图片'])
  await lastButton('发送失败，点击重发').click()
  await expect.poll(loadArrivedTexts).toEqual(['图片', '图片', '上图是5床', '请看'])
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a message from a colleague is in sight above many failed pictures', async () => {
  openChat('0020_1009')
  const picture = { path: await writeLocalFile('image/bed5.png'), suffix: 'png' }
  answerNext('pictures', Array(6).fill(picture))
  await hospital.fail('chat.send', { cut: true })
  await tap('更多', '图片')
  await answerMessage('请先重发')
  await expect.element(button('发送失败，点击重发')).toHaveLength(6)
  await sendTextAs('0020_1009', privateChatWith(myId), '3床血压80/50，请马上来')
  await expect.element(screen.getByText('3床血压80/50，请马上来')).toBeInViewport()
  await sendText('马上到')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.element(screen.getByText('马上到')).toBeInViewport()
  await lastButton('发送失败，点击重发').click()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
})

test('a photo keeps its place from the moment the camera closes, even if the chat is left and more is written', async () => {
  const { toBlob } = HTMLCanvasElement.prototype
  let continueEncoding = () => {}
  const untilLeft = new Promise<void>(resolve => (continueEncoding = resolve))
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementationOnce(function (
    this: HTMLCanvasElement,
    ...encodingArgs
  ) {
    void untilLeft.then(() => toBlob.apply(this, encodingArgs))
  })
  const photo = await (await fetch('/icon-192.png')).blob()
  const filePickerSpy = answerFilePicker(new File([photo], 'bed5.jpg'))
  openChat('0020_1007')
  await tap('更多', '拍照')
  await button('返回').click()
  openChat('0020_1007')
  await expect.element(button('图片消息')).toBeVisible()
  await sendText('上图是5床')
  continueEncoding()
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  const { result } = await hospital.chatAs('0020_1007', 'history', privateChatWith(myId), -1, 2)
  expect(result.map(({ objectName }: ChatMessage) => objectName)).toEqual(['RC:TxtMsg', 'RC:ImgMsg'])
  filePickerSpy.mockRestore()
})

test('an unreadable picture is reported, and removed when it is to be sent again', async () => {
  openChat('0020_1008')
  const filePickerSpy = answerFilePicker(new File(['no picture'], 'a.heic'))
  await tap('更多', '图片')
  await flashes('图片无法读取')
  await answerMessage('请先重发')
  await button('发送失败，点击重发').click()
  await flashes('图片或语音已丢失，请重新选图或录音')
  await expect.element(button('图片消息')).not.toBeInTheDocument()
  filePickerSpy.mockRestore()
})

test('a recording interrupted by a call is reported', async () => {
  openChat('0020_1008')
  await button('语音').click()
  answerNext('recording', { path: await writeLocalFile('voice/call.amr'), duration: 9 })
  const recordButton = button('按住 说话').element()
  const touch = await putFingerOn(recordButton)
  await expect.element(button('松开 结束')).toBeVisible()
  recordButton.dispatchEvent(new PointerEvent('pointercancel'))
  await flashes('录音被中断')
  await touch.lift()
})

test('a second device takes over the chat; the user is told, and can take it back', async () => {
  openChat('0020_1006')
  const secondDevice = new WebSocket(settings.socketAddress.replace(/^http/, 'ws'))
  secondDevice.onopen = () => secondDevice.send(JSON.stringify({ connect: storage.get('RongYunToken') }))
  await expect.element(screen.getByText(/本机收不到新的聊天消息/)).toBeVisible()
  await button('知道了').click()
  await sendTextAs('0020_1006', privateChatWith(myId), '3床血压80/50，请马上来')
  await button(/点击在本机继续/).click()
  await expect.poll(shownTexts).toEqual(['3床血压80/50，请马上来'])
  await sendText('马上到')
  await expect.poll(() => shownTexts().at(-1)).toBe('马上到')
  await expect.element(screen.getByRole('status', { name: '发送中' })).not.toBeInTheDocument()
  await expect.element(button('发送失败，点击重发')).not.toBeInTheDocument()
  await expect.element(button(/点击在本机继续/)).not.toBeInTheDocument()
  secondDevice.close()
})

test('a message that fails after its chat was left is reported, and marked in the list until it is sent', async () => {
  open('html/IM/IMLiaoTianLB_win')
  await button(/断线时的私聊/).click()
  await hospital.fail('chat.send', { cut: true })
  const { send: originalSend } = chat
  let continueSending = () => {}
  const untilLeft = new Promise<void>(resolve => (continueSending = resolve))
  vi.spyOn(chat, 'send').mockImplementationOnce(message => untilLeft.then(() => originalSend(message)))
  await sendText('请急查血钾')
  await button('返回').click()
  continueSending()
  await answerMessage('的消息发送失败')
  await tap(/有消息未发出.*断线时的私聊/, '发送失败，点击重发', '返回')
  await expect.element(button(/请急查血钾/)).toBeVisible()
})

test('a conversation with only unsent messages is listed until it is removed', async () => {
  open('html/IM/IMLiaoTianLB_win')
  const conversation = { ID: '0020_1010', userName: '新同事' }
  openWindow({ page: 'html/IM/IMLiaoTianPrivate_win', pageParam: { conversation } })
  await hospital.fail('chat.send', { cut: true })
  await sendText('3床请会诊')
  await expect.element(button('发送失败，点击重发')).toBeVisible()
  await button('返回').click()
  const touch = await putFingerOn(button(/新同事.*有消息未发出/))
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await touch.lift()
  await button('确定').click()
  await expect.element(button(/有消息未发出/)).not.toBeInTheDocument()
})

test('a tap on another conversation opens it although the previous one still loads', async () => {
  await hospital.hold('GetHuiZhenXXList')
  open('html/IM/IMLiaoTianLB_win')
  await tap(/等3人/, /旧病历/)
  await expect.poll(() => topWindow().name).toBe('IMLiaoTianPrivate_win')
  for (const callIndex of [0, 1]) await hospital.release('GetHuiZhenXXList', callIndex)
  await chat.getTotalUnreadCount()
  expect(topWindow().name).toBe('IMLiaoTianPrivate_win')
  await hospital.hold('GetHuiZhenXXList', 0)
})

test('a discussion opens although nothing answers whether it belongs to a consultation', async () => {
  await hospital.hold('GetHuiZhenXXList')
  open('html/IM/IMLiaoTianLB_win')
  await button(/周会/).click()
  await expect.poll(() => topWindow().name, { timeout: 5000 }).toBe('IMLiaoTianGroup_win')
  for (const callIndex of [0, 1]) await hospital.release('GetHuiZhenXXList', callIndex)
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
  const touch = await putFingerOn(button(/旧病历/))
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await touch.lift()
  await button('确定').click()
  await expect.element(button(/旧病历/)).not.toBeInTheDocument()
  expect(topWindow().name).toBe('IMLiaoTianLB_win')
})

test('a word that the keyboard has not finished is sent too', async () => {
  openChat(headId)
  const field = screen.getByRole('textbox', { name: '消息内容' })
  await field.fill('每日一次，每次5')
  await cdp().send('Input.imeSetComposition', { text: 'mg', selectionStart: 2, selectionEnd: 2 })
  await button('发送').click()
  await expect.element(field).toHaveValue('')
  await expect.poll(() => shownTexts().at(-1)).toContain('每日一次，每次5mg')
})

test('a row that was held but not removed opens with Enter', async () => {
  await sendTextAs(headId, privateChatWith(myId), '交班了')
  open('html/IM/IMLiaoTianLB_win')
  const row = button(/交班了/)
  const touch = await putFingerOn(row)
  await expect.element(screen.getByText('是否删除该会话？')).toBeVisible()
  await touch.lift()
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
  await sendTextAs(headId, privateChatWith(myId), '晚安')
  open('html/IM/IMLiaoTianLB_win')
  await expect.element(button(/23:50\s*晚安/)).toBeVisible()
  await resumeAt('2036-03-05T07:30')
  await expect.element(button(/03\/04\s*晚安/)).toBeVisible()
})
