import { beforeEach, expect, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { registerAllPages } from '@/html/pages'
import { showShell } from '@/kit/testing'
import { settings } from '@/script/settings'
import { storeSmsCodeAnswer, storeSessionProfile } from '@/script/start/sessionProfile'
import { setCSValue } from '@/script/start/clientSettings'
import { dialogs } from '@/shell/dialogs'
import { isWindowOpen, openWindow, type WindowOptions } from '@/shell/windows'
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

const { fetch } = window
let pendingRequests = 0
window.fetch = (...request) => {
  pendingRequests++
  return fetch(...request).finally(() => pendingRequests--)
}

/**
 * The app ignores taps on a window or dialog in its first and last 300 ms. A test's click would be retried up to half
 * a second later, which would take most of its time. `test/built` keeps the guards.
 */
function skipTapGuards() {
  const textContent = '.shield, .guard, .dialog-leave-active { display: none !important }'
  document.head.append(Object.assign(document.createElement('style'), { textContent }))
}

/** Starts the app with a phone and a hospital of its own. A test file calls it once, before anything else. */
export async function startApp() {
  const hospital = await openHospital()
  beforeEach(async () => {
    // A late request of the previous test would take an answer that is planned for this one.
    await hospital.releaseAll()
    await expect.poll(() => pendingRequests).toBe(0)
    // A dialog left open by the test before would cover the page.
    dialogs.splice(0)
  })
  settings.serviceAddress = `${hospital.address}service/`
  settings.secondServiceAddress = `${hospital.address}service2/`
  settings.socketAddress = `${hospital.address}live`
  settings.eSignatureAddress = `${hospital.address}outside/esign/`
  settings.certificateAuthorityAddress = `${hospital.address}outside/ca/`
  settings.decisionSupportAddress = `${hospital.address}outside/decisions/login.aspx`
  settings.drgPageAddress = `${hospital.address}outside/drg/dist/#/Drgs`
  await loadShell({ space: crypto.randomUUID() })
  registerAllPages()
  registerPages({ empty: { render: () => null } })
  // A debug build would use the test service that public/wgt/common.txt names.
  system.debug = false
  setCSValue()
  skipTapGuards()
  return {
    hospital,

    /** The parameters of an action's last request. */
    lastAsked: async (action: string) => (await hospital.calls(action)).at(-1)!,

    /** Signs somebody in without the sign-in page; `storage` then holds what pages read. */
    async signIn(phone: string) {
      const { codeAnswer, profile } = await hospital.signIn(phone)
      // Without an await in between, so that no page of the previous test sends a request that mixes two users.
      storage.set('OpenID', phone)
      storage.set('Token', profile.Token)
      storeSmsCodeAnswer(codeAnswer)
      await storeSessionProfile(profile)
    },

    /** Signs in on the sign-in page, as a user does. */
    async signInByHand(phone: string) {
      const button = (name: string) => screen.getByRole('button', { name })
      // The window of an earlier sign-in may still be closing.
      await expect.poll(() => document.querySelector('[data-window=Login_win][aria-hidden=true]')).toBeNull()
      await screen.getByPlaceholder('请输入手机号').fill(phone)
      await button('获取验证码').click()
      // The tap empties this storage key and the answer fills it. Until then, the code may be an older one.
      await expect.poll(() => storage.get('CS_HospitalID')).not.toBe('')
      await screen.getByPlaceholder('请输入验证码').fill(await hospital.smsCode(phone))
      await button('登录').click()
      await expect.poll(() => isWindowOpen('Login_win')).toBe(false)
    },

    /** Shows a window above an empty first one, without the start-up and its requests. */
    open(page: string, pageParam?: unknown, options?: Partial<WindowOptions>) {
      showShell('empty')
      openWindow({
        name: page.split('/').at(-1)!,
        page,
        pageParam,
        animation: 'none',
        reload: true,
        ...options
      })
    },

    /** Brings the app back to the front at another time; `vi.useRealTimers()` ends that. */
    async resumeAt(time: number | string) {
      vi.setSystemTime(time)
      await hospital.setTime(time)
      document.dispatchEvent(new Event('visibilitychange'))
    },

    /** Starts as the phone would: with the root window. */
    start: () => showShell('html/index_win')
  }
}
