import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getAddedDate } from '@/script/dates'
import { answerNext } from '@/shell/testAnswers'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()
const sees = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
const day = (index: number) => screen.getByRole('tab').nth(index)
const dotted = () =>
  screen
    .getByRole('tab')
    .elements()
    .flatMap((tab, index) => (tab.textContent.includes('●') ? [index] : []))

test('the first room is found before anything is asked about it, and bookings of others are only read', async () => {
  open('html/MyCustom/HuiYiListContainer')
  await button('08:00 行政早交班').click()
  await sees('各职能部门负责人、总值班')
  expect(topWindow().name).toBe('HuiYiMessContainer')
  expect(await hospital.calls('GetHuiYiQK')).toEqual([{ HuiYiSID: 1 }])
  expect(await hospital.calls('GetHuiYiList')).toEqual([{ HuiYiSID: 1, HuiYiRQ: getAddedDate(0) }])
})

test('a room is booked for the chosen day unless it is taken; the booking is moved and deleted', async () => {
  open('html/MyCustom/HuiYiListContainer')
  await button('行政楼三楼第一会议室').click()
  await screen.getByLabelText('住院部远程会诊中心').click()
  await expect.poll(dotted).toEqual([1])
  await day(1).click()
  await button('新增').click()
  await screen.getByPlaceholder('请输入会议主题...').fill('疑难病例讨论')
  async function turnWheel(line: RegExp, time: string) {
    answerNext('wheel', time.split(':'))
    await button(line).click()
    await button('确定').click()
    await sees(time)
  }
  await turnWheel(/^开始/, '10:30')
  await turnWheel(/^结束/, '12:05')
  await button('保存').click()
  await sees('该时段已被“肺部肿瘤多学科讨论”预约')
  await turnWheel(/^开始/, '11:00')
  await button('保存').click()

  await button('12:00 疑难病例讨论').click()
  answerNext('date', getAddedDate(8))
  await button(/^日期/).click()
  await sees('只能预约1星期内')
  answerNext('date', getAddedDate(7))
  await button(/^日期/).click()
  await button('保存').click()
  await expect.poll(dotted).toEqual([1, 7])

  await day(7).click()
  await button('11:00 疑难病例讨论').click()
  await button('删除会议').click()
  await expect.poll(() => topWindow().name).toBe('HuiYiListContainer')
  await expect.poll(dotted).toEqual([1])
})

test('a booking that could not be loaded has no form to save', async () => {
  await hospital.answer('GetHuiYiDetail', null)
  open('html/MyCustom/HuiYiEditContainer', { HuiYiID: 1 })
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  await expect.element(screen.getByPlaceholder('请输入会议主题...')).not.toBeInTheDocument()
})
