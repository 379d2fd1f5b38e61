import { beforeEach, expect } from 'vitest'
import { page as screen } from 'vitest/browser'
import { appService } from '@/script/api'
import type { Appointment } from '@/script/rows/clinic'
import { prepareOnlineClinic } from '@/script/start/clientSettings'
import { dialogs } from '@/shell/dialogs'
import { openDatabase } from '@/shell/sql'
import { storage } from '@/shell/storage'
import { currentOrNewTap, resumeContext } from '@/shell/tapContext'
import { accounts, startApp } from './app'

const nameOf = (control: HTMLElement) => control.ariaLabel ?? control.textContent.trim()

/** The last control whose name is `name`, or begins with it, in the dialog, else in the top overlay or window. */
function inReach(name: string) {
  if (document.querySelector('.waiting > *')) return
  const top = document.querySelector('.window[aria-hidden="false"]')
  const place = dialogs.length ? document.querySelector('.veil') : (top?.querySelector('.overlay') ?? top)
  const all = [...(place?.querySelectorAll<HTMLElement>('button:enabled, label') ?? [])].filter(
    one => !one.closest('[inert]')
  )
  return all.findLast(one => nameOf(one) === name) ?? all.findLast(one => nameOf(one).startsWith(name))
}

/** Taps controls one after the other, each as soon as no request is pending, without waiting for animations. */
export async function quickTap(...names: string[]) {
  for (const name of names) {
    let control: HTMLElement | undefined
    const find = () => {
      control = inReach(name)
      return control ? 'in reach' : (dialogs[0]?.text ?? 'not in reach')
    }
    await expect.poll(find, { message: name, interval: 10 }).toBe('in reach')
    // A scripted click, unlike a finger's, ends before the promises that follow it, so the context begins here.
    await resumeContext({ tap: currentOrNewTap(), isUserWaiting: true })
    control!.click()
    await new Promise(resolve => setTimeout(resolve))
  }
}

/** Waits for the dialog with this text or title and answers it. */
export async function quickAnswer(text: string, answer = '确定', typed?: string) {
  await expect.poll(() => [dialogs[0]?.title, dialogs[0]?.text].join(' ')).toContain(text)
  if (typed !== undefined) await screen.getByLabelText(text).last().fill(typed)
  await quickTap(answer)
}

/** Taps 完成就诊 and confirms, without waiting for the result. */
export async function finishVisit() {
  await quickTap('完成就诊')
  await quickAnswer('的就诊吗？')
}

export const search = (code: string) => screen.getByRole('textbox', { name: '输入拼音码搜索' }).fill(code)

/** Starts the app as a clinic doctor with a queue. */
export async function startClinic(phone = accounts.clinicDoctor) {
  const app = await startApp()
  const drafts = await openDatabase('AppDB')
  beforeEach(() => void drafts.run('DELETE FROM Table_App_ydzj'))
  await app.signIn(phone)
  prepareOnlineClinic()
  const loadSettings = async () =>
    storage.set('ydzj_SheZhi', (await appService.postList('GetYiShengXXList', {}))![0])
  await loadSettings()
  const queue = (await appService.postList<Appointment>('GetYuYueJL', { DangQianYe: 1 }))!
  const withState = (state: string) => queue.filter(row => row.DangQianZT === state)
  return {
    ...app,
    loadSettings,
    /** In progress: two first visits, and one that builds on an earlier visit. */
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
