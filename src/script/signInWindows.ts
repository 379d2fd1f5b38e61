import { moveToBackground } from '@/shell/system'
import { closeWindowAtOnce, isWindowOpen, openWindow, topWindow, type WindowOptions } from '@/shell/windows'

const lockWindowNames = ['Login_win2', 'PatternLock']
const coveringWindowNames = [...lockWindowNames, 'Guide', 'Login_win']
/** Whether a sign-in, a lock or the guide covers the app: nothing about patients may open or show above it. */
export const isAppCovered = () => coveringWindowNames.some(isWindowOpen)

/** Opens a sign-in, lock or guide above all windows. Going back can't close it, not even while it is loading. */
export function openCoveringWindow(options: WindowOptions): void {
  openWindow({ ...options, swipeBack: false, isUrgent: true })
  topWindow().onBack ??= moveToBackground
}

/** The stored token stays until the next sign-in replaces it. */
export function openSignIn(): void {
  // A further rejected request must not interrupt a user who is signing in or registering.
  if (isWindowOpen('Login_win') && topWindow().page.startsWith('html/Login/')) return
  // An animation would show the app while a lock is replaced.
  const animation = lockWindowNames.some(isWindowOpen) ? 'none' : undefined
  openCoveringWindow({ page: 'html/Login/Login_win', animation })
  lockWindowNames.forEach(closeWindowAtOnce)
}
/** The windows below stay as they were. */
export const closeCoveringWindows = () => coveringWindowNames.forEach(closeWindowAtOnce)
