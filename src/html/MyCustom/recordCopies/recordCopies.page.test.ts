import { toCanvas } from 'qrcode'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import type { CopyApplication } from '@/script/rows/recordCopies'
import { settings } from '@/script/settings'
import { accounts, startApp } from '../../../../test/app'
import { answerMessage, button, isOnTop, tab, tap } from '../../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.leader)

const verdictRadio = (name: string) => screen.getByRole('radio', { name, exact: true })

/** A camera that sees the code of a parcel, and another code beyond the edge of the screen. */
async function mockCamera(text: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 })
  const camera = canvas.captureStream()
  const [codeCanvas, otherCanvas] = await Promise.all(
    [text, 'YT7654321'].map(one => toCanvas(one, { width: 200 }))
  )
  const drawingTimer = setInterval(() => {
    const drawingContext = canvas.getContext('2d')!
    drawingContext.drawImage(otherCanvas, 0, 260)
    drawingContext.drawImage(codeCanvas, 540, 260)
  }, 50)
  onTestFinished(() => clearInterval(drawingTimer))
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(camera)
  return camera
}

test('an application is approved with a scanned waybill, and the entries survive a failed save', async () => {
  open('html/MyCustom/BingLiFYSHList_win', { title: '病历复印' })
  await expect.element(tab('待审核(4)')).toBeVisible()
  await button(/审批$/).first().click()
  await screen.getByPlaceholder('请输入总计金额').fill('35.7')
  await verdictRadio('通过').first().click()
  await verdictRadio('不通过').last().click()
  await screen.getByPlaceholder('请输入不通过原因').fill('照片不清')
  await expect.element(screen.getByText('收货地址')).not.toBeInTheDocument()
  await verdictRadio('通过').last().click()
  await button(/快递公司/).click()
  await button('顺丰').click()
  const camera = await mockCamera('SF1234567890')
  await button('扫一扫').click()
  await expect.element(screen.getByPlaceholder('请输入运单号')).toHaveValue('SF1234567890')
  expect(camera.active).toBe(false)

  await hospital.fail('SaveBingLiFYSQ', { refuse: '系统维护中' })
  await button('提交').click()
  await answerMessage('系统维护中')
  await button('提交').click()
  await expect.element(tab('待审核(3)')).toBeVisible()
  expect((await hospital.calls('SaveBingLiFYSQ'))[1]).toMatchObject({
    ID: 1,
    ShenQingZT: 4,
    TuiKuanJE: 64.3,
    KuaiDiGS: '顺丰',
    ShenHeRXM: '方静宜',
    ZhuYuanBLDYMX: [{ ShenHeZT: '1' }, { ShenHeZT: '1', ShenHeSBYY: '' }]
  })
})

test('an application opens as it is now: with its new address, or as a colleague has reviewed it', async () => {
  open('html/MyCustom/BingLiFYSHList_win', { title: '病历复印' })
  await expect.element(tab(/待审核\(\d\)/)).toBeVisible()
  const pendingApplications: CopyApplication[] = (await appService.post('GetBingLiFYSQList', {
    ShenHeBZ: 0,
    DangQianYe: 1
  }))!
  const [firstApplication, ...otherApplications] = pendingApplications as [CopyApplication]
  await hospital.answer('GetBingLiFYSQList', [
    { ...firstApplication, HuoQuFS: 1, ShouJianRDZ: '新街88号' },
    ...otherApplications
  ])
  await button(/审批$/).first().click()
  await expect.element(screen.getByText('新街88号')).toBeVisible()
  await button('返回').last().click()

  const ZhuYuanBLDYMX = firstApplication.ZhuYuanBLDYMX!.map(record => ({
    ...record,
    ShenHeZT: 2,
    ShenHeSBYY: '照片不清'
  }))
  await appService.post('SaveBingLiFYSQ', { ...firstApplication, ShenQingZT: -1, ZhuYuanBLDYMX })
  await button(/审批$/).first().click()
  await expect.element(screen.getByText('照片不清').first()).toBeVisible()
  expect(button('提交').query()).toBeNull()
  await button('返回').last().click()
  await expect.element(tab(`待审核(${otherApplications.length})`)).toBeVisible()
})

