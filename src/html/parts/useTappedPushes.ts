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

/** Opens tapped pushes. A critical value is notified again until its report has been on the screen. */
export function useTappedPushes() {
  const page = usePage()
  /** Critical values whose windows are open. */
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

  function openTappedPushes() {
    if (!isSignedIn() || isAppCovered()) return
    for (const tappedPush of readTappedPushes()) {
      const pushId = pushIdOf(tappedPush)
      if (openedPushes.has(pushId)) continue
      // Dropped first, because a push whose page fails would otherwise come back at every start.
      removeTappedPush(pushId)
      const route = routeOf(tappedPush.extra)
      if (tappedPush.isPrompted) (route?.prompt?.openFromPrompt ?? route?.open)?.(tappedPush.extra)
      else openNotice(tappedPush)
      if (!route?.isUrgent) continue
      storeTappedPush(tappedPush)
      const window = topWindow()
      openedPushes.set(pushId, { tappedPush, window, version: window.version, userId: signedInUserId() })
    }
  }
  page.on('pushTapped', tappedPush => {
    const seenPush = [...openedPushes.values()].find(
      openedPush => isSeen(openedPush) && isSameSubject(openedPush.tappedPush, tappedPush)
    )
    if (seenPush && !isAppCovered()) {
      const { window } = seenPush
      openNotice(tappedPush, window.name)
      openedPushes.set(pushIdOf(tappedPush), { ...seenPush, tappedPush, version: window.version })
      return
    }
    // The report may be available by now, so it loads again.
    openedPushes.delete(pushIdOf(tappedPush))
    openTappedPushes()
  })
  // The timer leaves the context of the sign-in (src/shell/tapContext.ts), because the pushes were tapped before it.
  watch(isAppCovered, () => void setTimeout(openTappedPushes))
  watch(
    () =>
      [...openedPushes].filter(
        ([, { window, version }]) => !windows.includes(window) || window.version > version
      ),
    closedPushes =>
      closedPushes.forEach(([id, closedPush]) => {
        openedPushes.delete(id)
        removeTappedPush(id)
        const { title, text, extra } = closedPush.tappedPush
        if (!isSeen(closedPush) && closedPush.userId === signedInUserId())
          notifyUser({ title, text, extra, isUrgent: true })
      })
  )
  page.afterPaint(openTappedPushes)
}
