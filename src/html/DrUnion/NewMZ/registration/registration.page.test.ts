import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setTargetHospital } from '@/kit/alliance/flow'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { asText } from '@/script/serviceValue'
import { dialogs } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { closeWindow, openWindow } from '@/shell/windows'
import { startAlliance } from '../../../../../test/alliance'
import { answerMessage, isOnTop, lastButton, pressBack, row, shows, tap } from '../../../../../test/screen'
import { accounts } from '../../../../../test/app'

const { hospital, signIn, open, begin, timesAsked } = await startAlliance()

/** Chooses a number on a coming weekday. */
async function chooseSlot() {
  await tap('心血管内科')
  await screen
    .getByRole('tab')
    .nth(new Date().getDay() > 4 ? 3 : 1)
    .click()
  await screen
    .getByRole('button', { name: /普通门诊/ })
    .filter({ hasNotText: '号源：0' })
    .last()
    .click()
  await tap(/剩余号源:/)
  await expect.element(lastButton(/^\d+$/)).toBeInViewport()
  await tap(/^\d+$/)
  await isOnTop('GuaHaoYyContainer')
}

test('a booking is made once, for the chosen patient and hospital, though its record fails at first', async () => {
  await signIn(accounts.communityDoctor)
  await begin('预约挂号')
  const [HuanZheID, name] = [storage.get('患者ID'), asText(storage.get('患者姓名'))]
  await tap('桐川市人民医院北湖分院')

  // A push opens a page about another patient.
  openWindow({ page: 'html/XiaoXiGL/FaXiaoXi_win' })
  setAlliancePatient({ HuanZheID: 'other', XingMing: '别人' })
  setTargetHospital({ YiYuanID: '0001', YiYuanMC: '别处' })
  closeWindow('FaXiaoXi_win')
  await chooseSlot()

  await hospital.hold('SaveGuaHaoYY', 1)
  await hospital.fail('SaveMenZhenZZ', { refuse: '系统繁忙' }, 1)
  await expect.element(lastButton('预约')).toBeVisible()
  const bookButton = lastButton('预约').element() as HTMLElement
  bookButton.click()
  bookButton.click()
  await expect.poll(() => timesAsked('SaveGuaHaoYY')).toBe(1)
  await pressBack()
  await tap('等待')
  await hospital.release('SaveGuaHaoYY', 0)
  await tap('确定')
  await expect.element(screen.getByText(/就诊序号：\d+，取号密码：\d{6}/)).toBeVisible()
  await tap('返回')
  await answerMessage('记录尚未保存', '取消')
  await tap('保存预约记录')
  await shows('请提前半小时到达就诊区取号候诊。')
  await expect.element(screen.getByText(name).last()).toBeVisible()

  expect(await hospital.calls('SaveGuaHaoYY')).toMatchObject([
    { XINGMING: name, JIGOUDM: '0010', DANGTIANPBID: '' }
  ])
  const [failedRequest, savedRequest] = await hospital.calls('SaveMenZhenZZ')
  expect(savedRequest).toEqual(failedRequest)
  expect(savedRequest).toMatchObject({
    HuanZheID,
    YiYuanID: '0010',
    YuYueKSID: '10010101',
    YuYueYS: '普通',
    GuaHaoFei: 10,
    SheQuID: '9101'
  })
  await tap('关闭')
  await isOnTop('MyPatientListContainer')
})

const halfDoneText = '医院已受理，但预约记录未能保存。就诊序号：37，取号密码：903538'
test.each([
  ['been refused', { refuse: '系统繁忙' }, '系统繁忙', ['系统繁忙']],
  ['got lost', { cut: true } as const, halfDoneText, []]
])(
  'a user who leaves a booking before its record has %s is told whose number it is',
  async (_, fault, firstMessage, laterMessages) => {
    await begin('预约挂号')
    const name = storage.get('患者姓名')
    await tap('桐川市人民医院北湖分院')
    await chooseSlot()
    const bookedSlot = { GUAHAOXH: '37', QUHAOMM: '903538' }
    await hospital.answer('SaveGuaHaoYY', [bookedSlot], 1)
    await hospital.fail('SaveMenZhenZZ', fault, 2)
    await hospital.hold('SaveGuaHaoYY', 1)
    await hospital.hold('SaveMenZhenZZ', 2)
    await tap('预约')
    await hospital.release('SaveGuaHaoYY', 0)
    await hospital.release('SaveMenZhenZZ', 0)
    await answerMessage(firstMessage)

    await tap('保存预约记录')
    await pressBack()
    await answerMessage('正在保存', '离开')
    await isOnTop('GuaHaoHyFlContainer')
    await hospital.release('SaveMenZhenZZ', 1)
    for (const text of laterMessages) await answerMessage(text)
    await answerMessage(`${name}：${halfDoneText}`)
    expect(dialogs).toEqual([])
  }
)

