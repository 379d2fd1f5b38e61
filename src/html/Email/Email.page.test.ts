import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { writeMail } from '@/kit/mail/mail'
import { downLoad } from '@/kit/media/attachments'
import { init_GetTongXunLu } from '@/script/start/staffCaches'
import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { answerNext } from '@/shell/testAnswers'
import { isWindowOpen } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button, fill, tab, tap } from '../../../test/screen'
import { routeByPushKind } from '../parts/pushKinds'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)
await init_GetTongXunLu()

async function answerPrompt(password: string) {
  await screen.getByRole('alertdialog').getByLabelText('请输入工资密码：').fill(password)
  await button('确定').click()
}

const openPayrollFrom = {
  list: () => button(/上月工资条/).click(),
  push: async () => void routeByPushKind.新邮件推送.open!({ 邮件ID: 2 })
}

test.each([
  ['list', undefined],
  ['push', undefined],
  ['list', { ZhuangTai: 1 }],
  ['list', {}]
] as const)(
  'a payroll mail from the %s stays closed after a wrong password (answer: %j)',
  async (source, answer) => {
    open('html/Email/EmailContainer')
    if (answer) await hospital.answer('GetYouXiangMM', answer)
    await openPayrollFrom[source]()
    await answerPrompt('000000')
    await answerMessage('密码错误！')
    expect(isWindowOpen('EmailDetial_win')).toBe(false)
  }
)

test.each(['list', 'push'] as const)('a payroll mail from the %s opens with its password', async source => {
  open('html/Email/EmailContainer')
  await openPayrollFrom[source]()
  await answerPrompt('888888')
  await expect.element(screen.getByText('实发合计')).toBeVisible()
})

test('a document is previewed as pages, and downloaded again on iOS only', async () => {
  const tapInFileMenu = async (fileName: string, entryTitle: string) => {
    await button(`附件：${fileName}`).click()
    await button(entryTitle).click()
  }
  open('html/Email/EmailDetial_win', { emailId: '1' })
  await tapInFileMenu('整改措施填写说明.txt', '预览')
  await answerMessage('该文件格式暂不支持预览')
  await hospital.answer('GetFuJianTPList', [])
  await tapInFileMenu('会议纪要.pdf', '预览')
  await answerMessage('预览失败，请下载查看')
  await tapInFileMenu('会议纪要.pdf', '预览')
  await expect.element(screen.getByAltText('第 2 页')).toHaveAttribute('src')

  const downloadIds = new Set<string>()
  for (const [platform, downloadCount] of [
    ['android', 1],
    ['android', 1],
    ['ios', 2]
  ] as const) {
    await button('返回').click()
    system.platform = platform
    await tapInFileMenu('会议纪要.pdf', '下载')
    await expect.element(button(/^会议纪要_m1f1\.pdf [\d.]+k$/)).toBeVisible()
    expect(downloadIds.add(downloads.list()[0].id).size).toBe(downloadCount)
  }
})

test('attachments with the same name, from addresses with the same ending, are saved as two files', async () => {
  const addresses = ['甲', '乙'].map(text => `data:text/plain,${encodeURIComponent(text)}/1.jpg`)
  for (const address of [...addresses, ...addresses]) await downLoad(address, '假条.jpg')
  const readSavedTexts = () =>
    Promise.all(downloads.list().map(async ({ savePath }) => (await files.read(savePath))?.text()))
  await expect.poll(async () => (await readSavedTexts()).slice(0, 2)).toEqual(['乙/1.jpg', '甲/1.jpg'])
})

test('a mail with a picture survives a failed send and arrives as it was typed', async () => {
  await files.write('image/wound.jpg', new Blob(['picture'], { type: 'image/jpeg' }))
  open('html/Email/EmailContainer')
  await tab('发件箱').click()
  await expect.element(button(/下月调班申请/)).toBeVisible()
  await tap('编辑', '发送')
  await answerMessage('请选择收件人。')

  await button(/收件人/).click()
  for (const searchText of ['顾明哲', '1001']) {
    await screen.getByPlaceholder('输入工号或姓名查找').fill(searchText)
    await button('顾明哲 1001').click()
  }
  await button('确定').click()
  await screen.getByLabelText('主题：').fill('换药')
  await screen.getByPlaceholder('请输入内容').fill('钾<3.5 且 a<b 钠>145\n请复查')
  await button(/图片/).click()
  answerNext('picture', files.toLocalPath('image/wound.jpg'))
  await tap('添加图片', '相册')
  await expect.element(button('查看图片 1')).toBeVisible()
  await button('返回').click()

  await hospital.fail('SendYouJianWithFJ', { refuse: '系统繁忙' })
  await button('发送').click()
  await answerMessage('系统繁忙')
  await button('发送').click()
  await answerMessage('邮件发送成功。')
  await expect.element(button(/换药/)).toBeVisible()
  expect((await hospital.calls('SendYouJianWithFJ'))[1]).toMatchObject({
    ShouJianRID: '1001',
    ShouJianRXM: '顾明哲'
  })

  await signIn(accounts.head)
  open('html/Email/EmailContainer')
  await button(/换药/).click()
  await expect.element(button('附件：图片1.jpg')).toBeVisible()
  expect(document.querySelector<HTMLElement>('article .body')!.innerText).toBe('钾<3.5 且 a<b 钠>145\n请复查')
})

