import { sendEvent } from '@/shell/events'
import { closeWindowsAbove, closeWindow, openWindow, type WindowOptions } from '@/shell/windows'

/**
 * Opens a window; it comes in from the right when an animation type is given.
 * Public API that no page here uses.
 */
export const M_openWin = (params: WindowOptions, animationType = 'none') =>
  openWindow({ animation: animationType === 'none' ? 'none' : 'right', ...params })

export const closeToRoot = () => void closeWindowsAbove('root')
export const back = (windowName: string) => closeWindow(windowName)

export function goBackToMain() {
  sendEvent('PatternLock', { lock: false })
  closeToRoot()
}
