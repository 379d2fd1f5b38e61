import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { drag } from '@/kit/testing'
import { appService } from '@/script/api'
import { getCurrentDate } from '@/script/dates'
import { asText } from '@/script/serviceValue'
import type { FollowedPatientRow, FollowUpPlanRow } from '@/script/rows/followUp'
import { session } from '@/script/session'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { closeWindow, topWindow } from '@/shell/windows'
import { startAlliance } from './alliance'
import { answerMessage, fill, flashes, isOnTop, lastButton, shows, tab, tap } from './screen'
import { accounts } from './app'

const { hospital, signIn, open, timesAsked } = await startAlliance()
await signIn(accounts.wardDoctor)

const sent = async (action: string, field: string) => (await hospital.calls(action)).map(call => call[field])

test('a patient is followed, tagged and reminded; the list keeps its filter', async () => {
  storage.set('ydzj_SheZhi', { KeShiID: '1' })
  await hospital.answer('GetYiShengXXList', [], 1)
  open('html/HuanZheGL/MyPatient/NewMyPatientList_win')
  await tap('糖尿病')
  await screen.getByRole('button', { name: /住 \d/ }).first().click()
  const name = asText(storage.get('患者姓名'))
  expect(storage.get('住院标志')).toBe(1)

  await hospital.fail('SaveHuanZhenSC', { refuse: '系统繁忙' }, 1)
  await tap('关注', '确定', '关注', '取消关注')
  await shows('已取消关注')
  expect(await sent('SaveHuanZhenSC', 'ZuoFeiBZ')).toEqual(['0', '0', '1'])

  await tap('糖尿病', '修改标签')
  await shows('修改成功！')

  await tab('门诊记录').click()
  await tap('复诊提醒', '确定')
  await shows('已成功向患者发送复诊提醒！')
  expect(screen.getByRole('button', { name: '复诊提醒' }).all()).toHaveLength(1)
  expect(topWindow().name).toBe('BingRenXX')
  expect(storage.get('ydzj_SheZhi')).toEqual({ KeShiID: '1' })

  await tap('返回')
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  await expect.element(screen.getByText(name)).not.toBeInTheDocument()
})

test.each([
  ['opened from the chat', {}],
  ['whose tags another device has changed since', { BiaoQianList: [] }]
])('a patient %s keeps the existing tags', async (_, listed) => {
  const own = await appService.postList<FollowedPatientRow>('GetHuanZheGZList', {
    ZhiGongGH: session('ZhiGongID')
  })
  const patient = own!.find(({ BiaoQianList }) => BiaoQianList?.length)!
  setAlliancePatient(patient)
  await hospital.fail('GetHuanZheGZList', { status: 500 }, 1)
  open('html/HuanZheGL/MyPatient/BingRenXX', { data: { XingMing: patient.XingMing, ...listed } })
  await tap('加载失败，点击重试', '修改标签')
  await flashes('修改成功！')
  expect((await sent('SaveHuanZhenBQ', 'BiaoQianList')).at(-1)).toEqual(patient.BiaoQianList)
})

test('a tag that another device has added since stays beside the one added here', async () => {
  const [first, added] = ['高血压', '糖尿病'].map((BiaoQianMC, id) => ({
    BiaoQianID: String(id),
    BiaoQianMC
  }))
  const answerTags = (...BiaoQianList: object[]) =>
    hospital.answer('GetHuanZheGZList', [{ HuanZheID: '7', BiaoQianList }])
  setAlliancePatient({ HuanZheID: 7, XingMing: '王一' })
  await answerTags(first)
  open('html/HuanZheGL/MyPatient/BingRenJBXX', {})
  await tap('其他')
  await answerTags(first, added)
  await hospital.answer('SaveHuanZhenBQ', null)
  await tap('修改标签')
  await flashes('修改成功！')
  const saved = (await sent('SaveHuanZhenBQ', 'BiaoQianList')).at(-1)
  expect(saved).toEqual([first, added, { BiaoQianID: '5', BiaoQianMC: '其他' }])
})

