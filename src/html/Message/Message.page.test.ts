import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { fieldsAsValues } from '@/script/testing'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button, tab, tap } from '../../../test/screen'
import { routeByPushKind } from '../parts/pushKinds'

const { hospital, signIn, open } = await startApp()

const text = (content: string) => screen.getByText(content, { exact: true })
const pendingRequest = () => button(/未审批/).first()
const menuEntries = () => [...document.querySelectorAll('.menu-entry')]

async function openMenu() {
  open('html/Contacts/ContactsList_win')
  await button('消息').click()
  await expect.element(button('系统消息')).toBeVisible()
}

test('the menu shows what the hospital has switched on, and a tap removes the red dot', async () => {
  await signIn(accounts.wardDoctor)
  storage.set('抗生素审批', 1)
  await openMenu()
  expect(menuEntries().map(entry => entry.textContent.trim())).toEqual(
    '系统消息 会诊消息 会话消息 图文咨询 危急值消息 抗生素审批'.split(' ')
  )
  await expect.element(button('抗生素审批')).toHaveClass('red-dot')
  await expect.element(button('危急值消息')).not.toHaveClass('red-dot')
  await button('抗生素审批').click()
  expect([topWindow().name, storage.get('抗生素审批')]).toEqual(['KangShengSuList_win', 0])

  storage.set('YiYuanDZCS', '{}')
  await openMenu()
  expect(menuEntries()).toHaveLength(1)
})

test('a failed approval keeps the opinion; a decision shows afterwards', async () => {
  open('html/Message/KangShengSuList_win')
  await pendingRequest().click()
  await screen.getByPlaceholder('请输入会诊建议').fill('同意，注意肾功能')
  await hospital.fail('UpdateKangShengSSP', { refuse: '系统繁忙' })
  await button('确 认').click()
  await answerMessage('系统繁忙')
  await button('确 认').click()
  await expect.element(screen.getByRole('listitem').first()).toHaveTextContent('已审批')
  await button(/已审批/)
    .first()
    .click()
  await expect.element(text('同意，注意肾功能')).toBeVisible()
  await expect.element(button('确 认')).not.toBeInTheDocument()
})

test('a pushed request leaves the opinion typed for another one, and all windows of a decided request close', async () => {
  const createRequest = (ShenQingDID: string, BingRenXM: string) => ({
    ShenQingDID,
    BingRenXM,
    ShenPiZT: '0'
  })
  const opinion = screen.getByRole('textbox')
  await hospital.answer('UpdateKangShengSSP', null, 2)
  open('html/Message/KangShengSuDetail_win', { item: createRequest('1', '甲') })
  await opinion.fill('减量')
  for (let push = 0; push < 2; push++) routeByPushKind.抗生素审批.open!(createRequest('2', '乙'))
  await expect.element(button(/乙/)).toBeVisible()
  await tap('确 认')
  await expect.element(opinion).toHaveValue('减量')
  await tap('确 认')
  await expect
    .poll(async () => (await hospital.calls('UpdateKangShengSSP')).slice(-2))
    .toMatchObject([
      { ShenQingDID: '2', HuiZhenJY: '' },
      { ShenQingDID: '1', HuiZhenJY: '减量' }
    ])
})

