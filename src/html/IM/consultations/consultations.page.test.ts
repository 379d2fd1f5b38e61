import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import { getCurrentDate } from '@/script/dates'
import type { ListedPatient } from '@/script/rows/patientLists'
import { session } from '@/script/session'
import { rongCloud } from '@/script/start/chat'
import { init_GetYongHuKS } from '@/script/start/staffCaches'
import { chat } from '@/shell/chat'
import { storage } from '@/shell/storage'
import { closeWindow, openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, flashes, lastButton, row, tab, tap } from '../../../../test/screen'
import { routeByPushKind } from '../../parts/pushKinds'
import { openPeoplePicker } from '../parts/picker'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)
await init_GetYongHuKS()
rongCloud()

const tick = (name: string) => screen.getByRole('checkbox', { name }).click()
async function switchView(name: string) {
  await screen.elementLocator(document.querySelector('[data-window=HuiZhenJL_win] .bar button')!).click()
  await screen.getByRole('dialog').getByRole('button', { name }).click()
}
async function readMenuText() {
  await expect.element(button('会诊信息')).toBeVisible()
  return screen
    .getByRole('dialog')
    .getByRole('button')
    .elements()
    .map(entry => entry.textContent.trim())
    .join(' ')
}

test('a consultation needs two colleagues', async () => {
  open('html/Message/HuiZhenList_win')
  await tab('已完成').click()
  await tab('进行中').click()
  await tap('新增', '心血管内科', /周建国/, /^普外科/)
  await tick('梁书恒')
  await button('确认').click()
  await answerMessage('请选择多个医生进行会诊！')
  await tap('返回', /^心血管内科/)
  await tick('顾明哲')
  expect(screen.getByRole('checkbox', { name: '林知远' }).query()).toBeNull()
})

test('a consultation opens its chat once it is applied for', async () => {
  await tap('返回', '确认')
  await screen.getByPlaceholder('请输入会诊要求目的').fill('评估手术')
  // Another consultation, begun from a push in between, must not change where this one's chat returns to.
  storage.set('聊天发起win', 'InPatientDetail_win+')
  await button('申请').click()
  await expect.element(screen.getByRole('heading', { name: '梁书恒、顾明哲、林知远等3人' })).toBeVisible()
  expect(await hospital.calls('chat.create')).toHaveLength(1)
  expect(await hospital.calls('SaveYYHuiZhenSQD')).toMatchObject([
    {
      YaoQiuMD: '评估手术',
      HuiZhenYQRQ: getCurrentDate(),
      HuiZhenRList: [{ YongHuXM: '梁书恒' }, { YongHuGH: '1001' }]
    }
  ])

  storage.set('婴儿ID', 'of a newborn before')
  await button(/已选患者：♂周建国\(68岁\)/).click()
  expect([storage.get('病人姓名'), storage.get('婴儿ID')]).toEqual(['周建国', '0'])
  await button('返回').click()
})

test('only new members are added, also on a second try after a failure', async () => {
  // The chat has requested its members' names.
  await expect.poll(() => hospital.calls('GetRongYunUserInfo')).toHaveLength(1)
  await hospital.fail('GetRongYunUserInfo', { refuse: '系统维护中' })
  await button('聊天信息').click()
  await answerMessage('系统维护中')
  expect(button('添加成员').query()).toBeNull()
  await button('加载失败，点击重试').click()
  await expect.element(screen.getByRole('listitem', { name: '顾明哲' })).toBeVisible()
  await hospital.fail('chat.add', { cut: true })
  await hospital.fail('SaveHuiZhenXX', { refuse: '系统繁忙' })
  for (const isRefused of [true, false]) {
    await button('添加成员').click()
    await button(/^心血管内科/).click()
    for (const name of ['顾明哲', '陆雅楠']) await tick(name)
    await button('确认').click()
    if (isRefused) await answerMessage('讨论组添加成员失败')
  }
  await answerMessage('系统繁忙')
  await answerMessage('尚未登记为会诊参与人', '重试')
  await expect.element(screen.getByRole('listitem', { name: '陆雅楠' })).toBeVisible()
  expect((await hospital.calls('chat.add')).map(args => args[1])).toEqual([['0020_1002'], ['0020_1002']])
  expect(button('删除并退出').query()).toBeNull()
  await tap('返回', '返回')
  expect(topWindow().name).toBe('HuiZhenList_win')
})