test('no records are requested for a patient without a number', async () => {
  const asked = () => Promise.all(['GetGuaHaoYYXX', 'GetMenZhenXX', 'GetZhuYuanList'].map(timesAsked))
  const before = await asked()
  setAlliancePatient({ HuanZheID: 7, XingMing: '无名氏', ShenFenZH: null, JiuZhenKH: ' ' })
  for (const page of ['HuanZheGL/MyPatient/GuaHaoJL', 'DrUnion/NewMZ/MenZhenJL', 'DrUnion/NewZY/ZhuYuanJL']) {
    open(`html/${page}`)
    await isOnTop(page.split('/').at(-1)!)
    await expect.element(screen.getByText(/^没有.+，无法查询$/)).toBeVisible()
  }
  expect(await asked()).toEqual(before)
})

test('a plan is open until it has a record', async () => {
  const patient = [{ HuanZheID: 7, XingMing: '随访人' }]
  async function makePlan(record: string) {
    await tap('新增')
    await hospital.answer('GetHuanZheGZList', patient, 1)
    await tap(/随访对象/, /随访人/)
    await isOnTop('XinZengSFJH_win')
    answerNext('date', '2099-01-05')
    await tap(/请选择随访日期/, /请选择随访类别/, '门诊')
    await fill('请输入随访内容', record)
    await tap('保存')
    await isOnTop('SuiFangJH_win')
  }
  open('html/SuiFangGL/SuiFangJH_win')
  await makePlan('')
  await fill('请输入姓名搜索', '随访人')
  await tap(/随访人/)
  await fill('请输入随访内容', '血压平稳')
  await tap('返回')
  await answerMessage('随访记录尚未保存', '取消')
  await tap('保存')
  await shows('随访方式不能为空')
  await tap(/请选择随访方式/, '电话', '保存')
  await isOnTop('SuiFangJH_win')
  await tab('已完成').click()
  await expect.element(lastButton(/随访人/)).toHaveTextContent(`执行时间：${getCurrentDate()}`)

  await makePlan('已当面随访')
  expect(await sent('SaveSuiFangJH', 'SuiFangZT')).toEqual(['0', '1', '1'])
})

test('a record is opened and saved with what another device has added by now', async () => {
  open('html/SuiFangGL/SuiFangJH_win')
  await tab('已完成').click()
  const record = screen.getByRole('button', { name: /随访类别/ }).last()
  await expect.element(record).toBeVisible()
  const rows: FollowUpPlanRow[] = (await appService.post('GetSuiFangJHList', { SuiFangZT: '1' }))!
  const extend = (SuiFangNR: string) =>
    appService.post('SaveSuiFangJH', { ...rows.at(-1)!, SuiFangNR, SuiFangZT: '1' })
  await extend('青霉素过敏')
  await record.click()
  await expect.element(screen.getByPlaceholder('请输入随访内容')).toHaveValue('青霉素过敏')
  await fill('请输入随访内容', '青霉素过敏\n血压平稳')
  await extend('青霉素过敏\n停用布洛芬')
  await tap('保存')
  await answerMessage('其他设备：…停用布洛芬', '都保留')
  await isOnTop('SuiFangJH_win')
  expect((await sent('SaveSuiFangJH', 'SuiFangNR')).at(-1)).toBe('青霉素过敏\n停用布洛芬\n血压平稳')
})

test('a plan that another device has recorded since is not deleted with its record', async () => {
  open('html/SuiFangGL/SuiFangJH_win')
  const plan = screen.getByRole('button', { name: /随访类别/ }).first()
  await expect.element(plan).toBeVisible()
  const [row]: FollowUpPlanRow[] = (await appService.post('GetSuiFangJHList', { SuiFangZT: '0' }))!
  await appService.post('SaveSuiFangJH', { ...row, SuiFangNR: '青霉素过敏', SuiFangZT: '1' })
  await drag(plan, -120)
  await tap('删除')
  await flashes('内容已有变化，列表已更新')
  expect(await timesAsked('CancelSuiFangJH')).toBe(0)
})

