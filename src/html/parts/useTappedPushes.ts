import { shallowReactive, watch } from 'vue'
import { isSignedIn, signedInUser } from '@/script/session'
import { isAppLocked } from '@/script/signInWindows'
import { notify, withdrawNotice } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { topWindow, windows, type Window } from '@/shell/windows'
import { routeOf } from './pushKinds'
import { dropPush, idOf, keepPush, tappedPushes, type TappedPush } from './tappedPushes'

interface OpenedPush {
  tapped: TappedPush
  window: Window
  /** Version of the window that shows this push. A later version shows something else. */
  version: number
  user: string
}
const isSameSubject = (one: TappedPush, other: TappedPush) =>
  JSON.stringify(one.extra) === JSON.stringify(other.extra)
const isSeen = ({ window, version }: OpenedPush) => window.seenVersion >= version

/** Opens tapped pushes. A critical value is notified again until its report has been on the screen. */
export function useTappedPushes() {
  const page = usePage()
  /** Critical values whose windows are open. */
  const opened = shallowReactive(new Map<string, OpenedPush>())

  function openNotice({ title, text, extra }: TappedPush, name?: string) {
    push.setBadge(0)
    withdrawNotice({ title, text, extra })
    const { clearsFlag, unmarks, open, keepsText } = routeOf(extra) ?? {}
    if (clearsFlag) storage.set(clearsFlag, 0)
    if (unmarks) page.send('UpdateTipModules', { module: unmarks })
    const { raised } = topWindow()
    open?.(extra, { text, name })
    const window = topWindow()
    const words = [title, text].filter(Boolean).join('：')
    if (words && keepsText && window.raised !== raised)
      window.noticeTexts = [...new Set([words, ...window.noticeTexts])]
  }

  function openTapped() {
    if (!isSignedIn() || isAppLocked()) return
    for (const tapped of tappedPushes()) {
      const id = idOf(tapped)
      if (opened.has(id)) continue
      // Dropped first, because a push whose page fails would otherwise come back at every start.
      dropPush(id)
      const route = routeOf(tapped.extra)
      if (tapped.isPrompted) (route?.prompt?.view ?? route?.open)?.(tapped.extra)
      else openNotice(tapped)
      if (!route?.isUrgent) continue
      keepPush(tapped)
      const window = topWindow()
      opened.set(id, { tapped, window, version: window.version, user: signedInUser() })
    }
  }
  page.on('pushTapped', tapped => {
    const seen = [...opened.values()].find(one => isSeen(one) && isSameSubject(one.tapped, tapped))
    if (seen && !isAppLocked()) {
      const { window } = seen
      openNotice(tapped, window.name)
      opened.set(idOf(tapped), { ...seen, tapped, version: window.version })
      return
    }
    // The report may be available by now, so it loads again.
    opened.delete(idOf(tapped))
    openTapped()
  })
  // The timer leaves the turn of the sign-in (src/shell/turn.ts), because the pushes were tapped before it.
  watch(isAppLocked, () => void setTimeout(openTapped))
  watch(
    () =>
      [...opened].filter(([, { window, version }]) => !windows.includes(window) || window.version > version),
    closed =>
      closed.forEach(([id, one]) => {
        opened.delete(id)
        dropPush(id)
        const { title, text, extra } = one.tapped
        if (!isSeen(one) && one.user === signedInUser()) notify({ title, text, extra, isUrgent: true })
      })
  )
  page.afterPaint(openTapped)
}
