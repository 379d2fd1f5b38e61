import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setOutpatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { toasts } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { accounts } from '../../../test/app'
import { startRecord } from '../../../test/record'
import { answerMessage, buttonWith, flashes, tab } from '../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()
const LAB_LIST_ACTION = 'GetJianYanWJZLSList'

async function openLists(hospitalCode?: string) {
  await enterWard(hospitalCode)
  storage.remove('weiJiZhiJYKeShiID1')
  const departments: { KeShiID: string; KeShiMC: string }[] = (await appService.post('GetYongHuKS'))!
  preferences.set('UserDeptList', JSON.stringify(departments))
  open('html/WeiJiZhi/WeiJiZhiList_win')
  await expect.element(tab(/今日\(\d+\)/)).toBeVisible()
  return departments
}

function scrollToEnd(pageName: string) {
  const element = [...document.querySelectorAll(`[data-page="html/WeiJiZhi/${pageName}"]`)].at(-1)!
  element.scrollTop = element.scrollHeight
}

test('a confirmation survives a failure and then shows in every list of its kind', async () => {
  const [, secondDepartment] = await openLists()
  await tab('科室').click()
  await buttonWith(/心血管内科\(/).click()
  await screen.getByLabelText(secondDepartment!.KeShiMC).click()
  await expect.poll(() => lastAsked(LAB_LIST_ACTION)).toMatchObject({ KeShiID: secondDepartment!.KeShiID })
  const unconfirmedCard = buttonWith(/未确认/).first()
  await tab('历史').click()
  await unconfirmedCard.click()
  await screen.getByPlaceholder('请输入处理意见').fill('已补钾')
  await hospital.fail('UpdateJianYanWJZFK', { refuse: '维护中' })
  const firstPageCalls = async () =>
    (await hospital.calls(LAB_LIST_ACTION)).filter(call => Number(call.PageIndex) === 1)
  const previousCount = (await firstPageCalls()).length
  await buttonWith('确 认').click()
  await buttonWith('确定').click()
  // The refusal reloads the three lists and the value itself.
  const countAfterRefusal = previousCount + 4
  await expect.poll(async () => (await firstPageCalls()).length).toBe(countAfterRefusal)
  const { index } = topWindow()!.pageParam as { index: number }
  await buttonWith('确 认').click()
  await flashes('检验危急值确认成功')

  const reloadedLists = async () =>
    (await firstPageCalls()).slice(countAfterRefusal).map(call => `${call.LeiXing}|${call.KeShiID}`)
  await expect
    .poll(async () => (await reloadedLists()).sort())
    .toEqual(['1|', '2|', `|${secondDepartment!.KeShiID}`])
  const card = buttonWith(/检验项目/).nth(index)
  await expect.element(card).toHaveTextContent('已确认')
  await card.click()
  await expect.element(screen.getByText('已补钾')).toBeVisible()
  await expect.element(screen.getByText('林知远')).toBeVisible()
  expect(buttonWith('确 认').query()).toBeNull()
})

test('a value opens even if it fails to reload, and shows a colleague’s confirmation beside what the user has typed', async () => {
  const colleague = await hospital.signIn(accounts.head)
  await openLists()
  await tab('历史').click()
  const unconfirmedCards = buttonWith(/未确认/)
  await expect.element(unconfirmedCards.first()).toBeVisible()
  await hospital.fail(LAB_LIST_ACTION, { status: 500 })
  await unconfirmedCards.first().click()
  const { index, json } = topWindow()!.pageParam as { index: number; json: { JiLuXH: string }[] }
  await expect.element(buttonWith(/^未能核对/)).toBeVisible()
  await screen.getByPlaceholder('请输入处理意见').fill('已复查')

  const confirmAsColleague = (valueIndex: number, BeiZhu: string) =>
    colleague.ask('API_BingRenYW.svc/UpdateJianYanWJZFK', {
      JianYanWZJID: json[valueIndex].JiLuXH,
      QueRenRXM: '顾明哲',
      BeiZhu
    })
  await confirmAsColleague(index, '已予葡萄糖酸钙静推，请勿重复')
  await buttonWith('确 认').click()
  await answerMessage('该危急值已由顾明哲确认')
  await expect.element(screen.getByText('已予葡萄糖酸钙静推，请勿重复')).toBeVisible()
  await expect.element(screen.getByPlaceholder('请输入处理意见')).toHaveValue('已复查')
  expect(buttonWith('确 认').query()).toBeNull()
  await buttonWith('返回').last().click()
  await answerMessage('处理意见尚未提交')
  const cardAt = (valueIndex: number) => buttonWith(/检验项目/).nth(valueIndex)
  await expect.element(cardAt(index)).toHaveTextContent('已确认')

  const nextIndex = json.findIndex(
    (_, valueIndex) => valueIndex > index && cardAt(valueIndex).element().textContent.includes('未确认')
  )
  await confirmAsColleague(nextIndex, '已补钾')
  await cardAt(nextIndex).click()
  await expect.element(screen.getByText('已补钾')).toBeVisible()
  expect(screen.getByPlaceholder('请输入处理意见').query()).toBeNull()
})

test('a value of today is found among the earlier ones after midnight', async () => {
  await enterWard()
  const earlierValues = await appService.post(LAB_LIST_ACTION, { LeiXing: '2', KeShiID: '', PageIndex: 1 })
  const confirmedValue = earlierValues.find((row: { QueRenZT: string }) => row.QueRenZT === '已确认')
  const json = [{ ...confirmedValue, QueRenZT: '未确认', QueRenBZ: null }]
  open('html/WeiJiZhi/WeiJiZhiJYQR_win', { index: 0, json, from: { LeiXing: '1', keShiList: [] } })
  await expect.element(screen.getByText(confirmedValue.QueRenBZ)).toBeVisible()
})

const patientFields = { BingRenXM: '周建国', BingRenID: '2601001', QueRenZT: '未确认' }
const exam = { ...patientFields, JianChaID: '7', JianChaXM: '胸部CT', ZhuYuanBZ: 1 }
const lab = { ...patientFields, JiLuXH: '7', JianYanZBMC: '血钾', JiuZhenLX: 2 }
test.each([
  {
    page: 'WeiJiZhiJCQR_win',
    list: 'GetJianChaWJZLSList',
    windowParams: { item: { ...exam, ChuangWeiHao: '07', ZhenDuanJG: '右侧气胸', SuoJian: '右肺压缩' } },
    correctedValue: { ...exam, ChuangWeiHao: '09', ZhenDuanJG: '左侧张力性气胸', SuoJian: '左肺压缩' },
    expectedTexts: ['左侧张力性气胸', '左肺压缩']
  },
  {
    page: 'WeiJiZhiJYQR_win',
    list: LAB_LIST_ACTION,
    windowParams: { index: 0, json: [{ ...lab, DangQianCW: '07', JianYanJGZ: 2.1 }] },
    correctedValue: { ...lab, DangQianCW: '09', JianYanJGZ: 7.1 },
    expectedTexts: ['7.1']
  },
  {
    page: 'WeiJiZhiJYQR_win',
    list: LAB_LIST_ACTION,
    windowParams: { index: 0, json: [{ ...lab, BingRenXM: '许承志', JianYanJGZ: 7.1 }] },
    correctedValue: { ...lab, DangQianCW: '09', JianYanJGZ: 7.1 },
    expectedTexts: ['周建国']
  },
  {
    page: 'WeiJiZhiJCQR_win',
    list: 'GetJianChaWJZLSList',
    windowParams: { item: { ...exam, BingRenID: '2601009', SuoJian: '右肺压缩' } },
    correctedValue: { ...exam, ChuangWeiHao: '09', SuoJian: '右肺压缩' },
    expectedTexts: ['右肺压缩']
  }
])(
  'a value that was corrected since its list was opened shows the correction: $list',
  async ({ page, list, ...example }) => {
    await enterWard()
    await hospital.answer(list, [example.correctedValue])
    open(`html/WeiJiZhi/${page}`, { ...example.windowParams, from: { LeiXing: '2', keShiList: [] } })
    for (const text of example.expectedTexts)
      await expect.element(screen.getByText(text, { exact: true })).toBeVisible()
    await answerMessage('危急值信息已更正，请重新查看')
    await buttonWith(/^检.信息/).click()
    await expect.element(screen.getByRole('heading', { name: /^09床 周建国/ })).toBeVisible()
  }
)

test('exams are confirmed in their own lists, and their reports open for the right patient', async () => {
  const departments = await openLists()
  await tab('检查').click()
  await tab('历史').click()
  await expect
    .poll(() => lastAsked('GetJianChaWJZLSList'))
    .toMatchObject({ KeShiIDList: departments.map(department => department.KeShiMC) })
  expect(document.querySelector('[data-page$=WeiJiZhiJYList_frm]')).toBeNull()
  await buttonWith(/检查项目.*未确认/)
    .first()
    .click()
  const { item } = topWindow()!.pageParam as { item: Record<string, string> }
  await buttonWith(/检查信息/).click()
  await expect.element(screen.getByText('检查所见：')).toBeVisible()
  expect([storage.get('病人姓名'), storage.get('Empi')]).toEqual([item.BingRenXM, ''])
  await buttonWith('返回').last().click()
  await buttonWith('确 认').click()
  await flashes('检查危急值确认成功')
  expect(await lastAsked('UpdateJianChaWJZFK')).toMatchObject({
    JianChaID: item.JianChaID,
    QueRenRGH: storage.get('ZhiGongID'),
    QueRenYJ: ''
  })
})

test('a low count of platelets is separated from the digits in its unit', async () => {
  await enterWard()
  const json = [
    { JiLuXH: 1, BingRenXM: '张伟', JianYanXMMC: '血小板计数', JianYanJGZ: 8, XIANGMUDW: '10^9/L' }
  ]
  open('html/WeiJiZhi/WeiJiZhiJYQR_win', { index: 0, json })
  await expect.element(screen.getByText('8×10^9/L', { exact: true })).toBeVisible()
  // The service may send no state for an unconfirmed value.
  await expect.element(screen.getByText('未确认')).toBeVisible()
})

test('the findings of an exam keep their lines and show no tags', async () => {
  await enterWard()
  const item = { BingRenXM: '张伟', SuoJian: '结节<5mm\n骨折', ZhenDuanJG: '主动脉夹层<br/>I型' }
  open('html/WeiJiZhi/WeiJiZhiJCQR_win', { item })
  const findingTexts = () =>
    [...document.querySelectorAll<HTMLElement>('.found')].map(element => element.innerText)
  await expect.poll(findingTexts).toEqual(['结节<5mm\n骨折', '主动脉夹层\nI型'])
})

test("an outpatient's value and its trend are requested by the number of the card", async () => {
  await openLists()
  await tab('历史').click()
  await buttonWith(/门诊 — /).click()
  await expect.element(screen.getByText('就诊卡号：80000034')).toBeVisible()
  await buttonWith(/检验信息/).click()
  await buttonWith(/^肌钙蛋白/).click()
  await expect.element(screen.getByRole('dialog').getByText('参考范围：')).toBeVisible()
  expect(await lastAsked('GetJianYanBGMXFW')).toMatchObject({ BingRenID: '80000034', ZhuYuanBZ: '0' })
})

test('lab values come in pages of thirty, and opening one clears the previous patient', async () => {
  await openLists('0007')
  const value = { BingRenID: 'B1', BingRenXM: '王明', DangQianCW: 12, JianYanZBMC: '钾', JiuZhenLX: 2 }
  await hospital.answer(LAB_LIST_ACTION, Array(30).fill(value))
  await tab('历史').click()
  await expect.element(tab('历史(30)')).toBeVisible()
  await hospital.answer(LAB_LIST_ACTION, [])
  await expect
    .poll(() => {
      scrollToEnd('WeiJiZhiJYList_frm')
      return lastAsked(LAB_LIST_ACTION)
    })
    .toMatchObject({ LeiXing: '2', PageIndex: 2 })
  await flashes('已经是最后一条信息了！')

  setOutpatient({ JiuZhenID: 'V9', JiuZhenKH: 'K7' })
  await buttonWith(/王明/).last().click()
  await expect.element(screen.getByRole('heading', { name: '12床 王明 钾' })).toBeVisible()
  expect((['病人ID', 'ZhuYuanBZ', 'JiuZhenKH'] as const).map(key => storage.get(key))).toEqual(['B1', '', ''])
})

test('each campus keeps its department, and shows nothing of the other after a failure', async () => {
  await openLists('0009')
  const [, secondDepartment] = (await appService.post('GetYongHuKS', { YuanQuMC: '1' }))!
  await tab('科室').click()
  await buttonWith(/心血管内科\(/).click()
  await screen.getByLabelText(secondDepartment.KeShiMC).click()

  await hospital.fail('GetYongHuKS', { status: 500 })
  await tab('桐川院区').click()
  await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
  expect(buttonWith(/检验项目/).query()).toBeNull()
  await buttonWith('加载失败，点击重试').click()
  await expect.poll(() => lastAsked(LAB_LIST_ACTION)).toMatchObject({ LeiXing: '1', YuanQuMC: '2' })

  await tab('松岗院区').click()
  await expect.poll(() => lastAsked(LAB_LIST_ACTION)).toMatchObject({ YuanQuMC: '1' })
  await tab('科室').click()
  await expect
    .poll(() => lastAsked(LAB_LIST_ACTION))
    .toMatchObject({ KeShiID: secondDepartment.KeShiID, YuanQuMC: '1' })
})

test('notices keep counting over several pages, and reload with a push', async () => {
  await enterWard()
  const createNotices = (firstNumber: number, count: number) =>
    Array.from({ length: count }, (_, index) => ({
      BingRenXM: `患者${firstNumber + index}号`,
      JianYanZBMC: '钾'
    }))
  await hospital.answer('GetWeiJiZhiList', createNotices(0, 30))
  open('html/WeiJiZhi/WeiJiZhi_win')
  await expect.element(buttonWith(/患者0号/)).toBeVisible()
  await hospital.answer('GetWeiJiZhiList', createNotices(30, 3))
  await expect
    .poll(() => {
      scrollToEnd('WeiJiZhi_frm')
      return buttonWith(/患者32号/).query()
    })
    .not.toBeNull()
  await buttonWith(/患者32号/).click()
  expect(topWindow()!.pageParam).toMatchObject({ index: 32 })
  await buttonWith('返回').last().click()

  await hospital.answer('GetWeiJiZhiList', [{ YeWuLX: 2, JianChaID: 'C1', JianYanZBMC: '头颅CT' }])
  sendEvent('ajpushMessEvent', { type: '危机值推送' })
  await buttonWith(/头颅CT/).click()
  expect(topWindow()).toMatchObject({ name: 'JianChaInfo_win', pageParam: { jianChaId: 'C1' } })
})

test('a saved confirmation is reported, also if the list behind it cannot be read', async () => {
  await openLists()
  await tab('历史').click()
  await buttonWith(/未确认/)
    .first()
    .click()
  await screen.getByPlaceholder('请输入处理意见').fill('已补钾')
  await expect.element(buttonWith('确 认')).toBeVisible()
  const previousCount = (await hospital.calls(LAB_LIST_ACTION)).length
  await hospital.fail(LAB_LIST_ACTION, { broken: true }, 3)
  toasts.splice(0)
  await buttonWith('确 认').click()
  await expect.poll(async () => (await hospital.calls(LAB_LIST_ACTION)).length).toBeGreaterThan(previousCount)
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(toasts.map(({ text }) => text)).toEqual(['检验危急值确认成功'])
  // The retry is not hidden below thirty rows of old values.
  await expect.element(buttonWith('加载失败').last()).toBeInViewport()
})

test('of two values with the id of their report, each is renewed by its own row', async () => {
  const [creatinine, potassium] = ['肌酐', '钾'].map(JianYanXMMC => ({ ...lab, JianYanXMMC, JianYanJGZ: 5 }))
  await enterWard()
  await hospital.answer(LAB_LIST_ACTION, [
    { ...creatinine, JianYanJGZ: 812 },
    { ...potassium, JianYanJGZ: 7.1 }
  ])
  const windowParams = { index: 1, json: [creatinine, potassium], from: { LeiXing: '2', keShiList: [] } }
  open('html/WeiJiZhi/WeiJiZhiJYQR_win', windowParams)
  await expect.element(screen.getByText('7.1', { exact: true })).toBeVisible()
})
