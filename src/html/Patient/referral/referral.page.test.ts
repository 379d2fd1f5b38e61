import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { getAddedDate } from '@/script/dates'
import type { ReferralCaseRow } from '@/script/rows/referral'
import { answerNext } from '@/shell/testAnswers'
import { startAlliance } from '../../../../test/alliance'
import { accounts } from '../../../../test/app'
import { twoCampusDoctor } from '../../../../test/lists'
import {
  answerMessage,
  fill,
  flashes,
  isOnTop,
  lastButton,
  pressBack,
  row,
  shows,
  tap,
  tapByScript
} from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, timesAsked } = await startAlliance()
const patient = { BingRenID: '2601002', BingRenXM: '王测试', KeShiID: '10010101' }

test('a case is referred down, and its review repeats only the request that was refused', async () => {
  await signIn(accounts.wardDoctor)
  setPatient(patient)
  open('html/Patient/ChooseSheQu_win')
  await fill('请输入社区名称', '槐荫')
  await expect.element(lastButton('东门街道卫生院')).not.toBeInTheDocument()
  await tap('槐荫社区卫生服务中心')
  await shows('确定要将王测试的病历下转到槐荫社区卫生服务中心吗？')
  await tap('确定', '提交')
  await flashes('期望住院时间不能为空！')
  expect(await lastAsked('GetZhuanZhenD')).toMatchObject({
    SheQuID: '9101',
    HospitalID: '9101',
    ZhenDuan: '(下转病历)'
  })
  answerNext('date', getAddedDate(2))
  await tap(/期望住院时间/)
  await fill('请输入初步诊断', '心力衰竭')
  await tap('返回')
  await answerMessage('转诊单尚未提交', '取消')
  await tapByScript(lastButton('提交'))
  await flashes('提交成功')
  await expect.element(lastButton('提交')).toBeDisabled()

  await signIn(accounts.communityDoctor)
  open('html/DrUnion/NewBR/XiaZhuanBLLBContainer')
  await hospital.fail('GetZhuanZhenD', { status: 500 }, 1)
  await row('王测试').getByText('查看转诊单').click()
  await fill('请输入病情描述', '夜间憋醒')
  await tap(/转诊单加载失败/)
  await expect.element(screen.getByLabelText('初步诊断')).toHaveValue('心力衰竭')
  await expect.element(screen.getByLabelText('病情描述')).toHaveValue('夜间憋醒')
  await hospital.fail('SaveRuYuanSQ', { refuse: '系统繁忙' }, 1)
  await tap('审核')
  await answerMessage('审核后将为王测试申请住院', '取消')
  await tap('审核')
  await answerMessage('审核后将为王测试申请住院')
  await answerMessage('系统繁忙')
  await expect.element(lastButton('审核')).toBeEnabled()
  await tap('返回')
  await answerMessage('住院申请可能没有提交', '取消')
  await tap('审核')
  await flashes('审核成功')
  await isOnTop('XiaZhuanBLLBContainer')
  await expect.element(row('王测试')).toHaveTextContent('已审核')
  expect([await timesAsked('SaveRuYuanSQ'), await timesAsked('SaveRuYuanSH')]).toEqual([2, 1])
})

test("a new referral takes nothing over from the community's own patient with the same number", async () => {
  await signIn(accounts.wardDoctor)
  setPatient(patient)
  const phoneField = screen.getByLabelText('电话号码')
  for (const [BingRenXM, DianHuaHao, shownPhone] of [
    ['王测试', '13000000001', '13000000001'],
    ['崔志华', '13000000002', '']
  ]) {
    await hospital.answer('GetZhuanZhenD', [{ BingRenXM, BingRenXX: JSON.stringify({ DianHuaHao }) }])
    open('html/Patient/ZhuanZhenSQD_win', { zhuanZhenLX: 'down', shequId: '9101', shequName: '槐荫' })
    await expect.element(phoneField).toHaveValue(shownPhone)
  }
})

