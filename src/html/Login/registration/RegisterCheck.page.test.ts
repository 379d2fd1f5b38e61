import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import type { RegistrationReviewRecord } from '@/script/rows/registration'
import { windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, tab } from '../../../../test/screen'
import { routeByPushKind } from '../../parts/pushKinds'

const { hospital, lastAsked, signIn, open } = await startApp()
await signIn(accounts.head)

const button = (name: string | RegExp) => screen.getByRole('button', { name })
const loadApplications = () =>
  appService.post<RegistrationReviewRecord[]>('GetYongHuSHList', {
    ShenHeDZ: '0',
    GuanJianZi: '',
    DangQianYe: 1
  })
const rows = () => screen.getByRole('listitem')
const heading = (name: string) => screen.getByRole('heading', { name })

test('applications are approved with chosen roles or refused with a reason', async () => {
  open('html/Login/RegisterCheck_win', { title: '注册审核' })
  await expect.element(tab('待审核(25)')).toBeVisible()
  await expect.element(tab('已审核(12)')).toBeVisible()

  await rows().first().click()
  await screen.getByLabelText('医生').click()
  await screen.getByLabelText('科主任').click()
  await button('通过').click()
  await expect.element(tab('待审核(24)')).toBeVisible()
  expect((await hospital.calls('SaveYongHuSH'))[0].YongHuSHQXList).toEqual([
    { JueSeID: '1', JueSeMC: '医生', Check: true },
    { JueSeID: '5', JueSeMC: '科主任', Check: true }
  ])

  await rows().first().click()
  await screen.getByPlaceholder('如若拒绝请填写原因').fill('工号有误')
  await button('拒绝').click()
  await tab('已审核(14)').click()

  await button(/拒绝/).first().click()
  await expect.element(screen.getByText('工号有误')).toBeVisible()
  await expect.element(heading('角色分配')).not.toBeInTheDocument()
  await button('返回').last().click()
  await button(/通过/).first().click()
  await expect.element(screen.getByLabelText('医生')).toBeChecked()
  await expect.element(screen.getByLabelText('科主任')).toBeChecked()
  await expect.element(screen.getByText('拒绝原因')).not.toBeInTheDocument()
})

test('a search counts in both lists and only begins with the button', async () => {
  open('html/Login/RegisterCheck_win', { title: '注册审核' })
  await expect.element(tab('待审核(23)')).toBeVisible()
  const [{ ZhiGongXM }] = (await loadApplications())!
  const field = screen.getByPlaceholder('请输入姓名、工号、手机号搜索')
  await field.fill(ZhiGongXM)
  await button('搜索').click()
  await expect.element(tab('待审核(1)')).toBeVisible()
  await expect.element(tab('已审核(0)')).toBeVisible()
  await button('清除').click()
  await expect.element(tab('待审核(23)')).toBeVisible()
})

test('a review that a push has opened a second time closes both windows', async () => {
  open('html/Login/RegisterCheck_win', { title: '注册审核' })
  await rows().first().click()
  await screen.getByPlaceholder('如若拒绝请填写原因').fill('工号有误')
  routeByPushKind.注册审核推送.open!({})
  await rows().first().click()
  await button('通过').click()
  await expect.element(tab('待审核(22)')).toBeVisible()
  await expect.poll(() => windows.filter(({ name }) => name.startsWith('RegisterCheckInfo'))).toEqual([])
})

const refusedReview = { ShenHeZT: '2', JuJueYY: '工号有误', YongHuSHQXList: [] }
const approvedReview = {
  ...refusedReview,
  ShenHeZT: '1',
  YongHuSHQXList: [{ JueSeID: '1', JueSeMC: '医生', Check: true }]
}
test.each<[isOwn: boolean, '拒绝' | '通过', shown: string, review: object, by?: string]>([
  [true, '拒绝', '工号有误', refusedReview],
  [false, '拒绝', '非本院职工', { ...refusedReview, JuJueYY: '非本院职工' }],
  [false, '拒绝', '方静宜', refusedReview, accounts.leader],
  [true, '通过', '医生', approvedReview],
  [false, '通过', '科主任', { ...approvedReview, YongHuSHQXList: [{ JueSeID: '5', JueSeMC: '科主任' }] }]
])(
  "a refused review says whether the existing one is the user's own: %s for %s, with %s",
  async (...testCase) => {
    const [isOwn, verdictLabel, shownText, review, reviewerPhone = accounts.head] = testCase
    const [{ YongHuID, ZhiGongGH }] = (await loadApplications())!
    open('html/Login/RegisterCheck_win', { title: '注册审核' })
    await rows()
      .filter({ hasText: String(ZhiGongGH) })
      .click()
    await screen.getByPlaceholder('如若拒绝请填写原因').fill('工号有误')
    await screen.getByLabelText('医生').click()
    await hospital.fail('SaveYongHuSH', { cut: true }, 1)
    await button(verdictLabel).click()
    await answerMessage('不能确定是否成功')
    const reviewer = await hospital.signIn(reviewerPhone)
    await reviewer.ask('API_GongYongYW.svc/SaveYongHuSH', { YongHuID, ...review })
    await button(verdictLabel).click()
    await answerMessage('该申请已审核')
    if (isOwn) await answerMessage('您填写的内容已提交成功')
    else {
      await expect.element(screen.getByPlaceholder('如若拒绝请填写原因')).toHaveValue('工号有误')
      await button('查看结果').click()
    }
    await expect.element(screen.getByText(shownText).last()).toBeVisible()
  }
)

test('a second application after a refusal can be reviewed after a failed save', async () => {
  const record = { YongHuID: '1', ZhiGongXM: '甲', ZhiGongGH: '2001', ZhuangTai: '新用户' }
  open('html/Login/RegisterCheckInfo_win', { type: 1, json: record })
  await hospital.fail('SaveYongHuSH', { refuse: '请分配角色' }, 1)
  await hospital.answer('GetYongHuSHList', [{ ...record, ShenHeJG: '2', JuJueYY: '工号有误' }], 1)
  await hospital.answer('GetYongHuSHList', [record], 1)
  await button('通过').click()
  await answerMessage('请分配角色')
  await expect.poll(() => lastAsked('GetYongHuSHList')).toMatchObject({ ShenHeDZ: '0', GuanJianZi: '2001' })
  await expect.element(button('通过')).toBeVisible()
})