test("the creator's summary survives a look at the others' records, and finishing moves the row", async () => {
  const colleague = await hospital.signIn(accounts.head)
  const [{ HuiZhenSQDID }] = await colleague.ask('API_BingRenYW.svc/GetHuiZhenXXList', { HuiZhenZT: 0 })
  await colleague.ask('API_BingRenYW.svc/UpdateHuiZhenXX', { HuiZhenSQDID, HuiZhenYJ: '<p>可以手术</p>' })

  await row('周建国').getByRole('button', { name: '操作' }).click()
  expect(await readMenuText()).toBe('取消会诊 会诊信息 会诊记录 完成会诊 取消')
  await button('会诊记录').last().click()
  await screen.getByRole('textbox').fill('择期手术')
  await switchView('会诊记录')
  await expect.element(screen.getByText('可以手术')).toBeVisible()
  await expect.element(screen.getByText(/会诊参与人员：4\s+\|\s+已完成记录人员：1/)).toBeVisible()
  // The unsaved text is kept as a draft, in case the phone ends the app.
  const hasDraft = () => storage.keys().some(key => key.startsWith('typed '))
  await expect.poll(hasDraft).toBe(true)
  await switchView('我的会诊总结')
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('择期手术')
  await button('完成').click()
  await expect.element(screen.getByText('保存会诊意见成功')).toBeVisible()
  expect(hasDraft()).toBe(false)

  const saveOnOtherDevice = (HuiZhenYJ: string) =>
    appService.post('UpdateHuiZhenXX', { HuiZhenSQDID, YongHuGH: session('ZhiGongID'), HuiZhenYJ })
  const showRecordsAndReturn = async () => {
    await switchView('会诊记录')
    await expect.element(screen.getByText('可以手术')).toBeVisible()
    await switchView('我的会诊总结')
  }
  await saveOnOtherDevice('择期手术，停用抗凝')
  await showRecordsAndReturn()
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('择期手术，停用抗凝')
  await screen.getByRole('textbox').fill('急诊手术')
  await saveOnOtherDevice('青霉素过敏')
  await showRecordsAndReturn()
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('急诊手术')
  await button('完成').click()
  await answerMessage('其他设备：青霉素过敏', '都保留')
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('青霉素过敏急诊手术')
  await flashes('保存会诊意见成功')
  await saveOnOtherDevice('择期手术')
  await button('返回').click()

  await row('周建国').getByRole('button', { name: '操作' }).click()
  await button('完成会诊').click()
  await answerMessage('确定要完成会诊吗？')
  await expect.element(row('周建国')).not.toBeInTheDocument()
  await tab('已完成').click()
  await row('周建国').getByRole('button', { name: '会诊记录' }).click()
  await expect.element(screen.getByText('择期手术')).toBeVisible()
  expect(button('完成').query()).toBeNull()
})

test('an opinion that was saved as plain text keeps its lines and signs in the editor', async () => {
  await hospital.answer('GetHuiZhenJLList', [{ HuiZhenYJ: '如Hb<Hct/3则复查\n明日再看' }])
  open('html/Message/HuiZhenJL_win', { item: { HuiZhenSQDID: 1, HuiZhenZT: 0 } })
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('如Hb<Hct/3则复查明日再看')
  expect(screen.getByRole('textbox').element().querySelectorAll('br')).toHaveLength(1)
})

test('leaving an unsaved opinion asks first', async () => {
  await screen.getByRole('textbox').fill('建议转科')
  await button('返回').click()
  await expect.element(screen.getByText('会诊意见尚未保存，确定要返回吗？')).toBeVisible()
  await button('取消').click()
  await expect.element(screen.getByRole('textbox')).toHaveTextContent('建议转科')
  await button('返回').click()
  await button('确定').click()
  await expect.poll(() => topWindow().name).not.toBe('HuiZhenJL_win')
})

test('the list of chats names the patient of a consultation, and opens its chat as a consultation', async () => {
  open('html/IM/IMLiaoTianLB_win')
  await button(/会诊患者：/)
    .first()
    .click()
  await expect.element(button(/已选患者：/)).toBeVisible()
  await button('聊天信息').click()
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  expect(button('删除并退出').query()).toBeNull()
})

