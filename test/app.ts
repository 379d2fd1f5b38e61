import { expect } from 'vitest'
import { page as screen } from 'vitest/browser'
import '@/kit/look.css'
import { registerAllPages } from '@/html/pages'
import { appService } from '@/script/api'
import type { SessionProfile } from '@/script/rows/session'
import { settings } from '@/script/settings'
import { keepSessionProfile } from '@/script/start/sessionProfile'
import { setCSValue } from '@/script/start/clientSettings'
import { base64 } from '@/script/text'
import { startShell } from '@/shell'
import { openWindow, windows, type WindowOptions } from '@/shell/windows'
import { loadShell } from '@/shell/persist'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { openHospital } from '../hospital/testing'

export const accounts = {
  wardDoctor: '13811111111',
  clinicDoctor: '13822222222',
  head: '13833333333',
  leader: '13844444444',
  communityDoctor: '13855555555',
  withOnePartner: '13877777777',
  withPassword: '13866666666'
}

/** An app with a phone and a hospital of its own: one for each test file, before anything else of it runs. */
export async function startApp() {
  const hospital = await openHospital()
  settings.service = `${hospital.address}service/`
  settings.secondService = `${hospital.address}service2/`
  settings.live = `${hospital.address}live`
  settings.eSignature = `${hospital.address}outside/esign/`
  settings.certificateAuthority = `${hospital.address}outside/ca/`
  settings.decisionSupport = `${hospital.address}outside/decisions/login.aspx`
  settings.drgPage = `${hospital.address}outside/drg/dist/#/Drgs`
  await loadShell({ space: crypto.randomUUID() })
  registerAllPages()
  // A debug build would turn to the test service of its package files.
  system.debug = false
  setCSValue()
  return {
    hospital,

    /** The parameters of an action's last call. */
    lastAsked: async (action: string) => (await hospital.calls(action)).at(-1)!,

    /** Signs somebody in without the sign-in page; `storage` then holds what pages read. */
    async signIn(phone: string) {
      storage.set('Token', '')
      storage.set('OpenID', phone)
      const { HospitalID, SheQuID, YiYuanMC, YiYuanList } = (await appService.post('GetYanZhengMa'))!
      storage.set('CS_HospitalID', HospitalID)
      storage.set('CS_SheQuID', SheQuID ?? '')
      storage.set('SheQuID', SheQuID ?? '')
      if (SheQuID) storage.set('SheQuMC', YiYuanMC)
      storage.set('YiYuanListJSON', YiYuanList)
      const encode = HospitalID === '7003' ? String : base64
      const params = { ShouJiHao: encode(phone), YanZhengMa: encode(await hospital.smsCode(phone)) }
      await keepSessionProfile((await appService.post<SessionProfile>('YongHuDL', params, { isJM: true }))!)
    },

    /** The same on the sign-in page, as people do it. */
    async signInByHand(phone: string) {
      const button = (name: string) => screen.getByRole('button', { name })
      // The window of an earlier sign-in may still be on its way out.
      await expect.poll(() => document.querySelector('[data-window=Login_win][aria-hidden=true]')).toBeNull()
      await screen.getByPlaceholder('请输入手机号').fill(phone)
      await button('获取验证码').click()
      await expect.poll(() => hospital.smsCode(phone)).not.toBe('')
      await screen.getByPlaceholder('请输入验证码').fill(await hospital.smsCode(phone))
      await button('登录').click()
      await expect.poll(() => windows.length).toBe(1)
    },

    /** Shows a window above an empty first one, without the start-up and its requests. */
    open(page: string, pageParam?: unknown, options?: Partial<WindowOptions>) {
      showShell()
      openWindow({
        name: page.split('/').at(-1)!,
        page,
        pageParam,
        animation: 'none',
        reload: true,
        ...options
      })
    },

    /** Starts as the phone would: with the root window. */
    start: () => showShell('html/index_win')
  }
}

let running: ReturnType<typeof startShell> | undefined

function showShell(page = 'empty') {
  running?.unmount()
  document.body.replaceChildren()
  const element = document.createElement('div')
  document.body.append(element)
  registerPages({ empty: { render: () => null } })
  running = startShell(element, { page })
}
