import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from '../../../../../test/app'
import { answerMessage, button, pressBack, tab, tap } from '../../../../../test/screen'

const { hospital, signIn, open } = await startApp()
const rowTexts = () => [...document.querySelectorAll('.application')].map(row => row.textContent)

test('a decision moves its application behind those decided before', async () => {
  await signIn(accounts.head)
  open('html/DrUnion/NewZY/ShuJuSP')
  await expect.poll(rowTexts).toHaveLength(3)
  const [first, second, third] = rowTexts()

  await button('审批').nth(1).click()
  await screen.getByPlaceholder('请输入审批备注').fill('仅限会诊')
  await hospital.fail('UpdateShuJuSP', { refuse: '系统维护中' })
  await hospital.hold('ListShuJuSP', 1)
  await button('批 准').click()
  await button('确定').click()
  await expect.element(screen.getByPlaceholder('请输入审批备注')).toHaveValue('仅限会诊')
  expect(rowTexts()).toEqual([first, second, third])

  await pressBack()
  await hospital.release('ListShuJuSP', 0)
  await button('返回').click()
  await answerMessage('审批尚未提交', '取消')
  await button('审批').nth(1).click()
  await expect.element(screen.getByPlaceholder('请输入审批备注')).toHaveValue('仅限会诊')
  await button('批 准').click()
  await expect.poll(rowTexts).toEqual([first, third])
  expect((await hospital.calls('UpdateShuJuSP')).at(-1)).toMatchObject({
    ShenPiYJ: '仅限会诊',
    ShuJuSPIDList: ['2'],
    ShenPiZT: '1'
  })
  await tab('已审批').click()
  expect(rowTexts()).toHaveLength(3)
  expect(rowTexts().at(-1)).toMatch(/申请内容：.*已批准审批备注：仅限会诊$/)
})

test('an answer without a result changes nothing', async () => {
  await hospital.answer('ListShuJuSP', [{ ShuJuSPID: '1', ShenPiZT: '0' }])
  open('html/DrUnion/NewZY/ShuJuSP')
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  expect(rowTexts()).toEqual([])
})

test('a list that failed can be loaded again, and its states may be numbers', async () => {
  await hospital.mixTypes()
  await hospital.fail('ListShuJuSP', { status: 500 })
  open('html/DrUnion/NewZY/ShuJuSP')
  await button('加载失败，点击重试').click()
  await expect.poll(rowTexts).toHaveLength(2)
  await tap('审批', '批 准')
  await expect.poll(rowTexts).toHaveLength(1)
})

test("a colleague's decision shows beside the user's remark, which can be left without a question", async () => {
  const colleague = await hospital.signIn(accounts.wardDoctor)
  open('html/DrUnion/NewZY/ShuJuSP')
  await tap('审批')
  await screen.getByPlaceholder('请输入审批备注').fill('仅限会诊')
  const decision = { ShenPiZT: '2', ShenPiYJ: '请脱敏', ShenPiRXM: '林知远', ShenPiRGH: '1003' }
  await colleague.ask('API_YongHuGL.svc/UpdateShuJuSP', { ShuJuSPIDList: ['1'], ...decision })
  await tap('批 准')
  await answerMessage('该申请已由林知远审批')
  await expect.element(screen.getByText('林知远已拒绝：请脱敏')).toBeVisible()
  await expect.element(screen.getByPlaceholder('请输入审批备注')).toHaveValue('仅限会诊')
  expect(button('批 准').query()).toBeNull()
  await pressBack()
  await tap('返回')
  expect(screen.getByRole('alertdialog').query()).toBeNull()
})