test('colleagues who have never used the app are chosen one by one', async () => {
  const createColleague = (ZhiGongGH: string, XingMing: string) => ({
    YongHuID: '',
    HospitalID: '0020',
    ZhiGongGH,
    XingMing
  })
  await hospital.answer('GetTongXunLKSRY', [createColleague('1', '甲'), createColleague('2', '乙')])
  storage.set('IMselectPeople', [])
  open('html/IM/IMYongHuLB_win', {})
  await tick('甲')
  await expect.element(screen.getByText('已选择：1人')).toBeVisible()
  await expect.element(screen.getByRole('checkbox', { name: '乙' })).not.toBeChecked()
  await tick('乙')
  await expect.element(screen.getByText('已选择：2人')).toBeVisible()
})

test('a request that did not load can be asked for again', async () => {
  await hospital.fail('GetYYHuiZhenSQD', { refuse: '系统繁忙' })
  open('html/Message/HuiZhenList_win')
  await tap('操作', '会诊信息')
  await answerMessage('系统繁忙')
  await tap('加载失败，点击重试')
  await expect.element(button('患者病历详情')).toBeVisible()
})

test('a participant leaves consultation and discussion', async () => {
  open('html/Message/HuiZhenList_win')
  await button('操作').last().click()
  expect(await readMenuText()).toBe('退出会诊 会诊信息 会诊记录 取消')
  await button('退出会诊').click()
  await answerMessage('确定要退出会诊吗？')
  await expect.poll(() => button('操作').all()).toHaveLength(1)
  await expect.poll(() => hospital.calls('chat.quit')).toHaveLength(1)
})

test('a plain request is accepted once, and not by the one who made it', async () => {
  const firstRequest = () => button(/的会诊申请单/).first()
  open('html/MyCustom/HuiZhen_win')
  await firstRequest().click()
  await expect.element(button('患者病历详情')).toBeVisible()
  expect(button('接收').query()).toBeNull()
  await button('返回').click()

  await tab('向我发起').click()
  await tap(/的会诊申请单 \D/, '接收')
  await answerMessage('接收成功')
  await expect.poll(() => hospital.calls('GetHuiZhenList')).toHaveLength(4)
  await expect.poll(() => document.querySelector('[aria-busy=true]')).toBeNull()
  await button(/的会诊申请单 \D/).click()
  await expect.element(screen.getByText('接收人')).toBeVisible()
  expect(button('接收').query()).toBeNull()
})

test('a consultation begun from a push has all facts of its patient, and the chat below keeps its draft', async () => {
  const field = screen.getByRole('textbox', { name: '消息内容' })
  open('html/Message/HuiZhenList_win')
  await tap('会诊沟通')
  await field.fill('写了一半')

  routeByPushKind.血糖危急值.open!({ BingRenID: '2601001', BingRenXM: '周建国', DangQianCW: '01' })
  await expect.element(screen.getByRole('tab', { name: '医嘱' })).toBeVisible()
  await tap('更多', '发起会诊')
  await expect.element(button(/已选患者：周建国\s+\|\s+01/)).toBeVisible()
  await tap(/^心血管内科/)
  for (const name of ['顾明哲', '陆雅楠']) await tick(name)
  await tap('确认')
  await expect.element(screen.getByText('68岁')).toBeVisible()
  await tap('申请')
  await expect.element(field).toHaveValue('')
  expect((await hospital.calls('SaveYYHuiZhenSQD')).at(-1)).toMatchObject({
    BingRenXB: '男',
    BingRenNL: '68岁',
    BingRenBAH: '00010013',
    BingRenRYRQ: expect.stringMatching(/^\d{4}-/),
    LinChuangZD: expect.stringContaining('2型糖尿病')
  })
  await tap('返回', '返回')
  await expect.element(field).toHaveValue('写了一半')
})

test('a consultation about a patient in another department has the day of admission', async () => {
  const doctor = await hospital.signIn(accounts.wardDoctor)
  const queryParams = { KaiShiSJ: '2000-01-01', JieShuSJ: '2100-01-01', HuiZhenKS: '10010101' }
  const rows = await doctor.ask<ListedPatient[]>('API_BingRenYW.svc/GetHuiZhenBRList', queryParams)
  const BingRenXX = rows.find(({ KeShiID }) => KeShiID !== queryParams.HuiZhenKS)
  open('html/IM/IMHuiZhenXX_win', { conversation: { ID: 'D1', userName: '会诊' }, BingRenXX })
  await expect.element(screen.getByText(/^\d{4}-\d\d-\d\d \d\d:\d\d/)).toBeVisible()
})

