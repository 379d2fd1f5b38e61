import { send } from '@/shell/events'
import { closeAbove, closeWindow, isOpen, openWindow, topWindow, type WindowOptions } from '@/shell/windows'

/**
 * Opens a window; it comes in from the right when an animation type is given.
 * Promised by name, no page uses it.
 */
export const M_openWin = (params: WindowOptions, type = 'none') =>
  openWindow({ animation: type === 'none' ? 'none' : 'right', ...params })

/** The stored token stays: the next sign-in replaces it. */
export function openSignIn(): void {
  // One more rejected request must not interrupt whoever is signing in or registering.
  if (isOpen('Login_win') && topWindow().page.startsWith('html/Login/')) return
  openWindow({ page: 'html/Login/Login_win', swipeBack: false, isUrgent: true })
}

export const closeToRoot = () => void closeAbove('root')
export const back = (winname: string) => closeWindow(winname)

export function goBackToMain() {
  send('PatternLock', { lock: false })
  closeToRoot()
}