test.each([
  ['a colleague has reviewed the referral meanwhile', '该转诊已审核'],
  ['the answer to the review was lost', '不能确定是否成功']
])('%s: only one review applies for the admission', async (_, message) => {
  const isLost = message === '不能确定是否成功'
  const cases: ReferralCaseRow[] = (await appService.post('GetXiaZhuanBLLB'))!
  const { ID, BingRenXM } = cases.find(({ ShiFouSH }) => !ShiFouSH)!
  const previousCount = await timesAsked('SaveRuYuanSQ')
  open('html/DrUnion/NewBR/XiaZhuanBLLBContainer')
  await row(`${BingRenXM}`).getByText('查看转诊单').click()
  await expect.element(screen.getByLabelText('初步诊断')).not.toHaveValue('')
  const reviewer = await hospital.signIn(accounts.communityDoctor)
  await reviewer.ask('API_RuYuanSQ.svc/SaveRuYuanSH', { RuYuanSQID: ID, ShenHeDZ: '2' })
  if (isLost) await hospital.fail('SaveRuYuanSH', { status: 504 })
  await tap('审核')
  await answerMessage(`审核后将为${BingRenXM}申请住院`)
  await answerMessage(message)
  if (isLost) {
    await tap('返回', '取消', '审核')
    await flashes('审核成功')
  }
  await expect.element(lastButton('审核')).not.toBeInTheDocument()
  expect(await timesAsked('SaveRuYuanSQ')).toBe(previousCount + Number(isLost))
  if (isLost) return
  await tap('返回')
  await expect.element(row(`${BingRenXM}`)).toHaveTextContent('已审核')
  // The list still shows the referral as it was before the review.
  await hospital.answer('GetXiaZhuanBLLB', cases)
  open('html/DrUnion/NewBR/XiaZhuanBLLBContainer')
  await expect.element(row(`${BingRenXM}`)).not.toHaveTextContent('已审核')
  await row(`${BingRenXM}`).getByText('查看转诊单').click()
  await expect.element(screen.getByLabelText('初步诊断')).not.toHaveValue('')
  await expect.element(lastButton('审核')).not.toBeInTheDocument()
})

test('of several referrals for one stay, only the one that was tapped is shown and confirmed', async () => {
  await signIn(accounts.communityDoctor)
  const cases = ['newer', 'older'].map(ID => ({ ...patient, ID, ZhuYuanKSMC: ID, HospitalID: '0020' }))
  await hospital.answer('GetXiaZhuanBLLB', cases, 3)
  const olderReferral = {
    ID: 'older',
    BingRenXM: '王测试',
    BingQingGK: '{"ChuBuZD":"旧诊断"}',
    ZhuanSongXX: '{"QiWangZYSJ":"2099-01-05"}'
  }
  await hospital.answer('GetZhuanZhenD', olderReferral, 2)
  open('html/DrUnion/NewBR/XiaZhuanBLLBContainer')
  await row('newer').getByText('查看转诊单').click()
  await shows('医院没有返回这张转诊单')
  await expect.element(screen.getByLabelText('初步诊断')).toHaveValue('')
  await tap('返回')
  await row('older').getByText('查看转诊单').click()
  await expect.element(screen.getByLabelText('初步诊断')).toHaveValue('旧诊断')
  await hospital.answer('GetZhuanZhenD', { ...olderReferral, ID: 'latest' })
  const previousCount = await timesAsked('SaveRuYuanSH')
  await tap('审核')
  await answerMessage('审核后将为王测试申请住院')
  await answerMessage('转诊单已有变化')
  expect(await timesAsked('SaveRuYuanSH')).toBe(previousCount)
})