test('a consultation can be begun although the list of the patient’s department is refused', async () => {
  await hospital.fail('GetZhuYuanBRList', { refuse: '无权查看该病区' }, 1)
  const BingRenXX = { BingRenID: '7', BingRenXM: '李萍', KeShiID: '99' }
  open('html/IM/IMHuiZhenXX_win', { conversation: { ID: 'D1', userName: '会诊' }, BingRenXX })
  const getRequestedDepartmentIds = async () =>
    (await hospital.calls('GetZhuYuanBRList')).map(({ KeShiID }) => KeShiID)
  // After the refusal, those of the doctor's own departments are requested.
  await expect.poll(async () => (await getRequestedDepartmentIds()).join()).toMatch(/99,\d/)
})

test('a newborn is not sent as its mother, whose admission it shares, and typed words stay', async () => {
  const mother = { BingRenID: '7', BingRenXM: '李萍', XingBie: '女', NianLing: '29岁', RuYuanZD: '足月妊娠' }
  const child = { ...mother, BingRenXM: '李萍之子', XingBie: '男', NianLing: '2天', RuYuanZD: '新生儿黄疸' }
  await hospital.answer('GetZhuYuanBRXX', [mother], 2)
  await hospital.answer('GetZhuYuanBRList', [mother, child])
  await hospital.fail('GetZhuYuanBRXX', { refuse: '系统繁忙' }, 1)
  const BingRenXX = { BingRenID: '7', BingRenXM: '李萍之子', XingBie: null }
  open('html/IM/IMHuiZhenXX_win', { conversation: { ID: 'D1', userName: '会诊' }, BingRenXX })
  await answerMessage('系统繁忙')
  await screen.getByPlaceholder('请输入病情摘要').fill('嗜睡')
  await tap('加载失败，点击重试')
  await expect.element(screen.getByPlaceholder('请输入临床诊断')).toHaveValue('新生儿黄疸')
  await tap('申请')
  const expectedFields = { BingRenXB: '男', BingRenNL: '2天', BingQingZY: '嗜睡' }
  await expect
    .poll(async () => (await hospital.calls('SaveYYHuiZhenSQD')).at(-1))
    .toMatchObject(expectedFields)
})

test('a draft is restored the day after the app ended, and joined to text typed after a failed load', async () => {
  const child = { BingRenXM: '何苗之女', RuYuanZD: '早产儿' }
  const field = (name: string) => screen.getByPlaceholder(`请输入${name}`)
  const openRequest = (BingRenXX: object) =>
    open('html/IM/IMHuiZhenXX_win', { conversation: { ID: 'D1', userName: '会诊' }, BingRenXX })
  await hospital.answer('GetZhuYuanBRXX', [], 2)
  await hospital.answer('GetZhuYuanBRList', [])
  openRequest({ ...child, BingRenID: '8', NianLing: '3天' })
  await field('病情摘要').fill('吃奶差')
  await field('临床诊断').fill('早产儿，败血症？')
  await field('会诊要求目的').fill('协助诊治')
  const getDraftKeys = () => storage.keys().filter(key => key.startsWith('typed '))
  await expect.poll(() => JSON.stringify(storage.get(getDraftKeys()[0]!))).toContain('协助诊治')
  const [draftKey] = getDraftKeys() as [`typed ${string}`]
  const olderDraft = { ...storage.get(draftKey)!, at: Date.now() - 3_600_000 }
  open('empty')
  storage.set(draftKey, olderDraft)

  await hospital.fail('GetZhuYuanBRXX', { refuse: '系统繁忙' }, 1)
  openRequest({ ...child, BingRenID: 8, NianLing: '4天' })
  await answerMessage('系统繁忙')
  await field('病情摘要').fill('嗜睡')
  await field('会诊要求目的').fill('协助诊治')
  await tap('加载失败，点击重试')
  await answerMessage('已恢复上次离开时的内容')
  await expect.element(field('病情摘要')).toHaveValue('吃奶差\n嗜睡')
  await expect.element(field('临床诊断')).toHaveValue('早产儿，败血症？')
  await expect.element(field('会诊要求目的')).toHaveValue('协助诊治')
})

