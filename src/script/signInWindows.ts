import { toBackground } from '@/shell/system'
import { closeAtOnce, isOpen, openWindow, topWindow, type WindowOptions } from '@/shell/windows'

const locks = ['Login_win2', 'PatternLock']
const questions = [...locks, 'Guide', 'Login_win']
/** A window asks who is there: nothing opens or shows above it. */
export const isAsking = () => questions.some(isOpen)

/** Asks who is there, above all that is open. No way leads past it, not even while its page is being fetched. */
export function openQuestion(options: WindowOptions): void {
  openWindow({ ...options, swipeBack: false, isUrgent: true })
  topWindow().back ??= toBackground
}

/** The stored token stays: the next sign-in replaces it. */
export function openSignIn(): void {
  // One more rejected request must not interrupt whoever is signing in or registering.
  if (isOpen('Login_win') && topWindow().page.startsWith('html/Login/')) return
  // Nobody may look under a lock that it replaces.
  const animation = locks.some(isOpen) ? 'none' : undefined
  openQuestion({ page: 'html/Login/Login_win', animation })
  locks.forEach(closeAtOnce)
}
/** Leaves what was open before as it was. */
export const closeSignIn = () => questions.forEach(closeAtOnce)