test('the opened time stays open after a refresh; another one doesn’t take its place when it is booked out', async () => {
  const createFreeSlot = (JIUZHENSJ: string, GUAHAOXH: number) => ({
    RIQI: '2099-01-05',
    JIUZHENSJ,
    GUAHAOXH
  })
  // The service may list numbers of another kind, with the same times, further down.
  const freeSlots = [
    createFreeSlot('08:00-08:30', 7),
    createFreeSlot('08:30-09:00', 8),
    createFreeSlot('08:00-08:30', 6)
  ]
  await hospital.answer('GetGuaHaoHYXX', freeSlots, 1)
  open('html/DrUnion/NewMZ/GuaHaoHyFlContainer')
  await lastButton(/^08:00/).click()
  await expect.element(lastButton('6')).toBeVisible()
  await expect.element(lastButton('7')).not.toBeInTheDocument()
  await hospital.answer('GetGuaHaoHYXX', [createFreeSlot('08:30-09:00', 8)], 1)
  sendEvent('reopened', { window: 'GuaHaoHyFlContainer' })
  await expect.element(lastButton(/^08:00/)).not.toBeInTheDocument()
  await expect.element(lastButton('8')).not.toBeInTheDocument()
  await tap(/^08:30/)
  await hospital.answer('GetGuaHaoHYXX', [createFreeSlot('08:30-09:00', 9)], 1)
  sendEvent('reopened', { window: 'GuaHaoHyFlContainer' })
  await expect.element(lastButton('9')).toBeVisible()
})

test('a number of the afternoon is booked with the schedule of the afternoon', async () => {
  const createRow = (DANGTIANPBID: string, SHANGWUHYSYS: number, XIAWUHYSYS: number) => ({
    DANGTIANPBID,
    YISHENGDM: '1001',
    YISHENGXM: '林知远',
    SHANGWUHYSYS,
    XIAWUHYSYS
  })
  await hospital.answer('GetYiYuanPBXX', [createRow('morning', 1, -1), createRow('afternoon', -1, 1)], 1)
  const freeSlots = ['08:00-08:30', '13:30-14:00'].map((JIUZHENSJ, index) => ({
    JIUZHENSJ,
    RIQI: '2099-01-05',
    GUAHAOXH: '1',
    GUAHAOBC: index + 1
  }))
  await hospital.answer('GetGuaHaoHYXX', freeSlots, 1)
  open('html/DrUnion/NewMZ/GuaHaoPbList', { 排班日期: '2099-01-05' })
  await tap(/林知远.*下午/)
  await expect.element(lastButton(/^13:30/)).toBeVisible()
  await expect.element(lastButton(/^08:00/)).not.toBeInTheDocument()
  expect(storage.get('预约挂号_当天排班ID')).toBe('afternoon')
})

test('a cancellation stops at a refusal, and never returns the number twice', async () => {
  open('html/DrUnion/NewBR/BingRenMZJLContainer')
  await tap(/北湖分院/)
  await hospital.fail('SaveGuaHaoYYTH', { refuse: '已过退号时间' }, 1)
  await tap('取消预约', '确定', '确定')
  expect(await timesAsked('UpdateMenZhenZZZT')).toBe(0)

  await hospital.fail('UpdateMenZhenZZZT', { refuse: '系统繁忙' }, 1)
  await tap('取消预约', '确定', '确定', '取消预约')
  await isOnTop('BingRenMZJLContainer')
  await expect.element(lastButton(/北湖分院/)).toHaveTextContent('已取消')
  expect([await timesAsked('SaveGuaHaoYYTH'), await timesAsked('UpdateMenZhenZZZT')]).toEqual([2, 2])
})

test('a booking that is cancelled from the list of bookings disappears there', async () => {
  open('html/DrUnion/NewMZ/MyGuaHaoYyList')
  await row('内分泌科').click()
  await tap('取消预约', '确定')
  await isOnTop('MyGuaHaoYyList')
  await expect.element(row('心血管内科')).toBeVisible()
  await expect.element(row('内分泌科')).not.toBeInTheDocument()
})

test('with one partner hospital there is nothing to choose', async () => {
  await signIn(accounts.withOnePartner)
  await begin('预约检查')
  await isOnTop('LanXiJianChaKdContainer')
  expect(storage.get('TargetHospitalID')).toBe('0010')
})

test('a hospital’s doctor books there, chooses the community each time, and is told if no number came', async () => {
  await signIn(accounts.wardDoctor)
  await begin('预约挂号')
  storage.set('SheQuID', '9102')
  await chooseSlot()
  const previousCount = await timesAsked('SaveGuaHaoYY')
  await tap('预约')
  await shows('所在社区不能为空！')
  expect(await timesAsked('SaveGuaHaoYY')).toBe(previousCount)
  await tap(/选择社区/, '东门街道卫生院')
  await expect.element(lastButton(/所在社区/)).toHaveTextContent('东门街道卫生院')
  expect(storage.get('SheQuID')).toBe('9102')

  await hospital.answer('SaveGuaHaoYY', [], 1)
  await tap('预约')
  await answerMessage('医院没有返回取号信息，不能确定是否成功')
})

test('a booking that did not begin with a list of patients closes its own windows', async () => {
  open('html/DrUnion/NewMZ/GuaHaoKsListContainer')
  openWindow({ page: 'html/DrUnion/NewMZ/GuaHaoYyCgContainer' })
  await tap('关闭')
  await isOnTop('root')
})

test('hospital 0004 takes applications for admission only after its agreement is accepted', async () => {
  await signIn('13800000004')
  open('html/DrUnion/NewBR/MyPatientListContainer', { title: '住院申请' })
  await tap('拒绝')
  await isOnTop('root')
})