test.each([
  // Another campus may use the same ids, and a request may have two rows of one drug.
  [
    accounts.wardDoctor,
    '剂量',
    { YaoWuMC: '替加环素', YongFa: 'q12h', LiaoCheng: '7天', BingRenZYID: 5 },
    [{ BingRenZYID: 6 }, { YongFa: '首剂', LiaoCheng: '1天', JiLiang: '9g' }]
  ],
  ['13800000004', '单次剂量', {}, []],
  // Requests of the other type may have the same ids.
  [
    '13800006012',
    '用量',
    { ShenPiZT: '00', ShenQingLX: 1, ZhuanJiaBZ: 2 },
    [{ ShenQingLX: 0, JiLiang: '9g' }]
  ]
])(
  'for %s, a request whose %s was corrected while it waited is shown again before it is decided on',
  async (account, _, fields, otherRows) => {
    await signIn(account)
    const request = { ShenQingDID: '1', BingRenXM: '甲', ShenPiZT: 0, JiLiang: '1g', ...fields }
    const createRows = (correctedFields: object) => [
      ...otherRows.map(row => ({ ...request, ...row })),
      { ...request, ShenQingDID: 1, ...correctedFields }
    ]
    const opinion = screen.getByRole('textbox', { name: '建议' })
    const previousCount = (await hospital.calls('UpdateKangShengSSP')).length

    await hospital.hold('GetKangShengSSPList', 1)
    await hospital.answer('GetKangShengSSPList', createRows({ ShenPiZT: '11', JiLiang: '2g' }))
    open('html/Message/KangShengSuDetail_win', { item: request })
    await opinion.fill('注意肾功能')
    await hospital.release('GetKangShengSSPList', 0)
    if (account === '13800000004') await tap(/会诊结果/, '通过')

    await hospital.answer('GetKangShengSSPList', createRows({ JiLiang: '0.5g' }), 3)
    await tap('确 认')
    await answerMessage('申请内容已更新，请查看后再审批')
    await expect.element(text('0.5g')).toBeVisible()
    await hospital.fail('GetKangShengSSPList', { broken: true })
    await tap('确 认')
    await answerMessage('没有保存')
    expect(await hospital.calls('UpdateKangShengSSP')).toHaveLength(previousCount)

    await hospital.answer('GetKangShengSSPList', createRows({ JiLiang: '0.5g' }))
    await hospital.answer('UpdateKangShengSSP', null)
    await tap('确 认')
    await expect
      .poll(async () => Object.values((await hospital.calls('UpdateKangShengSSP'))[previousCount] ?? {}))
      .toContain('注意肾功能')
  }
)

test.each(['opening', 'save'])(
  'a correction that is found at the %s, while a push is in front, is announced only in its own window',
  async moment => {
    await signIn(accounts.wardDoctor)
    const request = { ShenQingDID: '1', BingRenXM: '甲', ShenPiZT: 0, JiLiang: '1g' }
    const previousCount = (await hospital.calls('GetKangShengSSPList')).length
    if (moment === 'opening') await hospital.hold('GetKangShengSSPList', 1)
    await hospital.answer('GetKangShengSSPList', [{ ...request, JiLiang: '0.5g' }])
    if (moment === 'save') await hospital.answer('GetKangShengSSPList', [request])
    open('html/Message/KangShengSuDetail_win', { item: request })
    await expect.poll(() => hospital.calls('GetKangShengSSPList')).toHaveLength(previousCount + 1)
    if (moment === 'save') {
      await hospital.hold('GetKangShengSSPList', 1)
      await hospital.answer('GetKangShengSSPList', [{ ...request, JiLiang: '0.5g' }])
      await tap('确 认')
      await expect.poll(() => hospital.calls('GetKangShengSSPList')).toHaveLength(previousCount + 2)
    }
    routeByPushKind.抗生素审批.open!({ ...request, ShenQingDID: '2', BingRenXM: '乙' })
    await expect.element(button(/乙/)).toBeVisible()
    await hospital.release('GetKangShengSSPList', 0)
    await new Promise(resolve => setTimeout(resolve, 300))
    expect(screen.getByRole('alertdialog').query()).toBeNull()
    await tap('返回')
    await answerMessage('申请内容已更新，请查看后再审批')
    await expect.element(text('0.5g')).toBeVisible()
  }
)

