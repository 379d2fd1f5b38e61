import { beforeEach, expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { routeByPushKind } from '@/html/parts/pushKinds'
import { appService } from '@/script/api'
import { getCurrentDate } from '@/script/dates'
import type { ServiceValue } from '@/script/serviceValue'
import { sendEvent } from '@/shell/events'
import { answerNext } from '@/shell/testAnswers'
import { windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, flashes, shows, tab, tap } from '../../../../test/screen'

const { hospital, lastAsked, signIn, open } = await startApp()
beforeEach(() => signIn(accounts.wardDoctor))

const formOfItem = [{ NAME: '事由' }]
const pendingItem = { WorkFlowID: '3', BiaoDanSJ: formOfItem, loadedForm: formOfItem }
const namesOfOpenWindows = () => windows.slice(1).map(({ name }) => name)

async function openInboxOf(account: string) {
  await signIn(account)
  open('html/MyCustom/WorkFlowListContainer')
}

test('a start form is checked, survives a failed save, and sends only what belongs to the chosen step', async () => {
  const form = [
    { LIEMINGC: '假别', WEIKONG: 0, SHUXING: 4, SHUXINGQF: 0, QUZHIFW: '年休假^1/事假^2' },
    { LIEMINGC: '开始日期', LEIXING: 4 }
  ]
  await hospital.answer('GetFaQiLCNR', { LiuChengNR: JSON.stringify(form) })
  await hospital.fail('SaveFaQiLC', { refuse: '系统维护中' }, 2)
  open('html/MyCustom/WorkFlowAdd_win', { LiuChengID: '102' })
  await tap('发起')
  await answerMessage('假别不能为空')
  answerNext('picture', 'data:image/jpeg;base64,AAAA')
  await tap(/假别/, '事假', /开始日期/, '确定', '顾明哲', '添加图片', '相册')
  await expect.element(button('查看图片 1')).toBeVisible()

  async function sendAfterChoosing(...choices: string[]) {
    for (const choice of choices) await screen.getByLabelText(choice).click()
    await tap('发起')
    await answerMessage('系统维护中')
    return lastAsked('SaveFaQiLC')
  }
  expect(await sendAfterChoosing('直接送至', '院领导审批')).toMatchObject({
    TiaoZhuanHDID: '2',
    ZhiDingHXCYZ: ''
  })
  expect(await sendAfterChoosing('提交科室审核')).toMatchObject({
    BiaoDanSJ: JSON.stringify([
      { NAME: '假别', Value: '2' },
      { NAME: '开始日期', Value: getCurrentDate().replaceAll('-', '') }
    ]),
    FuJianSJ: '[{"FuJianSJ":"data:image/jpeg;base64,AAAA"}]',
    TiaoZhuanHDID: '',
    ZhiDingHXCYZ: expect.stringContaining('顾明哲')
  })
})

test('a doctor asks for leave, the head and the leader approve, and the doctor sees it done', async () => {
  await openInboxOf(accounts.wardDoctor)
  await tap('新增', '人事管理', '请假申请')
  await screen.getByLabelText('请假事由').fill('陪家人手术')
  await tap(/假别/, '事假', /开始日期/, '确定', /结束日期/, '确定', '发起')
  await answerMessage('保存成功')
  expect(namesOfOpenWindows()).toEqual(['WorkFlowListContainer'])

  await openInboxOf(accounts.head)
  await expect.element(tab('待办(3)')).toBeVisible()
  await tap(/陪家人手术/, /科室意见/, '同意', '操作', /选择操作/, '提交院领导审批')
  await tap('方静宜', /快捷输入/, '同意,报领导审批', '确定')
  await expect.element(tab('待办(2)')).toBeVisible()
  expect(namesOfOpenWindows()).toEqual(['WorkFlowListContainer'])

  await openInboxOf(accounts.leader)
  await tap(/陪家人手术/, /院领导意见/, '同意', '操作', /选择操作/, '同意并办结', '确定')
  await expect.element(tab('已办(2)')).toBeVisible()

  await openInboxOf(accounts.wardDoctor)
  await tab('发起(2)').click()
  await tap(/已结束.*陪家人手术/)
  await shows('同意,报领导审批')
  await expect.element(screen.getByText(/^方静宜 \d{4}-/)).toBeVisible()
  await expect.element(button('操作')).not.toBeInTheDocument()
})

test('the form of an item is saved as the hospital has it now except for what was entered, and its windows close', async () => {
  const form = [
    { NAME: '金额', Value: 0, ZDPB: 1, Unknown: { kept: [1] } },
    { NAME: '日期', LX: 4, ZDPB: 0 },
    { NAME: '备注', Value: null, ZDPB: 0, CD: 20 },
    { NAME: '加急', Value: true, LX: 2, SX: 4, ZDPB: 0 },
    { NAME: '会签', Value: null, SX: 9, ZDPB: 1 }
  ]
  await hospital.answer('GetShenPiNR', { LiuChengNR: JSON.stringify(form) })
  await hospital.answer('SaveShenPi', null)
  await hospital.answer('GetShenPiLS', [])
  await hospital.answer('GetShenPiLC', [
    { RenWuID: 1, XiaYiBMC: '提交', XiaYiBID: 1, BoHuiFQRMC: '驳回', BoHuiFQRID: 2, CanYuZhe: '1:王芳,内科' }
  ])
  const previousCount = (await hospital.calls('GetChaKanFJ')).length
  open('html/MyCustom/WorkFlowDetailContainer', { WorkFlowID: '3', Status: '待办', FuJianSL: '' })
  await screen.getByLabelText('加急').click()
  sendEvent('changeWorkFlowDateTime', { dateTime: '2024-05-06', index: 1 }, { windowName: 'WorkFlowAdd_win' })
  await tap('操作')
  await shows('后续处理人')
  await tap(/选择操作/, '提交', '确定')
  await shows('请选择后续处理人')
  await tap(/选择操作/, '驳回')
  await expect.element(button('王芳')).not.toBeInTheDocument()
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[]' })
  await tap('确定')
  await answerMessage('获取工作流表单失败,请重试')
  const signedForm = form.with(4, { ...form[4], Value: '韦薇 08:00' } as never)
  await hospital.answer('GetShenPiNR', { LiuChengNR: JSON.stringify(signedForm) })
  await tap('确定')
  await expect.poll(namesOfOpenWindows).toEqual([])
  expect(JSON.parse((await lastAsked('SaveShenPi')).BiaoDanSJ)).toEqual(
    signedForm.with(3, { ...form[3], Value: false } as never)
  )
  expect(await hospital.calls('GetChaKanFJ')).toHaveLength(previousCount)
})

test('what has changed in a form since the user read it is sent only after a question', async () => {
  const answerForm = (endDate: string) =>
    hospital.answer('GetShenPiNR', {
      LiuChengNR: JSON.stringify([
        { NAME: '结束日期', Value: endDate, ZDPB: 1 },
        { NAME: '备注', Value: null, ZDPB: 0, CD: 20 },
        { NAME: '签字', Value: null, SX: 9, ZDPB: 0, CD: 50 }
      ])
    })
  await answerForm('2024-01-05')
  await hospital.answer('GetShenPiLC', [{ RenWuID: 1, XiaYiBMC: '提交', XiaYiBID: 1 }])
  await hospital.answer('GetShenPiLS', [])
  await hospital.answer('SaveShenPi', null)
  const previousCount = (await hospital.calls('SaveShenPi')).length
  open('html/MyCustom/WorkFlowDetailContainer', { WorkFlowID: '3', Status: '待办' })
  await screen.getByLabelText('备注').fill('已核对')
  await tap('操作', /选择操作/, '提交')
  await answerForm('2024-02-28')
  await tap('确定')
  await answerMessage('结束日期：2024-02-28\n内容已更新，确定按以上内容提交吗？', '取消')
  expect(await hospital.calls('SaveShenPi')).toHaveLength(previousCount)
  await answerForm('2024-03-01')
  await tap('确定')
  await answerMessage('结束日期：2024-03-01')
  await expect.poll(namesOfOpenWindows).toEqual([])
  const form: { Value: string }[] = JSON.parse((await lastAsked('SaveShenPi')).BiaoDanSJ)
  expect(form.map(({ Value }) => Value)).toEqual(['2024-03-01', '已核对', expect.stringContaining('林知远')])
})

test.each([
  ['顾明哲', []],
  ['韦薇', ['WorkFlowOperateContainer']]
])(
  'a decision refused because %s has handled the item leaves the windows %j open',
  async (ShenPiRen, remainingWindows) => {
    await signIn(accounts.head)
    await hospital.answer('GetShenPiLC', [{ RenWuID: 1, XiaYiBMC: '办结', XiaYiBID: 2 }])
    await hospital.answer('GetShenPiLS', [{ ShenPiRen, ChuLiZT: '同意', ChuLiYJ: '同意' }])
    open('html/MyCustom/WorkFlowOperateContainer', pendingItem)
    await tap(/选择操作/, '办结', /快捷输入/, '同意')
    await hospital.answer('GetShenPiNR', { LiuChengNR: '[{"NAME":"事由"}]' })
    await hospital.fail('SaveShenPi', { status: 504 })
    await tap('确定')
    await answerMessage('不能确定是否成功')
    await hospital.fail('SaveShenPi', { refuse: '该流程已被处理' })
    await tap('确定')
    await answerMessage('该流程已被处理')
    const [firstDecision, secondDecision] = (await hospital.calls('SaveShenPi')).slice(-2)
    expect(secondDecision).toEqual(firstDecision)
    if (!remainingWindows.length) await answerMessage('您填写的内容已提交成功')
    else {
      await tap('返回')
      await answerMessage('处理意见尚未提交', '取消')
    }
    await expect.poll(namesOfOpenWindows).toEqual(remainingWindows)
  }
)

test('a pushed item leaves the open one as it is, and a save closes the windows of its own item alone', async () => {
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[{"NAME":"事由"}]' }, 5)
  await hospital.answer('GetShenPiLC', [{ RenWuID: 1, XiaYiBMC: '办结', XiaYiBID: 2 }], 3)
  await hospital.answer('GetShenPiLS', [], 3)
  await hospital.answer('SaveShenPi', null, 2)
  const opinionField = screen.getByRole('textbox', { name: '处理意见' })
  async function decide(流程ID: ServiceValue, text: string) {
    routeByPushKind.新审批推送.open!({ 流程ID })
    await tap('操作', /选择操作/, '办结')
    await opinionField.fill(text)
  }
  open('html/MyCustom/WorkFlowFLList_win', { type: 0 })
  await decide(3, '写了一半')
  await decide(4, '同意')
  await tap('确定')
  await expect.element(opinionField).toHaveValue('写了一半')
  await decide('3', '不同意')
  await tap('确定')
  await expect.poll(namesOfOpenWindows).toEqual(['WorkFlowFLList_win'])
})

test('an item without operations to choose from says so', async () => {
  await hospital.answer('GetShenPiLC', [])
  open('html/MyCustom/WorkFlowOperateContainer', pendingItem)
  await tap(/选择操作/)
  await flashes('没有可选的操作')
})

test('a refused decision is sent again only for its own step, never for a later one that the user has not seen', async () => {
  const step = { XiaYiBMC: '提交院长审批;', XiaYiBID: '2' }
  await hospital.answer('GetShenPiLC', [{ ...step, RenWuID: '1' }])
  open('html/MyCustom/WorkFlowOperateContainer', pendingItem)
  await tap(/选择操作/, '提交院长审批')
  await hospital.answer('GetShenPiLC', [{ ...step, RenWuID: '2' }])
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[{"NAME":"事由"}]' }, 2)
  await hospital.fail('SaveShenPi', { refuse: '该流程已被处理' }, 2)
  await tap('确定')
  await answerMessage('该流程已被处理')
  await tap('确定')
  await answerMessage('该流程已被处理')
  expect((await hospital.calls('SaveShenPi')).slice(-2)).toMatchObject([{ RenWuID: '1' }, { RenWuID: '1' }])
})

test('when an item turns out to be handled by a colleague, the inbox is loaded again', async () => {
  await openInboxOf(accounts.wardDoctor)
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[{"NAME":"事由"}]' })
  await hospital.answer('GetShenPiLC', [{ RenWuID: 1, XiaYiBMC: '办结', XiaYiBID: 2 }])
  routeByPushKind.新审批推送.open!({ 流程ID: 3 })
  await tap('操作', /选择操作/, '办结')
  const previousCount = (await hospital.calls('GetShenPiList')).length
  await hospital.fail('GetShenPiNR', { refuse: '流程不存在' })
  await tap('确定')
  await answerMessage('流程不存在')
  await expect.poll(async () => (await hospital.calls('GetShenPiList')).length).toBeGreaterThan(previousCount)
})

test('parts of an item that fail to load can be retried; without its form it cannot be passed on', async () => {
  const [item] = (await appService.post('GetShenPiList', { LiuChengZT: '待办', YeMa: 2, MeiYeSL: 1 }))!
  await hospital.answer('GetShenPiNR', { LiuChengNR: '[]' })
  for (const action of ['GetChaKanFJ', 'GetShenPiLC']) await hospital.fail(action, { status: 500 })
  open('html/MyCustom/WorkFlowDetailContainer', { WorkFlowID: item.LiuChengID, Status: '待办', FuJianSL: 1 })
  await answerMessage('获取工作流表单失败,请重试')
  await expect.element(button('操作')).not.toBeInTheDocument()
  await tap('加载失败，点击重试', /科室意见/, '同意', '返回')
  await answerMessage('审批尚未提交', '取消')
  await tap('加载失败，点击重试')
  await shows('学习班报到通知.pdf')
  await tap('操作', '加载失败，点击重试')
  await shows('后续处理人')
})

test('an official document shows its text without running scripts, and can be signed off', async () => {
  const NeiRong = '<p>妥否<img src="x" onerror="window.ran = true"><script>window.ran = true</script></p>'
  await hospital.answer('GetGongWenSYNR', null)
  open('html/MyCustom/WorkFlowList_win', { title: '公文审阅' })
  await tap(/停机维护/)
  await shows('加载失败，点击重试')
  await hospital.answer('GetGongWenSYNR', { BiaoTi: '请示', NeiRong, XM: '王芳', SpList: null })
  await tap('加载失败，点击重试')
  await shows('妥否')
  await screen.getByPlaceholder('批示意见').fill('请改在周日')
  await tap('不同意')
  await expect.element(tab('待审批(1)')).toBeVisible()
  await tab('已审批(2)').click()
  await tap(/停机维护/)
  await shows('拒绝')
  await shows('请改在周日')
  expect('ran' in window).toBe(false)
})
