import { shallowReactive, watch } from 'vue'
import { isSignedIn, whoIsIn } from '@/script/session'
import { isAsking } from '@/script/signInWindows'
import { notify, takeBack } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { topWindow, windows, type Window } from '@/shell/windows'
import { routeOf } from './pushKinds'
import { dropPush, idOf, keepPush, tappedPushes, type TappedPush } from './tappedPushes'

interface OpenedPush {
  tapped: TappedPush
  window: Window
  /** Another one shows something else. */
  version: number
  user: string
}
const isSameSubject = (one: TappedPush, other: TappedPush) =>
  JSON.stringify(one.extra) === JSON.stringify(other.extra)
const isSeen = ({ window, version }: OpenedPush) => window.seenVersion >= version

/** Opens what the user wants to see of a push. A critical value comes back until its report has been on the screen. */
export function useTappedPushes() {
  const page = usePage()
  /** Critical values in open windows. */
  const opened = shallowReactive(new Map<string, OpenedPush>())

  function noticeclick({ title, text, extra }: TappedPush, name?: string) {
    push.setBadge(0)
    takeBack({ title, text, extra })
    const { lowers, unmarks, open, keepsWords } = routeOf(extra) ?? {}
    if (lowers) storage.set(lowers, 0)
    if (unmarks) page.send('UpdateTipModules', { module: unmarks })
    const { raised } = topWindow()
    open?.(extra, { text, name })
    const window = topWindow()
    const words = [title, text].filter(Boolean).join('：')
    if (words && keepsWords && window.raised !== raised)
      window.keptWords = [...new Set([words, ...window.keptWords])]
  }

  function openTapped() {
    if (!isSignedIn() || isAsking()) return
    for (const tapped of tappedPushes()) {
      const id = idOf(tapped)
      if (opened.has(id)) continue
      // At first: one that can't be opened must not come back with every start.
      dropPush(id)
      const route = routeOf(tapped.extra)
      if (tapped.isPrompted) (route?.prompt?.view ?? route?.open)?.(tapped.extra)
      else noticeclick(tapped)
      if (!route?.isUrgent) continue
      keepPush(tapped)
      const window = topWindow()
      opened.set(id, { tapped, window, version: window.version, user: whoIsIn() })
    }
  }
  page.on<TappedPush>('pushTapped', tapped => {
    const seen = [...opened.values()].find(one => isSeen(one) && isSameSubject(one.tapped, tapped))
    if (seen && !isAsking()) {
      const { window } = seen
      noticeclick(tapped, window.name)
      opened.set(idOf(tapped), { ...seen, tapped, version: window.version })
      return
    }
    // By now the report may be there.
    opened.delete(idOf(tapped))
    openTapped()
  })
  // Outside the turn of the sign-in, which didn't ask for it.
  watch(isAsking, () => void setTimeout(openTapped))
  watch(
    () =>
      [...opened].filter(([, { window, version }]) => !windows.includes(window) || window.version > version),
    left =>
      left.forEach(([id, one]) => {
        opened.delete(id)
        dropPush(id)
        const { title, text, extra } = one.tapped
        if (!isSeen(one) && one.user === whoIsIn()) notify({ title, text, extra, isUrgent: true })
      })
  )
  page.afterPaint(openTapped)
}
