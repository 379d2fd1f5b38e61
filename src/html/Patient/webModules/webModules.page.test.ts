import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { settings } from '@/script/settings'
import { isWindowOpen } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { buttonWith } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()
await enterWard()

const findFrame = () => document.querySelector('iframe')!
const fetchText = async (address: string | URL) => (await fetch(address)).text()

test('only the 360 view can set the title', async () => {
  open('html/Patient/360View_win', { title: '专病视图', code: 'N47' })
  const heading = screen.getByRole('heading', { name: '住院全景视图' })
  await expect.element(heading).toBeVisible()
  expect(await lastAsked('Get360ViewUrl')).toMatchObject({ Type: '3' })

  const data = { event: 'update360PatientViewTitle', title: '伪造' }
  dispatchEvent(new MessageEvent('message', { data, source: window }))
  dispatchEvent(
    new MessageEvent('message', { data: { ...data, event: 'logout' }, source: findFrame().contentWindow })
  )
  await new Promise(requestAnimationFrame)
  await expect.element(heading).toBeVisible()
})

test('an address from the service never opens a page of the app', async () => {
  await hospital.answer('GetShuiMianJK', 'html/More/ChangePassword')
  open('html/Patient/ShuiMianGL_win', { title: '睡眠管理' })
  await expect.element(screen.getByText('无法打开该地址')).toBeVisible()
})

test('the DRG page gets the user’s identity, the shared address does not', async () => {
  const share = vi.fn(async () => {})
  Object.assign(navigator, { share })
  open('html/Patient/DrgView_win', { title: 'DRG分析' })
  await expect
    .poll(() => findFrame()?.src)
    .toMatch(/\/dist\/#\/Drgs\?token=[\da-f]+&openId=[\da-f]+&zggh=[\da-f]+&t=/)
  expect(await fetchText(new URL(`../figures?${findFrame().src.split('?')[1]}`, findFrame().src))).toContain(
    '心血管内科'
  )
  await buttonWith('分享').click()
  expect(share).toHaveBeenCalledWith({ text: 'Drgs综合分析', url: settings.drgPageAddress })
})

test('decision support signs the user in, starts again with "首页", and refuses plain http', async () => {
  open('html/Patient/JueCeZC_win', { title: '决策支持' })
  await expect.poll(() => fetchText(findFrame().src)).toContain('周建国')
  const firstFrame = findFrame()
  await buttonWith('首页').click()
  await expect.poll(() => findFrame() !== firstFrame && findFrame().src).toBe(firstFrame.src)
  await buttonWith('返回').click()
  expect(isWindowOpen('JueCeZC_win')).toBe(false)

  settings.decisionSupportAddress = 'http://decisions.example/login.aspx'
  open('html/Patient/JueCeZC_win', { title: '决策支持' })
  await expect.element(screen.getByText('无法打开该地址')).toBeVisible()
})
