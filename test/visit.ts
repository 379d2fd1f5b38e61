import { expect } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import type { Appointment } from '@/script/rows/clinic'
import { setClinicSwitches } from '@/script/start/clientSettings'
import { dialogs } from '@/shell/dialogs'
import { storage } from '@/shell/storage'
import { accounts, startApp } from './app'

/** Taps buttons and tabs one after the other: the one in reach whose name begins with the text. */
export async function tap(...names: string[]) {
  for (const name of names) {
    const find = () => {
      const top = document.querySelector('.window[aria-hidden="false"]')
      const place = dialogs.length ? document.querySelector('.veil') : (top?.querySelector('.overlay') ?? top)
      const all = [...(place?.querySelectorAll<HTMLElement>('button:enabled, label') ?? [])].filter(
        one => !one.closest('[inert]')
      )
      const nameOf = (one: HTMLElement) => one.ariaLabel ?? one.textContent.trim()
      return all.findLast(one => nameOf(one) === name) ?? all.findLast(one => nameOf(one).startsWith(name))
    }
    await expect
      .poll(() => !document.querySelector('.waiting') && find(), { message: name, interval: 10 })
      .toBeTruthy()
    find()!.click()
    await new Promise(resolve => setTimeout(resolve))
  }
}

/** Waits for a message or question and answers it. */
export async function told(text: string, answer = '确定') {
  await expect.poll(() => dialogs[0]?.text).toContain(text)
  await tap(answer)
}

export const search = (code: string) => screen.getByPlaceholder('输入拼音码搜索').fill(code)

/** A doctor of the clinic with a queue. */
export async function startClinic(phone = accounts.clinicDoctor) {
  const app = await startApp()
  await app.signIn(phone)
  setClinicSwitches()
  const loadSettings = async () =>
    storage.set('ydzj_SheZhi', (await appService.postList('GetYiShengXXList', {}))![0])
  await loadSettings()
  const queue = (await appService.postList<Appointment>('GetYuYueJL', { DangQianYe: 1 }))!
  const withState = (state: string) => queue.filter(row => row.DangQianZT === state)
  return {
    ...app,
    loadSettings,
    /** In consultation: two first visits, and one that builds on an earlier visit. */
    running: withState('2').filter(row => !row.FuZhenYJZID),
    repeat: withState('2').find(row => row.FuZhenYJZID)!,
    async openVisit(JieZhenJson: Appointment, more = {}) {
      app.open('html/YiDongZj/ydzj_MessMainContainer', {
        JieZhenUID: JieZhenJson.JiuZhenID,
        JieZhenJson,
        ...more
      })
      await expect.element(screen.getByText('主诉模板')).toBeVisible()
      await expect.element(screen.getByText('现病史模版')).toBeInTheDocument()
    }
  }
}
