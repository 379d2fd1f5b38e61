import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { partyAddress } from '@/html/MyCustom/party/parts/partyAddress'
import { getMoKuaiUrl } from '@/kit/modules/modules'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from './app'
import { twoCampuses } from './lists'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()
const sees = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
const rows = () =>
  [...document.querySelectorAll('[role=listitem]')].map(row => row.textContent.replace(/\s/g, ''))
const tab = (name: string) => screen.getByRole('tab', { name }).click()

test('a drug search without a match leaves the categories, unless one with matches took their place', async () => {
  open('html/MyCustom/YaoPinZd_win')
  async function search(text: string) {
    await screen.getByPlaceholder('请输入药品名称或者拼音码搜索').fill(text)
    await button('搜索').click()
    await expect.poll(() => hospital.calls('GetYaoPinList')).toContainEqual({ PinYinMa: text.toLowerCase() })
  }
  await search('没有')
  await sees('抗感染药')
  await search('AMXL')
  await expect.poll(rows).toEqual([expect.stringContaining('阿莫西林胶囊')])
  await search('也没有')
  await expect.poll(rows).toEqual([])
  await button('清除').click()

  await button('心血管系统药').click()
  await button('抗血栓药').click()
  await screen.getByPlaceholder('请输入药品名称搜索').fill('阿司')
  await expect.element(button(/氯吡格雷/)).not.toBeInTheDocument()
  await hospital.answer('GetYaoPinXQ', [
    { Key: '用量', Value: '体重&ge;50kg' },
    { Key: '禁忌', Value: 'ALT<ULN三倍者除外' }
  ])
  await button(/^阿司匹林/).click()
  await sees('体重≥50kg')
  await sees('ALT<ULN三倍者除外')
})

test('subscriptions narrow the news, and a late check does not undo a favourite', async () => {
  open('html/YiXueZiXun/yxzx_Main_win')
  await button('新增').click()
  await button('药学').click()
  await expect.element(button('药学')).toHaveAttribute('aria-pressed', 'true')
  await button('订阅').click()
  await expect.element(button('已订阅')).toBeVisible()
  await button('已订阅').click()
  await sees('取消订阅成功')
  await button('返回').click()
  await tab('学术')
  await hospital.hold('ExistShouCangXX')
  await hospital.answer('ExistShouCangXX', null)
  await button(/^抗菌药物使用72小时/).click()
  expect(rows().filter(row => row.includes('肌钙蛋白'))).toEqual([])
  await button('收藏').click()
  await sees('收藏成功')
  await hospital.release('ExistShouCangXX', 0)
  await sees('对照培养结果')
  await button('取消收藏').click()
  await expect.poll(() => hospital.calls('CancelShouCangNR')).toHaveLength(1)
})

test('a short page ends a list of notices; an item shows its text and the pages of its attachment', async () => {
  open('html/MyCustom/ZhiBanXXListContainer')
  await sees('已经是最后一条数据了！')
  await button(/^下月总值班表/).click()
  await sees('请核对本人班次')
  expect(topWindow().name).toBe('ZhiBanXXListDetailContainer')
  await button(/调班须知/).click()
  await button('预览').click()
  await sees('文件预览')
  expect(await hospital.calls('GetZhiBanLB')).toEqual([{ DangQianYe: 1 }])

  open('html/MyCustom/ZhuanJiaMZYLB_win')
  await sees('专家门诊实行预约挂号')
})

test('a quiz is handed in once, after a failure again, and joins the records', async () => {
  open('html/MyCustom/KaoShiFLList_win')
  await button('心肺复苏').click()
  for (const option of ['A. 60至80', 'C. 100至120', 'C. 无脉性室速', 'A. 心室颤动'])
    await screen.getByLabelText(option).click()
  async function submit(answer: string) {
    await button('提交').click()
    await button('确定').click()
    await sees(answer)
    await button('确定').click()
  }
  await hospital.fail('SaveKaoShi', { refuse: '系统维护中' })
  await submit('系统维护中')
  await submit('提交成功,您本次答题得分为50')
  await button('提交').click()
  await sees('不能重复提交！')
  await button('确定').click()

  open('html/MyCustom/FenShuCK_win')
  await sees('答题次数：2次')
  expect(rows()[0]).toMatch(/^考试科目:心肺复苏答题时间:\d{4}\/\d\d\/\d{4}:\d\d分数:50$/)
})

test('the staff number for the party site is padded to whole blocks and holds for one day', () => {
  const value = (number: string, day: number) =>
    partyAddress('general', number, new Date(2026, 0, day)).split('=')[1]
  expect(value('1'.repeat(15), 1)).toMatch(/^[\da-f]{32}$/)
  expect(value('1'.repeat(16), 1)).toMatch(/^[\da-f]{64}$/)
  expect(value('1003', 1)).not.toBe(value('1003', 2))
})

test.each([
  [accounts.wardDoctor, '/garden?sn='],
  [twoCampuses, '/hemiaotai?zhigonggh=']
])('the party site of %s is at %s and knows who reads', async (phone, path) => {
  settings.partySite = settings.ownPartySite = `${hospital.address}outside/party/`
  await signIn(phone)
  open(getMoKuaiUrl('DangJianYDContainer'))
  const address = () => document.querySelector('iframe')?.src
  await expect.poll(address).toContain(path)
  expect(await (await fetch(address()!)).text()).toContain(`工号${session('ZhiGongID')}`)
})