test('an expired plan leaves the tab 已过期 once it has a record', async () => {
  open('html/SuiFangGL/SuiFangJH_win')
  await tab('已过期').click()
  const plans = screen.getByRole('listitem')
  await expect.poll(() => plans.all()).toHaveLength(2)
  await plans
    .first()
    .getByRole('button', { name: /随访类别/ })
    .click()
  await fill('请输入随访内容', '补做随访')
  await tap(/请选择随访方式/, '电话', '保存')
  await isOnTop('SuiFangJH_win')
  await expect.poll(() => plans.all()).toHaveLength(1)
})

test('a notice goes to those who were ticked, also when a search has hidden them since', async () => {
  const patients = ['王一', '王二', '李三', '赵四'].map((XingMing, HuanZheID) => ({ HuanZheID, XingMing }))
  await hospital.answer('GetHuanZheGZList', patients, 2)
  open('html/XiaoXiGL/XiaoXiZX_win')
  await tap('发消息', '添加联系人')
  await shows('赵四')
  const search = screen.getByPlaceholder('请输入姓名搜索')
  await search.fill('王')
  await screen.getByRole('switch', { name: '全选' }).click()
  await search.fill('李')
  await expect.element(screen.getByRole('switch', { name: '全选' })).not.toBeChecked()
  await screen.getByRole('checkbox', { name: '李三' }).click()
  await tap('确定')
  await shows('已选择的联系人（3）')
  await screen.getByRole('checkbox', { name: '王二' }).click()
  await tap('添加联系人')
  await search.fill('李')
  await search.fill('')
  await expect.element(screen.getByRole('checkbox', { name: '王二' }).last()).not.toBeChecked()
  await tap('确定')
  await shows('已选择的联系人（2）')
  await tap('确定')

  await tap('发送')
  await shows('通知内容不能为空！')
  await tap('复诊模版', '返回', '返回')
  await answerMessage('通知尚未发送', '取消')
  await tap('确定', '发送')
  await isOnTop('XiaoXiZX_win')
  await expect.element(screen.getByRole('listitem').first()).toHaveTextContent(/李三.*前往本院内科复诊/)
  expect(await sent('SaveTiXing', 'HuanZheList')).toEqual([
    [
      { BingRenID: 0, BingRenXM: '王一', BingRenNL: 0 },
      { BingRenID: 2, BingRenXM: '李三', BingRenNL: 0 }
    ]
  ])
  await tap('发消息')
  await shows('已选择的联系人（0）')
})

test.each([
  ['is no longer kept as a draft', '请于周一复诊', undefined],
  ['leaves the draft of the next one', '请空腹前来', '通知尚未发送']
])('a notice whose page was closed while it was being sent %s', async (_, written, unsaved) => {
  storage.set('SelectedIDList', ['7'])
  const person = { HuanZheID: 7, XingMing: '王一', XingBie: '女', NianLing: 45 }
  storage.set('SelectedHuanZheList', [{ ...person, ShouJiHao: '', ShenFenZH: '', JiuZhenKH: '' }])
  storage.set('TiXingNR', '请于周一复诊')
  open('html/XiaoXiGL/YiXuanLXR_win')
  await hospital.hold('SaveTiXing', 1)
  await tap('确定', '发送')
  await expect.poll(() => topWindow().pendingSaveCount).toBe(1)
  closeWindow('FaXiaoXi_win')
  expect(topWindow().describeUnsaved!()).toBe('通知尚未发送')
  storage.set('TiXingNR', written)
  await hospital.release('SaveTiXing', 0)
  await flashes('已提交')
  expect(topWindow().describeUnsaved!()).toBe(unsaved)
})
