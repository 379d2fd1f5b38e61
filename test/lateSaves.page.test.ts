import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { closeWindow, openWindow, windows } from '@/shell/windows'
import { accounts, startApp } from './app'
import { buttonWith, fill, pressBack, tab, tap } from './screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

interface Save {
  action: string
  fillIn: () => Promise<unknown>
  submit: string
  message: string | RegExp
  /** The windows that are open after the save has succeeded. */
  openAfterwards: string[]
}

const saves: Record<string, Save> = {
  'a critical value': {
    action: 'UpdateJianYanWJZFK',
    async fillIn() {
      open('html/WeiJiZhi/WeiJiZhiList_win')
      await tab('历史').click()
      await buttonWith(/未确认/)
        .first()
        .click()
      await fill('请输入处理意见', '已补钾')
    },
    submit: '确 认',
    message: /检验危急值确认 \S+检验危急值确认成功/,
    openAfterwards: ['WeiJiZhiList_win']
  },
  'a mail': {
    action: 'SendYouJianWithFJ',
    async fillIn() {
      open('html/Email/EmailSend_win', { EmailReviceId: '1001', EmailReviceName: '顾明哲' })
      await screen.getByLabelText('主题：').fill('换药')
      await fill('请输入内容', '请复查')
    },
    submit: '发送',
    message: '写邮件：邮件发送成功。',
    openAfterwards: []
  },
  'a leave request': {
    action: 'SaveFaQiLC',
    async fillIn() {
      open('html/MyCustom/WorkFlowListContainer')
      await tap('新增', '人事管理', '请假申请')
      await screen.getByLabelText('请假事由').fill('陪家人手术')
      await tap(/假别/, '事假', /开始日期/, '确定', /结束日期/, '确定')
    },
    submit: '发起',
    message: '发起流程：保存成功',
    openAfterwards: ['WorkFlowListContainer']
  },
  'an approval whose page shows no message of its own': {
    action: 'SaveGongWenSY',
    async fillIn() {
      open('html/MyCustom/WorkFlowList_win', { title: '公文审阅' })
      await buttonWith(/病历质量专项检查/).click()
    },
    submit: '同意',
    message: '审批详情已提交',
    openAfterwards: ['WorkFlowList_win']
  }
}

const showsMessage = (words: string | RegExp) =>
  expect.poll(() => document.querySelector('.toast, [role=alertdialog]')?.textContent).toMatch(words)
const names = () => windows.slice(1).map(({ name }) => name)

/** Submits a form and holds the answer back. Returns the windows that are open. */
async function submitHeld({ action, fillIn, submit }: Save, calls: number) {
  await fillIn()
  const before = names()
  await hospital.hold(action)
  await hospital.answer(action, {}, 1)
  await tap(submit)
  await expect.poll(() => hospital.calls(action)).toHaveLength(calls)
  return before
}

test.each(Object.entries(saves))('%s succeeds below another window', async (_, save) => {
  const { action, message, openAfterwards } = save
  const before = await submitHeld(save, 1)
  openWindow({ page: 'empty', animation: 'none' })
  await hospital.release(action, 0)
  await showsMessage(message)
  expect(names()).toEqual([...before, 'empty'])
  closeWindow('empty')
  await expect.poll(names).toEqual(openAfterwards)
})

test.each(Object.entries(saves))('%s is reported after the user has left its page', async (_, save) => {
  const { action, message } = save
  const before = await submitHeld(save, 2)
  await pressBack()
  expect(names()).toEqual(before)
  await tap('离开')
  expect(names()).toEqual(before.slice(0, -1))
  await hospital.release(action, 0)
  await showsMessage(message)
  expect(names()).toEqual(before.slice(0, -1))
})
