import { send } from '@/shell/events'
import { closeAbove, closeWindow, openWindow, type WindowOptions } from '@/shell/windows'

/**
 * Opens a window; it comes in from the right when an animation type is given.
 * Public API that no page here uses.
 */
export const M_openWin = (params: WindowOptions, type = 'none') =>
  openWindow({ animation: type === 'none' ? 'none' : 'right', ...params })

export const closeToRoot = () => void closeAbove('root')
export const back = (winname: string) => closeWindow(winname)

export function goBackToMain() {
  send('PatternLock', { lock: false })
  closeToRoot()
}
