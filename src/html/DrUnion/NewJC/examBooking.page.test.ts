import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { nextTick } from 'vue'
import { getAddedDate, getAddedWeek } from '@/script/dates'
import { storage } from '@/shell/storage'
import { today } from '@/shell/system'
import { startAlliance } from '../../../../test/alliance'
import {
  answerMessage,
  fill,
  recogniseAs,
  isOnTop,
  lastButton,
  row,
  shows,
  tab,
  tap
} from '../../../../test/screen'
import { accounts } from '../../../../test/app'

const { hospital, signIn, open, begin, lastAsked, timesAsked } = await startAlliance()
await signIn(accounts.communityDoctor)

const chosenItems = () => JSON.parse(storage.get('检查预约_检查项目信息')!)

/** Chooses a slot of tomorrow, or of Monday if tomorrow is a Sunday. */
async function chooseSlot() {
  await screen
    .getByRole('tab')
    .nth(getAddedWeek(1) ? 1 : 2)
    .click()
  await tap(/剩余/)
}

async function describeIllness() {
  for (const placeholder of ['请输入病情描述...', '请输入诊断...', '请输入病人主诉...', '请输入病人体征...'])
    await fill(placeholder, '膝痛')
}

test('a CT is booked alone and once, and cancelled at its own hospital', async () => {
  await begin('预约检查', '云溪市人民医院')
  await tap('CT', '四肢', '膝关节CT平扫', '右侧')
  await chooseSlot()
  expect(chosenItems()).toMatchObject([
    { JIANCHAXMMC: '(右侧)膝关节CT平扫', JIANCHASTBW: '四肢', JIANCHAFXDM: 'side2' }
  ])
  await expect.element(screen.getByRole('heading', { name: '云溪市人民医院' })).toBeVisible()
  await shows('(右侧)膝关节CT平扫')

  await tap('预约')
  await shows('病情描述不能为空')
  await describeIllness()
  await hospital.answer('SaveSheBeiYY', [], 1)
  await tap('预约')
  await shows('出现异常。')
  expect(await timesAsked('AddSheBeiYY')).toBe(0)

  await hospital.fail('AddSheBeiYY', { status: 500 }, 1)
  await tap('预约')
  await shows('医院已受理')
  await tap('确定', '预约', '关闭')
  await isOnTop('MyPatientListContainer')
  expect([await timesAsked('SaveSheBeiYY'), await timesAsked('AddSheBeiYY')]).toEqual([2, 2])
  expect(await lastAsked('AddSheBeiYY')).toMatchObject({
    YUYUESJ: expect.stringMatching(/^\d\d:\d\d$/),
    ZHENDUAN: '膝痛',
    SHEQUID: '9101',
    JIGOUDM: '0020'
  })

  storage.set('TargetHospitalID', '0009')
  open('html/DrUnion/NewJC/MyJianChaYyList')
  await row('(右侧)膝关节CT平扫').click()
  await tap('取消', '确定')
  await shows('取消预约成功。')
  expect(await lastAsked('CancelSheBeiYYQX')).toMatchObject({ YEWULX: 1, JIGOUDM: '0020' })
  await expect.element(row('(右侧)膝关节CT平扫')).not.toBeInTheDocument()
  await tab('已取消').click()
  await expect.element(row('(右侧)膝关节CT平扫')).toBeVisible()
})

test('a booking without a slot contains nothing of the slot chosen before', async () => {
  await begin('预约检查', '桐川市人民医院北湖分院')
  await tap('CT', '头部其他项目', '头颅CTA')
  await chooseSlot()
  await tap('返回', '返回', '返回')
  await fill('请输入检查项目名称', '胸部CT')
  await expect.element(lastButton('头颅CT平扫')).not.toBeInTheDocument()
  await tap('胸部CT平扫')
  await describeIllness()
  await fill('请输入病人体征...', '')
  recogniseAs('膝部压痛')
  await tap('语音输入', '预约')
  await isOnTop('JianChaSbYyQrContainer')
  expect(await lastAsked('SaveSheBeiYY')).toMatchObject({
    BINGRENTZ: '膝部压痛',
    JIANCHAKSDM: '10080201',
    JIANCHASBMC: '胸部CT平扫',
    JIGOUDM: '0010',
    YUYUERQ: '',
    YUYUESJ: '',
    JIANCHASBDM: '',
    JIANCHASBDD: '',
    XIANGMUHS: ''
  })
})