test('the lost answer to a review that was left does not affect the next referral', async () => {
  await signIn(accounts.communityDoctor)
  const openReview = async () => {
    setPatient(patient)
    const params = { zhuanZhenLX: 'down', shequId: '9101', laiyuan: 'ShenHe', ShiFouSH: 'null' }
    open('html/Patient/ZhuanZhenSQD_win', params)
    await expect.element(screen.getByLabelText('初步诊断')).toHaveValue('心力衰竭')
  }
  await openReview()
  const previousCount = (await hospital.calls('SaveRuYuanSH')).length
  await hospital.fail('SaveRuYuanSH', { status: 504 }, 1)
  await hospital.hold('SaveRuYuanSH', 1)
  await tap('审核')
  await answerMessage('审核后将为王测试申请住院')
  await expect.poll(async () => (await hospital.calls('SaveRuYuanSH')).length).toBe(previousCount + 1)
  pressBack()
  await answerMessage('正在保存', '离开')
  await openReview()
  await hospital.releaseAll()
  await answerMessage('不能确定是否成功')
  await tap('审核')
  await answerMessage('审核后将为王测试申请住院', '取消')
})

test('a submitted referral keeps the allergy that a colleague has added meanwhile', async () => {
  await signIn(accounts.wardDoctor)
  setPatient(patient)
  open('html/Patient/ZhuanZhenSQD_win', { zhuanZhenLX: 'down', shequId: '9101', shequName: '槐荫' })
  await expect.element(screen.getByLabelText('初步诊断')).toHaveValue('心力衰竭')
  const colleague = await hospital.signIn(accounts.head)
  const extendedReferral = {
    ...(await lastAsked('ShangXiaZhuanBL')),
    ZhuanSongMS: '对碘造影剂过敏！',
    ZhuanSongGJ: 1
  }
  await colleague.ask('API_BingRenYW.svc/ShangXiaZhuanBL', extendedReferral)
  await fill('请输入病情描述', '夜间憋醒')
  await screen.getByText('患者自己转运').click()
  await tap('提交')
  await answerMessage('其他设备：救护车', '本机的')
  await flashes('提交成功')
  const mergedFields = {
    ZhuanSongMS: '对碘造影剂过敏！',
    ZhuanSongGJ: '2',
    BingQingMS: '夜间憋醒',
    ChuBuZD: '心力衰竭'
  }
  expect(await lastAsked('ShangXiaZhuanBL')).toMatchObject(mergedFields)
})

test('hospital 0009 refers insured patients only with their card; a referral up names no other hospital', async () => {
  await signIn(twoCampusDoctor)
  setPatient(patient)
  open('html/Patient/ZhuanZhenSQD_win', { zhuanZhenLX: 'up', shequName: '桐川市人民医院' })
  await tap('提交')
  await flashes('医保病人医保卡号不能为空！')
  await screen.getByLabelText('否', { exact: true }).click()
  await tap('提交')
  await flashes('期望住院时间不能为空！')
  expect(await lastAsked('GetZhuanZhenD')).toMatchObject({ SheQuID: '0009', ZhenDuan: '(上转病历)' })
  expect(await lastAsked('GetZhuanZhenD')).not.toHaveProperty('HospitalID')
})

async function reply(text: string) {
  await fill('请输入回复内容', text)
  await tap('回复')
  await expect.element(row(text)).toHaveTextContent('我：')
}

test('online help begins one thread about the current patient, which the chosen doctor answers', async () => {
  await signIn(twoCampusDoctor)
  const [{ BingRenID, XingMing: BingRenXM }] = await appService.post('GetZhuanZhenBRLB', { SouSuoGJZ: '01' })
  setPatient({ BingRenID, BingRenXM })
  open('html/Patient/XuanZeYY_win', { type: 'ZaiXian' })
  await tap('桐川市人民医院', '林知远')
  await reply('请看心电图')
  await reply('补充：肌钙蛋白升高')
  await expect.element(row('请看心电图')).toBeVisible()

  await signIn(accounts.wardDoctor)
  open('html/Patient/ZaiXianBZDetail_win')
  await expect.element(row('请看心电图')).toHaveTextContent(`姓名:${BingRenXM}`)
  await row('请看心电图').click()
  await expect.element(row('肌钙蛋白')).not.toHaveTextContent('我：')
  await reply('建议急诊造影')
})