test('an address that the patient corrects during the review is shown before the save, and is saved', async () => {
  const application = {
    ShenFenZH: '33',
    ShenQingSJ: '/Date(1798761600000+0800)/',
    ShenQingZT: 2,
    YaJin: 100,
    HuoQuFS: 1,
    KuaiDiGS: 'EMS',
    ShouJianRSJ: '161',
    ShouJianRDZ: '老街1号',
    ZhuYuanBLDYMX: [{ ShenHeZT: 1 }]
  }
  const correctedApplication = { ...application, ShouJianRSJ: 161, ShouJianRDZ: '新街88号' }
  const previousCount = (await hospital.calls('SaveBingLiFYSQ')).length
  await hospital.answer('SaveBingLiFYSQ', null)
  open('html/MyCustom/BingLiFYSHDetail_win', { item: application })
  await screen.getByPlaceholder('请输入总计金额').fill('20')
  await screen.getByPlaceholder('请输入运单号').fill('SF1')

  await hospital.fail('GetBingLiFYSQList', { broken: true })
  await button('提交').click()
  await answerMessage('没有保存')
  await hospital.answer('GetBingLiFYSQList', [correctedApplication], 2)
  await button('提交').click()
  await answerMessage('患者已修改收货信息')
  await expect.element(screen.getByText('新街88号')).toBeVisible()
  expect(await hospital.calls('SaveBingLiFYSQ')).toHaveLength(previousCount)
  await button('提交').click()
  await expect
    .poll(async () => (await hospital.calls('SaveBingLiFYSQ')).slice(previousCount))
    .toMatchObject([{ ShouJianRDZ: '新街88号', YunDanHao: 'SF1', ShenQingZT: 4 }])
})

test('copies that are picked up need no waybill: neither a new phone number nor the former way stops or enters them', async () => {
  const application = {
    ShenFenZH: '34',
    ShenQingSJ: '/Date(1798761600000+0800)/',
    ShenQingZT: 2,
    YaJin: 100,
    ShiJiJE: '20',
    ShouJianRSJ: '161',
    ZhuYuanBLDYMX: [{ ShenHeZT: 1 }]
  }
  const pickup = { ...application, HuoQuFS: 2 }
  const delivery = { ...application, HuoQuFS: 1, KuaiDiGS: 'EMS', YunDanHao: 'EMS1' }
  const previousCount = (await hospital.calls('SaveBingLiFYSQ')).length
  await hospital.answer('SaveBingLiFYSQ', null, 2)

  await hospital.answer('GetBingLiFYSQList', [{ ...pickup, ShouJianRSJ: '162' }])
  open('html/MyCustom/BingLiFYSHDetail_win', { item: pickup })
  await tap('提交')
  await isOnTop('root')
  await hospital.answer('GetBingLiFYSQList', [{ ...delivery, HuoQuFS: '2' }], 2)
  open('html/MyCustom/BingLiFYSHDetail_win', { item: delivery })
  await tap('提交')
  await answerMessage('患者已修改收货信息')
  await expect.element(screen.getByText('自提')).toBeVisible()
  await tap('提交')
  await isOnTop('root')
  expect((await hospital.calls('SaveBingLiFYSQ')).slice(previousCount)).toMatchObject([
    { ShouJianRSJ: '162' },
    { HuoQuFS: '2', KuaiDiGS: '', YunDanHao: '' }
  ])
})

test('identity photos are not fetched from a host without https', async () => {
  const { identityPhotosAddress } = settings
  onTestFinished(() => void Object.assign(settings, { identityPhotosAddress }))
  settings.identityPhotosAddress = 'http://photos.invalid/Inquiry/'
  open('html/MyCustom/BingLiFYSHDetail_win', { item: { ShenQingZT: 2, ShenFenZZMZP: 'front.jpg' } })
  await expect.element(screen.getByText('照片地址不是 https，无法显示')).toBeVisible()
  expect(document.querySelector('img[src$="front.jpg"]')).toBeNull()
})
