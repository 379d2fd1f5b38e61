import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { hospitalParameters } from '@/script/parameters'
import { dialogs } from '@/shell/dialogs'
import { storage } from '@/shell/storage'
import { answerNext } from '@/shell/testAnswers'
import { closeWindowAtOnce, isWindowOpen, openWindow } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { buttonWith, flashes } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()

async function openReport(hospitalId: string) {
  const [patient] = await enterWard(hospitalId)
  open('html/Patient/JianChaList')
  await buttonWith(/十二导联心电图/).click()
  await expect.element(screen.getByText(/^窦性心律/)).toBeVisible()
  await expect.element(screen.getByText('急性前壁ST段抬高型心肌梗死。')).toBeVisible()
  await expect.element(screen.getByText(new RegExp(`^患者：${patient.BingRenXM[0]}\\*`))).toBeVisible()
  return patient
}

function changeImagingSettings(changes: object) {
  const parameters = hospitalParameters()
  const 云影像地址 = JSON.stringify({ ...JSON.parse(parameters.云影像地址!), ...changes })
  storage.set('YiYuanDZCS', JSON.stringify({ ...parameters, 云影像地址 }))
}

const fetchFrameText = async () => (await fetch(document.querySelector('iframe')!.src)).text()

test.each([
  ['5133', 'a signed request'],
  ['0003', 'a token and the accession number'],
  ['0005', 'a token and the request number'],
  ['0009', 'a template'],
  ['7003', 'the address in an encrypted report'],
  ['2039', 'its own site']
])('hospital %s reaches the images by %s', async hospitalId => {
  const patient = hospitalId === '2039' ? (await enterWard(hospitalId))[0] : await openReport(hospitalId)
  if (hospitalId === '2039') open('html/Patient/JianChaList')
  else await buttonWith('影像').click()
  await expect.poll(fetchFrameText).toContain(patient.BingRenXM)
})

test('cloud images that get ready under another window wait until the report is in front again', async () => {
  const patient = await openReport('0001')
  await buttonWith('影像').click()
  await expect.element(screen.getByText('下载影像中...')).toBeVisible()
  openWindow({ page: 'empty' })
  await expect.poll(() => document.body.textContent).not.toContain('下载影像中')
  expect(isWindowOpen('JianChaYX_win')).toBe(false)
  closeWindowAtOnce('empty')
  await expect.poll(fetchFrameText).toContain(patient.BingRenXM)
})

test.each([
  ['5133', { key: 'wrong' }, '签名错误'],
  ['0003', { clientSecret: 'wrong' }, '获取token失败{"code":2,"msg":"授权错误"}'],
  ['0001', { providerKey: 'wrong' }, '认证失败'],
  ['0001', { zhunBeiDZ: 'http://cloud.example/prepare' }, '云影像地址不是 https，无法打开，请联系信息科']
])('at hospital %s with %o a message says why there are no images', async (hospitalId, changes, message) => {
  const [{ BingRenID }] = await enterWard(hospitalId)
  changeImagingSettings(changes)
  open('html/Patient/JianChaContainer', { JianChaID: `${BingRenID}-1` })
  await buttonWith('影像').click()
  await expect.element(screen.getByText(message, { exact: true })).toBeVisible()
  await buttonWith('确定').click()
})

test('without any other route the imaging app is launched, or its download offered', async () => {
  await openReport('0008')
  answerNext('launch', '已损坏')
  await buttonWith('影像').click()
  await expect.element(screen.getByText('启动微影医生失败:已损坏')).toBeVisible()
  await buttonWith('确定').click()
  // Only after the launch does a missing app show, when the user may already be on another page.
  let endLaunch = (_failure: string) => {}
  answerNext('launch', new Promise<string>(resolve => (endLaunch = resolve)))
  await buttonWith('影像').click()
  openWindow({ page: 'empty' })
  endLaunch('未安装该应用')
  await new Promise(requestAnimationFrame)
  expect(isWindowOpen('Url_win')).toBe(false)
  closeWindowAtOnce('empty')
  await expect.poll(fetchFrameText).toContain('微影医生')
})