test('a mail begun from a contact card leaves a half-written one as it is', async () => {
  const sendMail = async (subject: string) => {
    await screen.getByLabelText('主题：').last().fill(subject)
    await fill('请输入内容', `${subject}的内容`)
    await tap('发送')
    await answerMessage('邮件发送成功。')
  }
  await signIn(accounts.wardDoctor)
  const previousCount = (await hospital.calls('SendYouJianWithFJ')).length
  open('html/Email/EmailContainer')
  await tap('编辑', /收件人/)
  await fill('输入工号或姓名查找', '1001')
  await tap('顾明哲 1001', '确定')
  await fill('请输入内容', '会诊安排')
  writeMail({ EmailReviceId: 1002, EmailReviceName: '陆雅楠' })
  await sendMail('交班')
  await expect.element(screen.getByPlaceholder('请输入内容')).toHaveValue('会诊安排')
  await sendMail('会诊')
  const sentMails = (await hospital.calls('SendYouJianWithFJ')).slice(previousCount)
  expect(sentMails.map(({ ZhuTi, ShouJianRID }) => [ZhuTi, ShouJianRID])).toEqual([
    ['交班', '1002'],
    ['会诊', '1001']
  ])
})

test("scripts in a colleague's mail never run", async () => {
  await hospital.answer('GetYouJianNR', [{ YouJianNR: '<p>请查收</p><img src="x" onerror="alert(1)">' }])
  open('html/Email/EmailDetial_win', { emailId: '1' })
  await expect.element(screen.getByText('请查收', { exact: true })).toBeVisible()
  expect(document.querySelector('[onerror]')).toBeNull()
})

test('a colleague is found by pinyin or name, and a mail from the card has no earlier pictures', async () => {
  const people = [
    { XingMing: '张三', PinYinMa: 'ZS', ZhiGongID: 1002, YongHuID: '', GongZuoDH: '6001', GeRenDH: '6002' },
    { XingMing: '李四', PinYinMa: null }
  ]
  await files.write('Contacts.txt', JSON.stringify(people))
  storage.set('YouJianFJID', '5001')
  open('html/Contacts/SearchPerson_win')
  const shownNames = () =>
    screen
      .getByRole('listitem')
      .elements()
      .map(row => row.textContent.slice(0, 2))
  for (const [searchText, expectedNames] of [
    ['四', ['李四']],
    [' ', []],
    ['z s', ['张三']]
  ] as const) {
    await screen.getByPlaceholder('请输入姓名').fill(searchText)
    await expect.poll(shownNames).toEqual(expectedNames)
  }

  await button(/张三/).click()
  await expect.element(button(/^座机\s*6001$/)).toBeVisible()
  await expect.element(button(/^电话\s*6002$/)).toBeVisible()
  await button('发消息').click()
  await answerMessage('该用户未注册APP，无法与其即时通讯')
  await button('发邮件').click()
  await screen.getByLabelText('主题：').fill('交班')
  await screen.getByPlaceholder('请输入内容').fill('无特殊')
  expect(button(/收件人/).query()).toBeNull()
  await button('发送').click()
  await answerMessage('邮件发送成功。')
  expect((await hospital.calls('SendYouJianWithFJ')).at(-1)).toMatchObject({
    ShouJianRID: '1002',
    FuJianID: ''
  })
})

test('a hospital with campuses lists the departments of each', async () => {
  await signIn('13800000009')
  open('html/Contacts/ContactsList_win')
  await tap('桐川院区', '肿瘤科(12)')
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  expect(await hospital.calls('GetTongXunLKSRY')).toEqual([{ KeShiID: '10030101', JiGouDM: '000902' }])
})

test('people can be searched although the directory failed to load at the start', async () => {
  await signIn(accounts.wardDoctor)
  storage.remove('ContactsCached')
  await files.remove('Contacts.txt')
  await hospital.fail('GetTongXunLu', { refuse: '系统维护中' })
  open('html/Contacts/SearchPerson_win')
  await answerMessage('系统维护中')
  await screen.getByPlaceholder('请输入姓名').fill('林知远')
  await button('加载失败，点击重试').click()
  await expect.element(button(/林知远/)).toBeVisible()
})
