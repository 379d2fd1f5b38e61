import { afterEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { checkYDQMZS, cryptoModule, getYDQM } from '@/script/ydqm/device'
import { toasts } from '@/shell/dialogs'
import { readEntry } from '@/shell/disk'
import { sendEvent } from '@/shell/events'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button, isOnTop, pressBack, shows, tab, tap } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)
afterEach(() => void vi.restoreAllMocks())

const hasTab = (name: string) => expect.element(tab(name)).toBeVisible()
const getSaveRequests = async () => (await hospital.calls('SaveYiDongQM')) as Record<string, unknown>[][]
const refusal = JSON.stringify({ ret: 7, msg: '被拒绝' })

const openList = () => open('html/YiDongQM/YiDongQMList_win', { title: '移动签名' })

async function signChosen(count: number) {
  await tap(`确认(${count})`)
  await answerMessage(`确定要对所选的${count}条记录签名吗？`)
}

async function signInWithCertificate(account: string) {
  await signIn(account)
  if (session('YongHuZSID')) return
  const holder = { name: session('YongHuXM'), cardID: session('ShenFenZH'), phone: account }
  await cryptoModule.doNew(holder)
  const YongHuZSID = JSON.parse(await cryptoModule.listCert()).cn.at(-1)
  await appService.post('UpdateYongHuXX', { YongHuZSID, ShenFenZH: holder.cardID })
  storage.set('YongHuZSID', YongHuZSID)
}

async function applyForCertificateAs(account: string) {
  await signIn(account)
  openList()
  await answerMessage('请先在签名列表页的设置中新办证书！')
  await tap('全选', /^确认/)
  await answerMessage('确定要对所选的')
  await answerMessage('请先在签名列表页的设置中新办证书！')
  await tap('设置', '新办证书')
  await screen.getByLabelText('身份证号').fill(session('ShenFenZH'))
  await tap('新办')
  await answerMessage('新办证书成功')
  await isOnTop('YiDongQMList_win')
}

test('an identity number of 17 characters is refused', async () => {
  open('html/YiDongQM/YiDongQMAddZS_win')
  await screen.getByLabelText('身份证号').fill(session('ShenFenZH').slice(1))
  await tap('新办')
  await answerMessage('身份证号错误！')
})

test('only items that the kit accepts are saved, and a refusal shows no success', async () => {
  await signInWithCertificate(accounts.clinicDoctor)
  const previousRequests = await getSaveRequests()
  openList()
  await tap('确认')
  await shows('请选择要签名的记录')

  const { sign } = cryptoModule
  const signSpy = vi.spyOn(cryptoModule, 'sign').mockResolvedValueOnce(refusal)
  await screen.getByRole('checkbox').nth(2).click()
  await signChosen(1)
  await answerMessage('签名失败：被拒绝')
  expect(toasts[0]?.text).not.toBe('签名成功')
  expect(await getSaveRequests()).toEqual(previousRequests)

  signSpy.mockImplementationOnce(sign).mockResolvedValueOnce(refusal)
  for (const index of [1, 0]) await screen.getByRole('checkbox').nth(index).click()
  await signChosen(3)
  await answerMessage('签名失败：被拒绝')
  await hasTab('待签名(4)')
  await hasTab('已签名(16)')
  expect((await getSaveRequests()).at(-1)!.map(({ ID }) => ID)).toEqual([1, 3])
})

test('the hospital refuses the signature of another text', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const { sig, cert } = (await getYDQM('另一份文书', (await checkYDQMZS())!))!
  const item = { ID: 1, QianMingZSID: session('YongHuZSID'), ZhengShuID: cert, QianMingJG: sig }
  openList()
  const savePromise = appService.post('SaveYiDongQM', [item])
  await answerMessage('签名验证失败')
  expect(await savePromise).toBeUndefined()
})

test('an item opened by a push stays unsigned after a failed save, and can be signed again', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const [otherItems, requestedItems] = await Promise.all(
    [3, 2].map(ID => appService.post('GetYiDongQMList', { ID }))
  )
  await hospital.answer('GetYiDongQMList', {
    QianMingShu: 2,
    QianMingList: [...otherItems, ...requestedItems]
  })
  await hospital.fail('SaveYiDongQM', { refuse: '系统维护中' })
  open('html/YiDongQM/YiDongQMDetail_win', { ID: '2' })
  await tap('签名')
  await answerMessage('系统维护中')
  await tap('签名')
  await isOnTop('root')

  open('html/YiDongQM/YiDongQMDetail_win', { ID: '2' })
  await shows('签名时间')
  await expect.element(button('签名')).not.toBeInTheDocument()
})

