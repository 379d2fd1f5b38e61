import { defineComponent, h } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { openHospital, type TestHospital } from '../../hospital/testing'
import { startShell } from '@/shell'
import { toasts } from '@/shell/dialogs'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { closeWindowsAbove, openWindow, windows } from '@/shell/windows'
import { appService, useService, type Service } from './api'

let hospital: TestHospital
let service: Service | undefined
const page = defineComponent(() => {
  service = useService()
  return () => h('main')
})
const emptyPage = defineComponent(() => () => h('main'))

const { post } = appService
const windowNames = () => windows.map(window => window.name)

let app: ReturnType<typeof startShell>
beforeAll(async () => {
  hospital = await openHospital()
  registerPages({ root: emptyPage, page, 'html/Login/Login_win': emptyPage })
  app = startShell(document.body.appendChild(document.createElement('div')), { page: 'root' })
})
afterAll(() => app.unmount())
beforeEach(() => {
  closeWindowsAbove('root')
  toasts.length = 0
  storage.keys().forEach(storage.remove)
  storage.set('CS_ServicerURL', `${hospital.address}service/`)
  storage.set('CS_LoginType', 1)
})

async function signIn(phone: string) {
  storage.set('OpenID', phone)
  const { HospitalID } = await post('GetYanZhengMa')
  storage.set('CS_HospitalID', HospitalID)
  const YanZhengMa = await hospital.smsCode(phone)
  const encryptsFields = HospitalID === '7003'
  const [ShouJiHao, code] = encryptsFields ? [phone, YanZhengMa] : [btoa(phone), btoa(YanZhengMa)]
  const encryptedFields = ['ZhiGongID', 'ShouJiHao', 'YongHuXM']
  const profile = await post('YongHuDL', { ShouJiHao, YanZhengMa: code }, { isJM: true, encryptedFields })
  storage.set('Token', profile.Token)
  return profile
}

test.each(['13811111111', '13800007003'])('%s can sign in and send requests', async phone => {
  expect(await signIn(phone)).toMatchObject({ ShouJiHao: phone })
  expect(await post('ExistDengLuZT')).toEqual([])
})

test('two requests with a rejected token open one sign-in window and show no message', async () => {
  await signIn('13811111111')
  await hospital.endTokens()
  expect(await Promise.all([post('ExistDengLuZT'), post('GetRongYunToken')])).toEqual([undefined, undefined])
  expect(windowNames()).toEqual(['root', 'Login_win'])
  expect(toasts).toEqual([])
})

test('code that awaits a background save never continues once its page is closed', async () => {
  openWindow({ page: 'page', animation: 'none' })
  await expect.poll(() => service).toBeDefined()
  const received: unknown[] = []
  await hospital.hold('SaveMoKuaiSY')
  const [pageRequest, appRequest] = [service!.post('moduleClickedLog'), post('moduleClickedLog')]
  void pageRequest.then(content => received.push(content))
  closeWindowsAbove('root')
  await Promise.all([hospital.release('SaveMoKuaiSY', 0), hospital.release('SaveMoKuaiSY', 1)])
  expect(await appRequest).toEqual([])
  expect(received).toEqual([])
})
