import { toBackground } from '@/shell/system'
import { closeAtOnce, isOpen, openWindow, topWindow, type WindowOptions } from '@/shell/windows'

const locks = ['Login_win2', 'PatternLock']
const coveringWindows = [...locks, 'Guide', 'Login_win']
/** Whether a sign-in, a lock or the guide covers the app: nothing about patients may open or show above it. */
export const isAppLocked = () => coveringWindows.some(isOpen)

/** Opens a sign-in, lock or guide above all windows. Going back can't close it, not even while it is loading. */
export function openLockWindow(options: WindowOptions): void {
  openWindow({ ...options, swipeBack: false, isUrgent: true })
  topWindow().back ??= toBackground
}

/** The stored token stays until the next sign-in replaces it. */
export function openSignIn(): void {
  // A further rejected request must not interrupt a user who is signing in or registering.
  if (isOpen('Login_win') && topWindow().page.startsWith('html/Login/')) return
  // An animation would show the app while a lock is replaced.
  const animation = locks.some(isOpen) ? 'none' : undefined
  openLockWindow({ page: 'html/Login/Login_win', animation })
  locks.forEach(closeAtOnce)
}
/** The windows below stay as they were. */
export const closeSignIn = () => coveringWindows.forEach(closeAtOnce)