test('leaving before the texts to be signed have reloaded saves nothing and says so', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const previousRequests = await getSaveRequests()
  openList()
  await screen.getByRole('checkbox').first().click()
  await hospital.hold('GetYiDongQMList', 1)
  await signChosen(1)
  await pressBack()
  await answerMessage('正在保存', '离开')
  await answerMessage('页面已关闭，没有保存')
  await hospital.release('GetYiDongQMList', 0)
  expect(await getSaveRequests()).toEqual(previousRequests)
})

test('the note of an item is shown under its patient, and the former patient is back afterwards', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const [row] = (await appService.post('GetYiDongQMList', { ID: 2 }))!
  const item = { ...row, QianMingLX: '1', BingRenXM: '梁美华', YeWuID: '5' }
  await hospital.answer('GetBingChengNR', [{ BingChengJLNR: '<p>今日查房</p>' }])
  setPatient({ BingRenID: '77', BingRenXM: '周建国', ChuangHao: '01' })
  open('html/YiDongQM/YiDongQMDetail_win', { item })
  await tap('病历详情')
  await expect.element(screen.getByRole('heading', { name: '梁*华' })).toBeVisible()
  await shows('今日查房')
  await tap('返回')
  expect((['病人ID', '病人姓名', '床号'] as const).map(key => storage.get(key))).toEqual([
    '77',
    '周建国',
    '01'
  ])
})

test('a text that was corrected since it was read has to be read again, and is signed as the hospital holds it', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const [row] = (await appService.post('GetYiDongQMList', { ID: 3 }))!
  const earlierItem = { ...row, QianMingLX: '1', YuanWenSJ: '左侧' }
  await hospital.answer('GetYiDongQMList', [earlierItem], 1)
  open('html/YiDongQM/YiDongQMDetail_win', { item: earlierItem })
  await tap('病历详情')
  await isOnTop('BingChengDetailContainer')
  await expect.poll(() => topWindow().isFullyOpen).toBe(true)
  await tap('返回')
  await answerMessage('签名内容已更新，请查看后再签名')
  await hospital.answer('GetYiDongQMList', [{ ...row, YuanWenSJ: '右侧' }], 1)
  await tap('签名')
  await answerMessage('签名内容已更新，请查看后再签名')
  await tap('签名')
  await answerMessage('签名内容已更新，请查看后再签名')
  // The hospital only accepts a signature of the text that it holds itself.
  await tap('签名')
  await isOnTop('root')

  const [otherItem] = (await appService.post('GetYiDongQMList', { ID: 4 }))!
  const QianMingList = [{ ...otherItem, YuanWenSJ: '300mg' }]
  await hospital.answer('GetYiDongQMList', { QianMingShu: 1, QianMingList }, 2)
  openList()
  await tap('全选')
  const previousCount = (await getSaveRequests()).length
  await hospital.fail('GetYiDongQMList', { refuse: '系统维护中' }, 1)
  await signChosen(1)
  await answerMessage('系统维护中')
  await signChosen(1)
  await answerMessage('内容已更新或已不在列表中')
  expect(await getSaveRequests()).toHaveLength(previousCount)
  await signChosen(1)
  await expect
    .poll(async () => (await getSaveRequests()).slice(previousCount))
    .toMatchObject([[{ ID: 4, YuanWenSJ: otherItem.YuanWenSJ }]])
})

