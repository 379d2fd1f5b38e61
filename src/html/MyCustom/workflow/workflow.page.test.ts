import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getCurrentDate } from '@/script/dates'
import { send } from '@/shell/events'
import { answerNext } from '@/shell/testAnswers'
import { openWindow, windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'

const { hospital, signIn, open } = await startApp()
// These are long walks.
vi.setConfig({ testTimeout: 90_000 })

const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()
const tab = (name: string) => screen.getByRole('tab', { name, exact: true })
const sees = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
const lastCall = async (action: string) => (await hospital.calls(action)).at(-1)!
const openWindows = () => windows.slice(1).map(({ name }) => name)

async function tap(...names: (string | RegExp)[]) {
  for (const name of names) await button(name).click()
}
async function dismiss(text: string) {
  await sees(text)
  await screen.getByRole('alertdialog').getByRole('button').click()
}
async function inboxOf(account: string) {
  await signIn(account)
  open('html/MyCustom/WorkFlowListContainer')
}

test('a doctor asks for leave, the head and the leader approve, and the doctor sees it done', async () => {
  await inboxOf(accounts.wardDoctor)
  await tap('新增', '人事管理', '请假申请', '发起')
  await dismiss('请假事由不能为空')
  await screen.getByLabelText('请假事由').fill('陪家人手术')
  await tap(/假别/, '事假', /开始日期/, '确定', /结束日期/, '确定', '顾明哲')
  answerNext('picture', 'data:image/jpeg;base64,AAAA')
  await tap('添加图片', '相册')
  await expect.element(button('查看图片 1')).toBeVisible()

  await screen.getByLabelText('直接送至').click()
  await screen.getByLabelText('院领导审批').click()
  await hospital.fail('SaveFaQiLC', { refuse: '系统维护中' })
  await tap('发起')
  await dismiss('系统维护中')
  expect(await lastCall('SaveFaQiLC')).toMatchObject({ TiaoZhuanHDID: '2', ZhiDingHXCYZ: '' })
  await screen.getByLabelText('提交科室审核').click()
  await tap('发起')
  await dismiss('保存成功')
  const started = await lastCall('SaveFaQiLC')
  expect(started).toMatchObject({ TiaoZhuanHDID: '', ZhiDingHXCYZ: expect.stringContaining('顾明哲') })
  expect(JSON.parse(started.BiaoDanSJ).slice(1, 3)).toEqual([
    { NAME: '假别', Value: '2' },
    { NAME: '开始日期', Value: getCurrentDate().replaceAll('-', '') }
  ])
  expect(openWindows()).toEqual(['WorkFlowListContainer'])

  await inboxOf(accounts.head)
  await expect.element(tab('待办(3)')).toBeVisible()
  await tap(/陪家人手术/)
  await sees('照片1.jpg')
  await tap(/科室意见/, '同意', '操作', /选择操作/, '提交院领导审批', '确定')
  await sees('请选择后续处理人')
  await tap('方静宜', /快捷输入/, '同意,报领导审批', '确定')
  await expect.element(tab('待办(2)')).toBeVisible()
  expect(openWindows()).toEqual(['WorkFlowListContainer'])

  await inboxOf(accounts.leader)
  await tap(/陪家人手术/, /院领导意见/, '同意', '操作', /选择操作/, '同意并办结', '确定')
  await expect.element(tab('已办(2)')).toBeVisible()

  await inboxOf(accounts.wardDoctor)
  await tab('发起(2)').click()
  await tap(/已结束.*陪家人手术/)
  await sees('同意,报领导审批')
  await expect.element(screen.getByText(/^方静宜 \d{4}-/)).toBeVisible()
  await expect.element(button('操作')).not.toBeInTheDocument()
})

test('an item of a push goes back as it came but for what was entered, and its windows close', async () => {
  const form = [
    { NAME: '金额', Value: 0, ZDPB: 1, Unknown: { kept: [1] } },
    { NAME: '日期', LX: 4, ZDPB: 0 },
    { NAME: '备注', Value: null, ZDPB: 0, CD: 20 },
    { NAME: '加急', Value: true, LX: 2, SX: 4, ZDPB: 0 }
  ]
  await hospital.answer('GetShenPiNR', { LiuChengNR: JSON.stringify(form) })
  await hospital.answer('SaveShenPi', null)
  const attachmentsAsked = (await hospital.calls('GetChaKanFJ')).length
  open('html/MyCustom/WorkFlowDetailContainer', { WorkFlowID: '3', Status: '待办', FuJianSL: '' })
  await screen.getByLabelText('加急').click()
  send('changeWorkFlowDateTime', { dateTime: '2024-05-06', index: 1 }, { window: 'WorkFlowAdd_win' })
  await tap('操作', /选择操作/, '驳回发起人')
  await expect.element(screen.getByText('后续处理人')).not.toBeInTheDocument()
  await tap('确定')
  await expect.poll(openWindows).toEqual([])
  expect(JSON.parse((await lastCall('SaveShenPi')).BiaoDanSJ)).toEqual(
    form.with(3, { ...form[3], Value: false } as never)
  )
  expect(await hospital.calls('GetChaKanFJ')).toHaveLength(attachmentsAsked)
})

test('a pushed item leaves no operation page of another, and its save closes nothing else', async () => {
  open('html/MyCustom/WorkFlowListContainer')
  openWindow({ page: 'html/MyCustom/WorkFlowFLList_win', pageParam: { type: 0 } })
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[{"NAME":"事由"}]' }, 2)
  await hospital.answer('GetShenPiLC', [{ RenWuID: 1, XiaYiBMC: '办结', XiaYiBID: 2 }], 2)
  await hospital.answer('GetShenPiLS', [], 2)
  await hospital.answer('SaveShenPi', null)
  const below = ['WorkFlowListContainer', 'WorkFlowFLList_win']
  for (const WorkFlowID of [3, 4]) {
    openWindow({ page: 'html/MyCustom/WorkFlowDetailContainer', pageParam: { WorkFlowID, Status: '待办' } })
    await expect.poll(openWindows).toEqual([...below, 'WorkFlowDetailContainer'])
    await tap('操作', /选择操作/, '办结')
  }
  await tap('确定')
  await expect.poll(openWindows).toEqual(below)
})

test('without its form an item can not be passed on', async () => {
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[]' })
  open('html/MyCustom/WorkFlowDetailContainer', { WorkFlowID: '3', Status: '待办' })
  await dismiss('获取工作流表单失败,请重试')
  await expect.element(button('操作')).not.toBeInTheDocument()
  await tap('加载失败，点击重试')
  await expect.element(button('操作')).toBeVisible()
})

test('an official document shows its text, runs nothing, and is signed off', async () => {
  const NeiRong = '<p>妥否<img src="x" onerror="window.ran = true"><script>window.ran = true</script></p>'
  await hospital.answer('GetGongWenSYNR', { BiaoTi: '请示', NeiRong, XM: '王芳', SpList: null })
  open('html/MyCustom/WorkFlowList_win', { title: '公文审阅' })
  await tap(/停机维护/)
  await sees('妥否')
  await screen.getByPlaceholder('批示意见').fill('请改在周日')
  await tap('不同意')
  await expect.element(tab('待审批(1)')).toBeVisible()
  await tab('已审批(2)').click()
  await tap(/停机维护/)
  await sees('拒绝')
  await sees('请改在周日')
  expect('ran' in window).toBe(false)
})
