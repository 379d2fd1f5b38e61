import { shallowReactive, watch } from 'vue'
import { isSignedIn, signedInUserId } from '@/script/session'
import { isAppCovered } from '@/script/signInWindows'
import { notifyUser, withdrawNotice } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { topWindow, windows, type AppWindow } from '@/shell/windows'
import { routeOf } from './pushKinds'
import {
  removeTappedPush,
  pushIdOf,
  storeTappedPush,
  readTappedPushes,
  type TappedPush
} from './tappedPushes'

interface OpenedPush {
  tappedPush: TappedPush
  window: AppWindow
  /** Version of the window that shows this push. A later version shows something else. */
  version: number
  userId: string
}
const isSameSubject = (tappedPush: TappedPush, otherPush: TappedPush) =>
  JSON.stringify(tappedPush.extra) === JSON.stringify(otherPush.extra)
const isSeen = ({ window, version }: OpenedPush) => window.seenVersion >= version
const isGone = ({ window, version }: OpenedPush) => !windows.includes(window) || window.version > version

/** Opens tapped pushes. A critical value is notified again until its report has been on the screen. */
export function useTappedPushes() {
  const page = usePage()
  /** Critical values whose windows are open. They stay in storage too, so that a restart opens them again. */
  const openedPushes = shallowReactive(new Map<string, OpenedPush>())

  function openNotice({ title, text, extra: pushData }: TappedPush, windowName?: string) {
    push.setBadge(0)
    withdrawNotice({ title, text, extra: pushData })
    const { flagKeyToClear, moduleCodeToUnmark, open, keepsText } = routeOf(pushData) ?? {}
    if (flagKeyToClear) storage.set(flagKeyToClear, 0)
    if (moduleCodeToUnmark) page.send('UpdateTipModules', { module: moduleCodeToUnmark })
    const { raiseSequenceNumber: previousRaiseNumber } = topWindow()
    open?.(pushData, { noticeText: text, windowName })
    const window = topWindow()
    const noticeText = [title, text].filter(Boolean).join('：')
    if (noticeText && keepsText && window.raiseSequenceNumber !== previousRaiseNumber)
      window.noticeTexts = [...new Set([noticeText, ...window.noticeTexts])]
  }

  const trackOpenedPush = (tappedPush: TappedPush, window: AppWindow, userId: string) =>
    openedPushes.set(pushIdOf(tappedPush), { tappedPush, window, version: window.version, userId })

  function openTappedPush(tappedPush: TappedPush) {
    // Dropped first, because a push whose page fails would otherwise come back at every start.
    removeTappedPush(pushIdOf(tappedPush))
    const route = routeOf(tappedPush.extra)
    if (tappedPush.isPrompted) (route?.prompt?.openFromPrompt ?? route?.open)?.(tappedPush.extra)
    else openNotice(tappedPush)
    if (!route?.isUrgent) return
    storeTappedPush(tappedPush)
    trackOpenedPush(tappedPush, topWindow(), signedInUserId())
  }

  function openWaitingPushes() {
    if (!isSignedIn() || isAppCovered()) return
    for (const tappedPush of readTappedPushes())
      if (!openedPushes.has(pushIdOf(tappedPush))) openTappedPush(tappedPush)
  }

  page.on('pushTapped', tappedPush => {
    const seenPush = [...openedPushes.values()].find(
      openedPush => isSeen(openedPush) && isSameSubject(openedPush.tappedPush, tappedPush)
    )
    if (seenPush && !isAppCovered()) {
      openNotice(tappedPush, seenPush.window.name)
      trackOpenedPush(tappedPush, seenPush.window, seenPush.userId)
      return
    }
    // The report may be available by now, so it loads again.
    openedPushes.delete(pushIdOf(tappedPush))
    openWaitingPushes()
  })
  // The timer leaves the context of the sign-in (src/shell/tapContext.ts), because the pushes were tapped before it.
  watch(isAppCovered, () => void setTimeout(openWaitingPushes))
  page.afterPaint(openWaitingPushes)

  /** Forgets a critical value whose window is gone, and notifies its user again if the report was never seen. */
  function settlePush(id: string, openedPush: OpenedPush) {
    openedPushes.delete(id)
    removeTappedPush(id)
    const { title, text, extra } = openedPush.tappedPush
    if (!isSeen(openedPush) && openedPush.userId === signedInUserId())
      notifyUser({ title, text, extra, isUrgent: true })
  }
  watch(
    () => [...openedPushes].filter(([, openedPush]) => isGone(openedPush)),
    gonePushes => gonePushes.forEach(([id, openedPush]) => settlePush(id, openedPush))
  )
}
