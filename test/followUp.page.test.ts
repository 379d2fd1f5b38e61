import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getCurrentDate } from '@/script/dates'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from './app'
import { isOnTop, shows, tab } from './screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const button = (name: string | RegExp) => screen.getByRole('button', { name }).last()
const sent = async (action: string, field: string) => (await hospital.calls(action)).map(call => call[field])

test('a patient is followed, tagged and reminded; the list keeps its filter', async () => {
  storage.set('ydzj_SheZhi', { KeShiID: '1' })
  await hospital.answer('GetYiShengXXList', [], 1)
  open('html/HuanZheGL/MyPatient/NewMyPatientList_win')
  await button(/^糖尿病$/).click()
  await screen.getByRole('button', { name: /住 \d/ }).first().click()
  const name = storage.get('患者姓名')
  expect(storage.get('住院标志')).toBe(1)

  await hospital.fail('SaveHuanZhenSC', { refuse: '系统繁忙' }, 1)
  await button(/^关注$/).click()
  await button('确定').click()
  await button(/^关注$/).click()
  await button('取消关注').click()
  await shows('已取消关注')
  expect(await sent('SaveHuanZhenSC', 'ZuoFeiBZ')).toEqual(['0', '0', '1'])

  await button(/^糖尿病$/).click()
  await button('修改标签').click()
  await shows('修改成功！')

  await tab('门诊记录').click()
  await button('复诊提醒').click()
  await button('确定').click()
  await shows('已成功向患者发送复诊提醒！')
  expect(screen.getByRole('button', { name: '复诊提醒' }).all()).toHaveLength(1)
  expect(topWindow().name).toBe('BingRenXX')
  expect(storage.get('ydzj_SheZhi')).toEqual({ KeShiID: '1' })

  await button('返回').click()
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  await expect.element(screen.getByText(name)).not.toBeInTheDocument()
})

test('a plan is open until it has a record', async () => {
  const patient = [{ HuanZheID: 7, XingMing: '随访人' }]
  async function makePlan(record: string) {
    await button('新增').click()
    await hospital.answer('GetHuanZheGZList', patient, 1)
    await button(/随访对象/).click()
    await button(/随访人/).click()
    await isOnTop('XinZengSFJH_win')
    answerNext('date', '2099-01-05')
    await button(/请选择随访日期/).click()
    await button(/请选择随访类别/).click()
    await button(/^门诊$/).click()
    await screen.getByPlaceholder('请输入随访内容').fill(record)
    await button('保存').click()
    await isOnTop('SuiFangJH_win')
  }
  open('html/SuiFangGL/SuiFangJH_win')
  await makePlan('')
  await screen.getByPlaceholder('请输入姓名搜索').fill('随访人')
  await button(/随访人/).click()
  await screen.getByPlaceholder('请输入随访内容').fill('血压平稳')
  await button('保存').click()
  await shows('随访方式不能为空')
  await button(/请选择随访方式/).click()
  await button(/^电话$/).click()
  await button('保存').click()
  await isOnTop('SuiFangJH_win')
  await tab('已完成').click()
  await expect.element(button(/随访人/)).toHaveTextContent(`执行时间：${getCurrentDate()}`)

  await makePlan('已当面随访')
  expect(await sent('SaveSuiFangJH', 'SuiFangZT')).toEqual(['0', '1', '1'])
})

test('a notice goes to those who were ticked, also when a search has hidden them since', async () => {
  const patients = ['王一', '王二', '李三', '赵四'].map((XingMing, HuanZheID) => ({ HuanZheID, XingMing }))
  await hospital.answer('GetHuanZheGZList', patients, 1)
  open('html/XiaoXiGL/XiaoXiZX_win')
  await button('发消息').click()
  await button('添加联系人').click()
  await shows('赵四')
  const search = screen.getByPlaceholder('请输入姓名搜索')
  await search.fill('王')
  await screen.getByRole('switch', { name: '全选' }).click()
  await search.fill('李')
  await expect.element(screen.getByRole('switch', { name: '全选' })).not.toBeChecked()
  await screen.getByRole('checkbox', { name: '李三' }).click()
  await button('确定').click()
  await shows('已选择的联系人（3）')
  await screen.getByRole('checkbox', { name: '王二' }).click()
  await button('确定').click()

  await button('发送').click()
  await shows('通知内容不能为空！')
  await button('复诊模版').click()
  await button('发送').click()
  await isOnTop('XiaoXiZX_win')
  await expect.element(screen.getByRole('listitem').first()).toHaveTextContent(/李三.*前往本院内科复诊/)
  expect(await sent('SaveTiXing', 'HuanZheList')).toEqual([
    [
      { BingRenID: 0, BingRenXM: '王一', BingRenNL: 0 },
      { BingRenID: 2, BingRenXM: '李三', BingRenNL: 0 }
    ]
  ])
  await button('发消息').click()
  await shows('已选择的联系人（0）')
})