test('a corrected drug comes with its own reasons for a refusal', async () => {
  await signIn('13800000004')
  const request = { ShenQingDID: '1', BingRenXM: '甲', ShenPiZT: 0, YaoPinID: 1, YaoWuMC: '头孢曲松' }
  await hospital.answer('GetKangShengSSPList', [request])
  await hospital.answer('GetKangShengSSPJJYYList', ['头孢过敏'])
  open('html/Message/KangShengSuDetail_win', { item: request })
  await tap(/会诊结果/, '未通过', /拒绝理由/, '头孢过敏')
  await hospital.answer('GetKangShengSSPList', [{ ...request, YaoPinID: 2, YaoWuMC: '万古霉素' }])
  await hospital.answer('GetKangShengSSPJJYYList', ['肾功能不全'])
  await tap('确 认')
  await answerMessage('申请内容已更新，请查看后再审批')
  await expect.element(screen.getByRole('textbox', { name: '建议' })).toHaveValue('')
  await tap(/拒绝理由/, '肾功能不全')
  expect((await hospital.calls('GetKangShengSSPJJYYList')).at(-1)).toMatchObject({ YaoPinID: '2' })
})

test('a request opens its patient by the id of the stay', async () => {
  open('html/Message/KangShengSuDetail_win', {
    item: fieldsAsValues('BingRenXM', 'BingAnHao', 'BingRenZYID')
  })
  await tap(/BingRenXM/)
  await expect.poll(() => storage.get('病人ID')).toBe('BingRenZYID')
})

test('hospital 0004 requires a result; a reason replaces the opinion and goes with it if it is withdrawn or the request approved', async () => {
  await signIn('13800000004')
  open('html/Message/KangShengSuList_win')
  await pendingRequest().click()
  await button('确 认').click()
  await answerMessage('请选择会诊结果')
  await screen.getByPlaceholder('请输入会诊建议').fill('再议')
  await tap(/会诊结果/, '未通过', /请选择拒绝理由/, '用药指征不明确', /会诊结果/, '通过')
  await expect.element(screen.getByPlaceholder('请输入会诊建议')).toHaveValue('')
  await tap(/会诊结果/, '未通过', /请选择拒绝理由/, '用药指征不明确', /拒绝理由/, '请选择拒绝理由......')
  await expect.element(screen.getByPlaceholder('请输入会诊建议')).toHaveValue('')
  await tap(/会诊结果/, '未通过', /请选择拒绝理由/, '用药指征不明确', '确 认')
  await expect.element(screen.getByRole('listitem').first()).toHaveTextContent('未通过')
  expect((await hospital.calls('UpdateKangShengSSP')).at(-1)).toMatchObject({
    ShenQingTZ: '2',
    HuiZhenJY: '用药指征不明确'
  })
})

test('hospital 6012 decides on the level of the role, and lists by kind, day and department', async () => {
  await signIn('13800006012')
  await hospital.answer('GetKangShengSSPList', [
    { ShenQingDID: '7', ShenQingLX: 1, ShenQingRQ: '2020-03-02 08:00', ShenPiZT: '00', ZhuanJiaBZ: 2 },
    { ShenQingDID: '8', ShenQingLX: 0, ShenQingRQ: '2020-03-02 08:00', ShenPiZT: '10', ZhuanJiaBZ: 4 },
    { ShenQingDID: '9', ShenQingLX: 0, ShenQingRQ: '2020-03-02 07:00', ShenPiZT: '10', ZhuanJiaBZ: 3 }
  ])
  open('html/Message/KangShengSuList_win')
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  await tab('科室').click()
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  await tab('历史').click()
  await expect.element(button(/已审批/)).toBeVisible()
  expect(screen.getByRole('listitem').all()).toHaveLength(2)
  expect(text('2020年03月02日').all()).toHaveLength(1)

  await pendingRequest().click()
  await expect.element(text('医务科建议')).toBeVisible()
  await hospital.answer('UpdateKangShengSSP', null)
  await button('确 认').click()
  await expect.element(tab('今日')).toHaveAttribute('aria-selected', 'true')
  expect((await hospital.calls('UpdateKangShengSSP')).at(-1)).toMatchObject({
    kangShengSSPID: '8',
    zhuangTai: '1',
    type: 0,
    ZhuanJiaBZ: 4
  })
})
