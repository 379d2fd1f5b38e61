import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getMoKuaiUrl } from '@/kit/modules/modules'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { accounts, startApp } from './app'
import { rows, twoCampusDoctor } from './lists'
import { button, flashes, isOnTop, shows, tab, tap } from './screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

test('a drug search without a match keeps the categories, unless an earlier search has replaced them', async () => {
  open('html/MyCustom/YaoPinZd_win')
  async function search(text: string) {
    await screen.getByPlaceholder('请输入药品名称或者拼音码搜索').fill(text)
    await tap('搜索')
    await expect.poll(() => hospital.calls('GetYaoPinList')).toContainEqual({ PinYinMa: text.toLowerCase() })
  }
  await search('没有')
  await shows('抗感染药')
  await search('AMXL')
  await shows('阿莫西林胶囊')
  expect(button('抗感染药').query()).toBeNull()
  await search('也没有')
  await expect.element(screen.getByRole('listitem')).not.toBeInTheDocument()
  await tap('清除')

  await tap('心血管系统药', '抗血栓药')
  await shows('氯吡格雷')
  await screen.getByPlaceholder('请输入药品名称搜索').fill('阿司')
  await expect.element(button(/氯吡格雷/)).not.toBeInTheDocument()
  await hospital.answer('GetYaoPinXQ', [
    { Key: '用量', Value: '体重&ge;50kg' },
    { Key: '禁忌', Value: 'ALT<ULN三倍者除外' },
    { Key: '减量', Value: `<table><tr>${'<td>1000mg</td>'.repeat(12)}</tr></table>` }
  ])
  await tap(/^阿司匹林/)
  await shows('体重≥50kg')
  await shows('ALT<ULN三倍者除外')
  await shows('1000mg')
  const dose = screen.getByText('1000mg').last().element()
  expect(dose.clientHeight, 'a dose stands on one line').toBeLessThan(32)
})

test('subscriptions narrow the news, and a late check does not undo a favourite', async () => {
  open('html/YiXueZiXun/yxzx_Main_win')
  await tap('新增', '药学')
  await expect.element(button('药学')).toHaveAttribute('aria-pressed', 'true')
  await tap('订阅')
  await expect.element(button('已订阅')).toBeVisible()
  await tap('已订阅')
  await flashes('取消订阅成功')
  await tap('返回')
  await tab('学术').click()
  await hospital.hold('ExistShouCangXX')
  await hospital.answer('ExistShouCangXX', null)
  await tap(/^抗菌药物使用72小时/)
  expect(rows().filter(row => row.includes('肌钙蛋白'))).toEqual([])
  await tap('收藏')
  await flashes('收藏成功')
  await hospital.release('ExistShouCangXX', 0)
  await shows('对照培养结果')
  await tap('取消收藏')
  await expect.poll(() => hospital.calls('CancelShouCangNR')).toHaveLength(1)
})

test('a short page ends a list of notices; an item shows its text and the pages of its attachment', async () => {
  open('html/MyCustom/ZhiBanXXListContainer')
  await flashes('已经是最后一条数据了！')
  await tap(/^下月总值班表/)
  await shows('请核对本人班次')
  await isOnTop('ZhiBanXXListDetailContainer')
  await tap(/调班须知/, '预览')
  await shows('文件预览')
  expect(await hospital.calls('GetZhiBanLB')).toEqual([{ DangQianYe: 1 }])

  open('html/MyCustom/ZhuanJiaMZYLB_win')
  await shows('专家门诊实行预约挂号')
})

test('a quiz is handed in once, after a failure again, and joins the records', async () => {
  open('html/MyCustom/KaoShiFLList_win')
  await tap('心肺复苏')
  for (const option of ['A. 60至80', 'C. 100至120', 'C. 无脉性室速', 'A. 心室颤动'])
    await screen.getByLabelText(option).click()
  async function submit(answer: string) {
    await tap('提交', '确定')
    await shows(answer)
    await tap('确定')
  }
  await hospital.fail('SaveKaoShi', { refuse: '系统维护中' })
  await submit('系统维护中')
  await submit('提交成功,您本次答题得分为50')
  await tap('提交')
  await shows('不能重复提交！')
  await tap('确定')

  open('html/MyCustom/FenShuCK_win')
  await shows('答题次数：2次')
  await expect.poll(() => rows()[0]).toMatch(/^考试科目:心肺复苏答题时间:\d{4}\/\d\d\/\d{4}:\d\d分数:50$/)
})

test.each([
  [accounts.wardDoctor, '/garden?sn='],
  [twoCampusDoctor, '/hemiaotai?zhigonggh=']
])('the party site of %s is at %s and is told who the user is', async (phone, path) => {
  settings.partySiteAddress = settings.hospital0009PartySiteAddress = `${hospital.address}outside/party/`
  await signIn(phone)
  open(getMoKuaiUrl('DangJianYDContainer'))
  const address = () => document.querySelector('iframe')?.src
  await expect.poll(address).toContain(path)
  expect(await (await fetch(address()!)).text()).toContain(`工号${session('ZhiGongID')}`)
})