test('a new thread names its doctor, and its second message does not go to an older thread', async () => {
  const createThread = (openID: string) => ({ openID, YiShengXM: '林知远', BingRenXM: null })
  await signIn(accounts.communityDoctor)
  const previousCount = await timesAsked('SaveZaiXianBZ')
  await hospital.answer('SaveZaiXianBZ', null, 2)
  await hospital.hold('SaveZaiXianBZ', 1)
  await hospital.answer('GetZaiXianBZList', [createThread('old')])
  open('html/Patient/ZhuanZZXDetail_win', { type: 'add', YiShengID: '1', YiShengXM: '林知远' })
  await shows('林知远')
  await fill('请输入回复内容', '第一条')
  await tap('回复')
  await expect.poll(() => timesAsked('SaveZaiXianBZ')).toBe(previousCount + 1)
  await hospital.answer('GetZaiXianBZList', ['old', 'new'].map(createThread))
  // The keyboard stays open with half-typed pinyin. WebKit then only fires `change`, when the field loses focus.
  const replyField = screen.getByLabelText('请输入回复内容')
  const dispatch = (type: string) => replyField.element().dispatchEvent(new Event(type))
  dispatch('compositionstart')
  await fill('请输入回复内容', '第一条第二条')
  await hospital.release('SaveZaiXianBZ', 0)
  await flashes('回复成功')
  dispatch('change')
  await expect.element(replyField).toHaveValue('第二条')
  await tap('回复')
  await expect.poll(() => timesAsked('SaveZaiXianBZ')).toBe(previousCount + 2)
  await expect.element(replyField).toHaveValue('')
  expect(await lastAsked('SaveZaiXianBZ')).toMatchObject({ NeiRong: '第二条', OpenID: 'new' })
})

test('a first reply whose answer was lost shows if it was saved, and the next one begins no second thread', async () => {
  const createThread = (openID: string) => ({ openID, YiShengXM: '林知远', BingRenXM: null })
  await signIn(accounts.communityDoctor)
  await hospital.answer('GetZaiXianBZList', [createThread('old')])
  await hospital.fail('SaveZaiXianBZ', { broken: true })
  await hospital.hold('SaveZaiXianBZ', 1)
  const previousCount = await timesAsked('SaveZaiXianBZ')
  open('html/Patient/ZhuanZZXDetail_win', { type: 'add', YiShengID: '1', YiShengXM: '林知远' })
  await fill('请输入回复内容', '加用一次')
  await tap('回复')
  await expect.poll(() => timesAsked('SaveZaiXianBZ')).toBe(previousCount + 1)
  await hospital.answer('GetZaiXianBZList', ['old', 'new'].map(createThread))
  await hospital.answer('GetZaiXianBZ', [{ NeiRong: '加用一次', YiShengHFBZ: 1 }])
  await hospital.release('SaveZaiXianBZ', 0)
  await answerMessage('不能确定是否成功')
  await expect.element(row('加用一次')).toBeVisible()
  await fill('请输入回复内容', '明日复查')
  await tap('回复')
  await expect.poll(() => timesAsked('SaveZaiXianBZ')).toBe(previousCount + 2)
  expect(await lastAsked('SaveZaiXianBZ')).toMatchObject({ NeiRong: '明日复查', OpenID: 'new' })
})

test('a thread begun from the list is about no patient, whoever was open last', async () => {
  await signIn(accounts.communityDoctor)
  setPatient(patient)
  open('html/Patient/ZhuanZZiXun_win')
  await tap('新增会话', '桐川市人民医院', '林知远')
  await reply('想请教用药')
  expect(await lastAsked('SaveZaiXianBZ')).not.toHaveProperty('BingRenID')
  await tap('返回', '返回', '返回')
  await expect.element(row('想请教用药')).toBeVisible()
})
