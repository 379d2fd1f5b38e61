import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getAddedDate } from '@/script/dates'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { closeWindow, openWindow, topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, recogniseAs, isOnTop, shows, tap } from '../../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const dayTab = (index: number) => screen.getByRole('tab').nth(index)
const dottedDayIndexes = () =>
  screen
    .getByRole('tab')
    .elements()
    .flatMap((tab, index) => (tab.textContent.includes('●') ? [index] : []))

test('the first room is found before its bookings are requested, and bookings of others are read-only', async () => {
  open('html/MyCustom/HuiYiListContainer')
  await tap('08:00 行政早交班')
  await shows('各职能部门负责人、总值班')
  expect(topWindow().name).toBe('HuiYiMessContainer')
  expect(await hospital.calls('GetHuiYiQK')).toEqual([{ HuiYiSID: 1 }])
  expect(await hospital.calls('GetHuiYiList')).toEqual([{ HuiYiSID: 1, HuiYiRQ: getAddedDate(0) }])
})

test('a room is booked for the chosen day unless it is taken; the booking is moved and deleted', async () => {
  open('html/MyCustom/HuiYiListContainer')
  await tap('行政楼三楼第一会议室')
  await screen.getByLabelText('住院部远程会诊中心').click()
  await expect.poll(dottedDayIndexes).toEqual([1])
  await dayTab(1).click()
  await tap('新增')
  await screen.getByPlaceholder('请输入会议主题...').fill('疑难病例讨论')
  async function turnWheel(fieldPattern: RegExp, time: string) {
    answerNext('wheel', time.split(':'))
    await tap(fieldPattern, '确定')
    await expect.element(button(fieldPattern)).toHaveTextContent(time)
  }
  await turnWheel(/^开始/, '10:30')
  await turnWheel(/^结束/, '12:05')
  await tap('保存')
  await shows('该时段已被“肺部肿瘤多学科讨论”预约')
  await hospital.answer('AddHuiYi', {}, 1)
  await tap('保存')
  await answerMessage('服务器没有说明结果')
  await turnWheel(/^开始/, '11:00')
  await tap('保存')
  await expect
    .poll(async () => (await hospital.calls('AddHuiYi')).at(-1)?.ChuangJianRID)
    .toBe(storage.get('YongHuID'))

  await tap('12:00 疑难病例讨论')
  answerNext('date', getAddedDate(8))
  await tap(/^日期/)
  await shows('只能预约1星期内')
  answerNext('date', getAddedDate(7))
  await tap(/^日期/)
  await tap('保存')
  await expect.poll(dottedDayIndexes).toEqual([1, 7])

  await dayTab(7).click()
  await tap('11:00 疑难病例讨论')
  await tap('删除会议')
  await isOnTop('HuiYiListContainer')
  await expect.poll(dottedDayIndexes).toEqual([1])
})

test('a booking is saved with the words that were being dictated', async () => {
  recogniseAs('停华法林五天')
  open('html/MyCustom/HuiYiAddContainer')
  await screen.getByPlaceholder('请输入会议主题...').fill('疑难病例讨论')
  await screen.getByRole('switch').click()
  await tap('语音输入', '保存')
  await expect
    .poll(async () => (await hospital.calls('AddHuiYi')).at(-1))
    .toMatchObject({ QuanTian: '1', HuiYiNR: '停华法林五天' })
})

test('a booking that could not be loaded has no form to save', async () => {
  await hospital.fail('GetHuiYiDetail', { status: 500 })
  open('html/MyCustom/HuiYiEditContainer', { HuiYiID: 99 })
  await tap('加载失败，点击重试')
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  await expect.element(screen.getByPlaceholder('请输入会议主题...')).not.toBeInTheDocument()
})

test('an edited booking stays as typed when the answer to another save is lost', async () => {
  storage.remove('当前会议室ID')
  const savedMeeting = { ZhuTi: '例会', HuiYiRQ: `/Date(${Date.now()}+0800)/`, QuanTian: '1' }
  await hospital.answer('GetHuiYiDetail', savedMeeting)
  open('html/MyCustom/HuiYiListContainer')
  await shows('行政早交班')
  openWindow({ page: 'html/MyCustom/HuiYiEditContainer', pageParam: { HuiYiID: 7 } })
  const subjectField = screen.getByPlaceholder('请输入会议主题...')
  await expect.element(subjectField).toHaveValue('例会')
  await subjectField.fill('疑难病例讨论')
  openWindow({ name: 'push', page: 'empty' })

  const callCounts = async () => [
    (await hospital.calls('GetHuiYiList')).length,
    (await hospital.calls('GetHuiYiDetail')).length
  ]
  const [listCount, detailCount] = await callCounts()
  sendEvent('unclearSave')
  await expect.poll(callCounts).toEqual([listCount + 1, detailCount])
  closeWindow('push')
  await expect.element(subjectField).toHaveValue('疑难病例讨论')
})

test('late answers neither undo a choice nor show a meeting under another room', async () => {
  storage.remove('当前会议室ID')
  for (const action of ['GetHuiYiShiList', 'GetHuiYiList']) await hospital.hold(action)
  const previousCount = (await hospital.calls('GetHuiYiShiList')).length
  open('html/MyCustom/HuiYiListContainer')
  await expect.poll(() => hospital.calls('GetHuiYiShiList')).toHaveLength(previousCount + 1)
  await dayTab(1).click()
  const roomButton = screen.getByRole('button', { expanded: false })
  await roomButton.click()
  await hospital.release('GetHuiYiShiList', 1)
  await screen.getByLabelText('住院部远程会诊中心').click()
  await hospital.release('GetHuiYiShiList', 0)
  await hospital.release('GetHuiYiList', 0)
  await shows('肺部肿瘤多学科讨论')

  await roomButton.click()
  await screen.getByLabelText('门诊楼学术报告厅').click()
  await expect.poll(dottedDayIndexes).toEqual([3])
  await expect.element(screen.getByText('肺部肿瘤多学科讨论')).not.toBeInTheDocument()
  await hospital.release('GetHuiYiList', 1)
})