test('the basket allows one queue and two items for a part of the body, and books only what it shows', async () => {
  await begin('预约检查', '云溪市人民医院')
  await tap('B超', '浅表器官', '淋巴结彩超', '确定')
  await answerMessage('您至少选择一个部位！')
  await screen.getByLabelText('腋窝').click()
  await screen.getByLabelText('颈部').click()
  await tap('确定', '添加')
  await expect.element(lastButton('盆腔')).toBeVisible()
  await expect.element(lastButton('心脏')).not.toBeInTheDocument()
  await tap('腹部', '肝胆胰脾彩超', '添加', '腹部', '肝胆胰脾彩超')
  await answerMessage('已经添加过该检查项目')
  await tap('添加', '浅表器官', '甲状腺彩超', '添加', '浅表器官')
  await shows('相同部位B超最多只能选择两项！')
  await tap('确定', '返回')
  expect(storage.get('检查预约_检查项目ID')).toBe('02010203,02010101,02010201')

  await row('甲状腺彩超').getByRole('button').click()
  await tap('添加', '浅表器官', '乳腺彩超')
  await isOnTop('JianChaFxContainer')
  await tap('返回', '返回', '返回')
  const slot = { YUYUEKSSJ: '07:00', YUYUEJSSJ: '24:00' }
  await hospital.answer('GetSheBeiYYZTCX', slot, 16)
  await tap('下一步')
  await expect.element(lastButton(/^07:00-24:00.*剩余:1/)).toBeVisible()
  expect(await lastAsked('GetSheBeiYYZTCX')).toMatchObject({ JIANCHAXMDM: '02010203,02010101' })
  expect(chosenItems()).toMatchObject([
    { JIANCHAXMMC: '[颈部、腋窝]淋巴结彩超' },
    { JIANCHAXMMC: '肝胆胰脾彩超' }
  ])

  await tap(/剩余/)
  await shows('检查前禁食8小时')

  await tap('返回', '返回', '添加', '浅表器官', '乳腺彩超', '左侧', '下一步', /剩余/)
  await shows('[颈部、腋窝]淋巴结彩超，肝胆胰脾彩超，(左侧)乳腺彩超')
  await tap('返回', '返回', '返回', '确定')
  await isOnTop('JianChaKdContainer')
})

test('a chosen day stays chosen overnight, but the day before can no longer be booked', async () => {
  const [firstDay, nextDay] = [getAddedDate(0), getAddedDate(1)]
  const dayTab = (index: number) => screen.getByRole('tab').nth(index)
  const requestedDays = async () =>
    (await hospital.calls('GetSheBeiYYZTCX')).slice(-8).map(call => call.YUYUERQ)
  open('html/DrUnion/NewJC/JianChaSbYyZtCxContainer')
  await expect.poll(requestedDays).toContain(firstDay)
  await dayTab(1).click()
  await expect.element(dayTab(1)).toHaveAttribute('aria-selected', 'true')

  await hospital.setTime(`${nextDay}T08:00`)
  vi.setSystemTime(new Date(`${nextDay}T08:00`))
  today.value = new Date().toDateString()
  await nextTick()
  await expect.element(dayTab(1)).toHaveTextContent(nextDay.slice(-2))
  await dayTab(0).click()
  await expect.poll(async () => (await requestedDays()).toSorted()[0]).toBe(nextDay)
  await expect.element(dayTab(0)).toHaveTextContent(nextDay.slice(-2))
  vi.useRealTimers()
  await hospital.setTime(Date.now())
})

test('a full day is greyed, one whose request failed is not', async () => {
  await hospital.answer('GetSheBeiYYZTCX', [], 3)
  // Of the requests for eight days, five are refused, because they name no item.
  storage.set('检查预约_检查项目ID', '')
  open('html/DrUnion/NewJC/JianChaSbYyZtCxContainer')
  await expect.poll(() => screen.getByText('加载失败，点击重试').all().length).toBe(5)
  await expect.poll(() => document.querySelectorAll('.greyed').length).toBe(3)
})