test('of a list without states and texts, only the items that the question counted are signed', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const items = await Promise.all(
    [5, 6].map(async ID => (await appService.post('GetYiDongQMList', { ID }))![0])
  )
  const answerList = (rows: object[], times?: number) =>
    hospital.answer(
      'GetYiDongQMList',
      {
        QianMingShu: rows.length,
        QianMingList: rows.map(row => ({ ...row, QianMingZT: null, YuanWenSJ: null }))
      },
      times
    )
  await answerList(items, 2)
  openList()
  await screen.getByRole('checkbox').first().click()
  await answerList(items.slice(1), 2)
  sendEvent('refreshYiDongQMList', {})
  await hasTab('待签名(1)')
  await screen.getByRole('checkbox').click()
  await answerList(items)
  const previousCount = (await getSaveRequests()).length
  await signChosen(1)
  await expect
    .poll(async () => (await getSaveRequests()).slice(previousCount).map(rows => rows.map(({ ID }) => ID)))
    .toEqual([[6]])
})

test('on a shared phone everybody signs with their own certificate or not at all', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  await applyForCertificateAs(accounts.head)
  const key = await readEntry<CryptoKey>('databases', `certificates/${session('YongHuZSID')}`)
  expect(key).toMatchObject({ type: 'private', extractable: false })
  expect(session('YongHuZSID')).toContain('顾明哲')
  await signChosen(6)
  await hasTab('待签名(0)')

  await signIn(accounts.leader)
  storage.set('YongHuZSID', '方静宜@elsewhere')
  const signSpy = vi.spyOn(cryptoModule, 'sign')
  open('html/YiDongQM/YiDongQMDetail_win', { ID: 1 })
  await tap('签名')
  await answerMessage('请先在签名列表页的设置中补办证书！')
  expect(signSpy).not.toHaveBeenCalled()
})

test('a certificate whose id failed to reach the hospital is not issued twice', async () => {
  await signIn(accounts.withPassword)
  const issueSpy = vi.spyOn(cryptoModule, 'doNew')
  open('html/YiDongQM/YiDongQMAddZS_win')
  await screen.getByLabelText('身份证号').fill(session('ShenFenZH'))
  await hospital.fail('UpdateYongHuXX', { refuse: '系统维护中' })
  await tap('新办')
  await answerMessage('系统维护中')
  await tap('新办')
  await answerMessage('新办证书成功')
  expect(issueSpy).toHaveBeenCalledOnce()
})

test('a certificate is reissued where it is missing', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const certificateId = session('YongHuZSID')
  openList()
  await tap('设置', '补办证书')
  await answerMessage('已有证书，不需要补办！')
  preferences.remove('certificates')
  await tap('设置', '补办证书')
  await answerMessage(`补办证书成功：${certificateId}`)
})

test('a certificate is unlocked and extended, and signs again', async () => {
  await signInWithCertificate(accounts.wardDoctor)
  const certificateId = session('YongHuZSID')
  const index = (await checkYDQMZS())!
  openList()
  for (let attempt = 0; attempt < 5; attempt++)
    await cryptoModule.login({ index, password: `${settings.certificatePin}0` })
  await screen.getByRole('checkbox').first().click()
  await signChosen(1)
  await answerMessage('签名失败：证书已锁定')
  await tap('设置', '解锁证书')
  await answerMessage('解锁证书成功')

  vi.spyOn(cryptoModule, 'doDelay').mockResolvedValueOnce(refusal)
  await tap('设置', '延期证书')
  await answerMessage('延期证书失败：被拒绝')
  expect(session('YongHuZSID')).toBe(certificateId)
  await tap('设置', '延期证书')
  await answerMessage('延期证书成功')
  await signChosen(1)
  await expect.element(button('确认')).toBeVisible()
})

test('a certificate that the authority holds signs without the kit', async () => {
  const listSpy = vi.spyOn(cryptoModule, 'listCert')
  await applyForCertificateAs('13800003020')
  await tap('设置', '延期证书')
  await answerMessage('延期证书成功')

  storage.set('YongHuZS', '')
  const previousCount = (await getSaveRequests()).length
  await signChosen(6)
  await answerMessage('请先在签名列表页的设置中重新下载证书！')
  expect(await getSaveRequests()).toHaveLength(previousCount)
  await tap('设置', '下载证书')
  await answerMessage('下载证书成功')
  await signChosen(6)
  await hasTab('待签名(0)')
  expect((await getSaveRequests()).at(-1)![0]).toMatchObject({
    ZhengShuID: session('YongHuZS'),
    QianMingJG: null
  })
  expect(listSpy).not.toHaveBeenCalled()
  await tap('设置', '展示证书')
  await shows(session('YongHuZSID'))
})
