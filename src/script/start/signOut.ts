import { confirm } from '@/shell/dialogs'
import { send } from '@/shell/events'
import type { Service } from '../api'
import { clearCache } from './clearCache'

/** Asks first. Nothing changes on the phone until the hospital has ended the sign-in; the root window does the rest. */
export async function signOut({ postForCode }: Pick<Service, 'postForCode'>): Promise<void> {
  const answer = await confirm({ title: '退出', text: '确认退出应用?' })
  if (answer !== 1 || !(await postForCode('YongHuTC', undefined, { isProgress: true }))) return
  void clearCache()
  send('logout')
}