test('the facts of a newborn come from the ward’s row, not from the shared admission, whatever the name', async () => {
  const child = { BingRenID: '7', BingRenXM: '李萍大双', NianLing: '3天', RuYuanZD: '新生儿黄疸' }
  await hospital.answer('GetZhuYuanBRXX', [{ XingBie: '女', NianLing: '29岁', RuYuanZD: '足月妊娠' }])
  await hospital.answer('GetZhuYuanBRList', [child])
  const BingRenXX = { BingRenID: '7', BingRenXM: '李萍大双' }
  open('html/IM/IMHuiZhenXX_win', { conversation: { ID: 'D1', userName: '会诊' }, BingRenXX })
  await expect.element(screen.getByPlaceholder('请输入临床诊断')).toHaveValue('新生儿黄疸')
})

test('an opinion can be written from the chat although the request lacks state and creator', async () => {
  open('html/Message/HuiZhenList_win')
  await tap('会诊沟通')
  await hospital.answer('GetYYHuiZhenSQD', [{ HuiZhenZT: null, ChuangJianRID: null }])
  await tap('操作', '会诊记录')
  await expect.element(screen.getByRole('textbox', { name: '请输入会诊意见' })).toBeVisible()
  await expect.element(button('我的会诊总结')).toBeVisible()
})

test('a patient of unknown sex has no sign for man or woman', async () => {
  await hospital.answer('GetHuiZhenXXList', [{ BingRenXM: '甲', BingRenXB: null, HuiZhenZT: 0 }])
  open('html/Message/HuiZhenList_win')
  await expect.element(row('甲')).toBeVisible()
  expect(row('甲').getByRole('img', { name: /男|女/ }).query()).toBeNull()
})

test('a chat that loads late opens only once the window opened by a push is closed', async () => {
  open('html/Message/HuiZhenList_win')
  await hospital.hold('chat.discussion', 1)
  await tap('会诊沟通')
  openWindow({ page: 'empty', animation: 'none' })
  await hospital.release('chat.discussion', 0)
  // Answers come in order, so the chat's has come too.
  await chat.getTotalUnreadCount()
  expect(topWindow()!.name).toBe('empty')
  closeWindow('empty')
  await expect.poll(() => topWindow()!.name).toBe('IMLiaoTianGroup_win')
})

test('of two chats that were tapped only the later one opens', async () => {
  open('html/Message/HuiZhenList_win')
  await hospital.hold('chat.discussion', 1)
  for (const index of [0, 1]) await button('会诊沟通').nth(index).click()
  await expect.poll(() => topWindow().name).toBe('IMLiaoTianGroup_win')
  await hospital.release('chat.discussion', 0)
  await chat.getTotalUnreadCount()
  await lastButton('返回').click()
  await chat.getTotalUnreadCount()
  expect(topWindow().name).toBe('HuiZhenList_win')
})

test('colleagues stay chosen although a consultation about somebody else was begun meanwhile', async () => {
  storage.set('IMselectPeople', [])
  open('html/IM/IMYongHuLB_win', { keshiID: '10010101', type: '会诊', BingRenXX: { BingRenID: '2601001' } })
  for (const name of ['顾明哲', '陆雅楠']) await tick(name)
  storage.set('IMselectPeople', [])
  await tap('确认', '申请')
  await expect.element(screen.getByRole('heading', { name: '顾明哲、陆雅楠、林知远等3人' })).toBeVisible()
  expect((await hospital.calls('SaveYYHuiZhenSQD')).at(-1)!.HuiZhenRList).toHaveLength(2)
})

test('a second consultation about the same patient begins with nobody chosen', async () => {
  for (let attempt = 0; attempt < 2; attempt++) {
    openPeoplePicker({ type: '会诊', BingRenXX: { BingRenID: '2601001' } })
    await tap(/^心血管内科/)
    await expect.element(screen.getByRole('checkbox', { name: '顾明哲' })).not.toBeChecked()
    await tick('顾明哲')
  }
})

test('if the creation of a group gets no answer, the user is told that it may exist', async () => {
  const { send } = WebSocket.prototype
  const sendSpy = vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, data) {
    send.call(this, data)
    if (String(data).includes('"create"')) this.close()
  })
  const previousCount = (await hospital.calls('chat.create')).length
  storage.set('IMselectPeople', [])
  open('html/IM/IMYongHuKeShiLB_win')
  await tap(/^心血管内科/)
  for (const name of ['顾明哲', '陆雅楠']) await tick(name)
  await tap('确认')
  await answerMessage('讨论组可能已创建')
  sendSpy.mockRestore()
  expect(await hospital.calls('chat.create')).toHaveLength(previousCount + 1)
})
