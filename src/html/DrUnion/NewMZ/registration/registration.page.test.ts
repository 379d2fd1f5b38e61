import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setTargetHospital } from '@/kit/alliance/flow'
import { setAlliancePatient } from '@/kit/alliance/patient'
import { storage } from '@/shell/storage'
import { closeWindow, goBack, openWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../../../test/app'
import { isOnTop } from '../../../../../test/screen'

const { hospital, signIn, open } = await startApp()

const button = (name: string | RegExp) => screen.getByRole('button', { name }).last()
const shows = (text: string | RegExp) => expect.element(screen.getByText(text).last()).toBeVisible()
const count = async (action: string) => (await hospital.calls(action)).length

async function chooseFirstPatient(title: string) {
  open('html/DrUnion/NewBR/MyPatientListContainer', { title })
  await screen.getByRole('listitem').first().getByRole('button').click()
}

/** On a weekday to come. */
async function chooseNumber() {
  await button('心血管内科').click()
  await screen
    .getByRole('tab')
    .nth(new Date().getDay() > 4 ? 3 : 1)
    .click()
  await screen
    .getByRole('button', { name: /普通门诊/ })
    .filter({ hasNotText: '号源：0' })
    .last()
    .click()
  await button(/剩余号源:/).click()
  await button(/^\d+$/).click()
  await isOnTop('GuaHaoYyContainer')
}

test('a booking is made once, for the chosen patient and hospital, though its record fails at first', async () => {
  await signIn(accounts.communityDoctor)
  await chooseFirstPatient('预约挂号')
  const [HuanZheID, name] = [storage.get('患者ID'), storage.get('患者姓名')]
  await button('桐川市人民医院北湖分院').click()

  // A push leads to somebody else in between.
  openWindow({ page: 'html/XiaoXiGL/FaXiaoXi_win' })
  setAlliancePatient({ HuanZheID: 'other', XingMing: '别人' })
  setTargetHospital({ YiYuanID: '0001', YiYuanMC: '别处' })
  closeWindow('FaXiaoXi_win')
  await chooseNumber()

  await hospital.hold('SaveGuaHaoYY')
  await hospital.fail('SaveMenZhenZZ', { refuse: '系统繁忙' }, 1)
  await expect.element(button(/^预约$/)).toBeVisible()
  const book = button(/^预约$/).element() as HTMLElement
  book.click()
  book.click()
  await expect.poll(() => count('SaveGuaHaoYY')).toBe(1)
  goBack()
  await hospital.release('SaveGuaHaoYY', 0)
  await button('确定').click()
  await shows(/就诊序号：\d+，取号密码：\d{6}/)
  await button('保存预约记录').click()
  await shows('请提前半小时到达就诊区取号候诊。')

  expect(await hospital.calls('SaveGuaHaoYY')).toMatchObject([
    { XINGMING: name, JIGOUDM: '0010', DANGTIANPBID: '' }
  ])
  const [failed, saved] = await hospital.calls('SaveMenZhenZZ')
  expect(saved).toEqual(failed)
  expect(saved).toMatchObject({
    HuanZheID,
    YiYuanID: '0010',
    YuYueYS: '普通',
    GuaHaoFei: 10,
    SheQuID: '9101'
  })
  await button('关闭').click()
  await isOnTop('MyPatientListContainer')
})

test('a cancellation stops at a refusal, and never returns the number twice', async () => {
  open('html/DrUnion/NewBR/BingRenMZJLContainer')
  await button(/北湖分院/).click()
  await hospital.fail('SaveGuaHaoYYTH', { refuse: '已过退号时间' }, 1)
  await button('取消预约').click()
  await button('确定').click()
  expect(await count('UpdateMenZhenZZZT')).toBe(0)

  await hospital.fail('UpdateMenZhenZZZT', { refuse: '系统繁忙' }, 1)
  await button('取消预约').click()
  await button('确定').click()
  await button('取消预约').click()
  await isOnTop('BingRenMZJLContainer')
  await expect.element(button(/北湖分院/)).toHaveTextContent('已取消')
  expect([await count('SaveGuaHaoYYTH'), await count('UpdateMenZhenZZZT')]).toEqual([2, 2])
})

test('with one partner hospital there is nothing to choose', async () => {
  await signIn(accounts.withOnePartner)
  await chooseFirstPatient('预约检查')
  await isOnTop('LanXiJianChaKdContainer')
  expect(storage.get('TargetHospitalID')).toBe('0010')
})

test('a hospital’s doctor books at home, and names the community anew on every form', async () => {
  await signIn(accounts.wardDoctor)
  await chooseFirstPatient('预约挂号')
  storage.set('SheQuID', '9102')
  await chooseNumber()
  await button(/^预约$/).click()
  await shows('所在社区不能为空！')
  expect(await count('SaveGuaHaoYY')).toBe(1)
  await button(/选择社区/).click()
  await button('东门街道卫生院').click()
  await expect.element(button(/所在社区/)).toHaveTextContent('东门街道卫生院')
})

test('a booking whose entry has gone closes its own windows', async () => {
  open('html/DrUnion/NewMZ/GuaHaoKsListContainer')
  openWindow({ page: 'html/DrUnion/NewMZ/GuaHaoYyCgContainer' })
  await button('关闭').click()
  await isOnTop('root')
})

test('hospital 0004 applies for admissions only under its agreement', async () => {
  await signIn('13800000004')
  open('html/DrUnion/NewBR/MyPatientListContainer', { title: '住院申请' })
  await button('拒绝').click()
  await isOnTop('root')
})