test('scripts in findings never run; a hospital without imaging has no button for it', async () => {
  await enterWard('0007')
  const JianChaSJ = '<p>结节</p><img src="x" onerror="document.title = \'ran\'">'
  await hospital.answer('GetJianChaBGMX', [
    { XiangMuMC: 'CT', JianChaSJ, JianChaJG: 'a<b', PacsUrl: 'https://a.cn' }
  ])
  open('html/Patient/JianChaContainer', { jianChaId: 7, hid: '0009' })
  await expect.element(screen.getByText('结节')).toBeVisible()
  await expect.element(screen.getByText('a<b')).toBeVisible()
  await expect.element(screen.getByRole('heading', { name: 'CT' })).toBeVisible()
  expect(document.querySelector('[onerror]')).toBeNull()
  expect(buttonWith('影像').query()).toBeNull()
  expect(await lastAsked('GetJianChaBGMX')).toEqual({ JianChaID: 7, HospitalID: '0009' })

  open('html/Patient/JianChaContainer', { jianChaId: 'none' })
  await flashes('未找到数据')
})

test('a report that could not be loaded can be asked for again', async () => {
  const [{ BingRenID }] = await enterWard()
  await hospital.fail('GetJianChaBGMX', { status: 500 })
  open('html/Patient/JianChaContainer', { jianChaId: `${BingRenID}-1` })
  await buttonWith('加载失败，点击重试').click()
  await expect.element(screen.getByText('检查所见：')).toBeVisible()
  expect(buttonWith('加载失败，点击重试').query()).toBeNull()
})

const createRow = (JianChaID: string | number, BingRenXM: string, ChuangWeiHao?: string | null) => ({
  JianChaID,
  BingRenXM,
  ChuangWeiHao
})
const matchingRow = createRow(7, '曹文斌', '10')

test.each([
  ['gets its patient’s name once that is found', [createRow(70, '乙某某'), matchingRow], '曹*斌 10'],
  ['that matches two patients stays unnamed', [matchingRow, createRow('7', '乙某某')], '未注明（胸痛）'],
  ['that isn’t among the critical ones stays unnamed', [createRow(70, '乙某某')], '未注明（胸痛）'],
  ['stays unnamed if the list fails to load', undefined, '未注明（胸痛）']
])('an exam opened from a push %s, and its report doesn’t wait for that', async (_, rows, patientLabel) => {
  await enterWard()
  const requestCount = async () => (await hospital.calls('GetJianChaWJZLSList')).length
  const previousCount = await requestCount()
  await hospital.answer('GetJianChaBGMX', [{ JianChaJG: '出血' }], 2)
  await hospital.hold('GetJianChaWJZLSList')
  if (rows) await hospital.answer('GetJianChaWJZLSList', rows, 4)
  else await hospital.fail('GetJianChaWJZLSList', { status: 500 }, 4)
  for (const [jianChaId, notice] of [
    [7, '胸痛'],
    [8, '头痛']
  ]) {
    setPatient({ notice })
    openWindow({
      name: `exam${jianChaId}`,
      page: 'html/Patient/JianChaContainer',
      pageParam: { jianChaId, title: 'CT' }
    })
    await expect.element(screen.getByText(`患者：未注明（${notice}）`)).toBeVisible()
  }
  await expect.poll(requestCount).toBe(previousCount + 2)
  await hospital.releaseAll()
  // One more request means that the first answers have been processed.
  await expect.poll(requestCount).toBeGreaterThan(previousCount + 2)
  await expect.element(screen.getByText(`患者：${patientLabel}`)).toBeInTheDocument()
  await expect.element(screen.getByText('患者：未注明（头痛）')).toBeVisible()
  closeWindowAtOnce('exam8')
  await expect.element(screen.getByText(`患者：${patientLabel}`)).toBeVisible()
  expect([storage.get('病人姓名'), dialogs.length]).toEqual([patientLabel === '曹*斌 10' ? '曹文斌' : '', 0])
})
