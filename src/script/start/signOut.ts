import { confirm } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { appService } from '../api'
import type { CallingPage } from '../request'
import { clearCache } from './clearCache'

/** Asks first. The phone changes nothing until the hospital has ended the sign-in. The root window does the rest. */
export async function signOut(page: Pick<CallingPage, 'showProgress' | 'hideProgress'>): Promise<void> {
  if ((await confirm({ title: '退出', text: '确认退出应用?' })) !== 1) return
  page.showProgress()
  const answer = await appService.postForCode('YongHuTC')
  page.hideProgress()
  if (!answer) return
  void clearCache()
  sendEvent('logout')
}
