import { shallowReactive, watch } from 'vue'
import { isSignedIn, whoIsIn } from '@/script/session'
import { isAsking } from '@/script/windows'
import { notify, takeBack } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { topWindow, windows, type Window } from '@/shell/windows'
import { routeOf } from './pushKinds'
import { dropWish, idOf, keepWish, pushWishes, type PushWish } from './pushWishes'

interface Report {
  wish: PushWish
  window: Window
  /** Another one shows something else. */
  version: number
  user: string
}
const isSameSubject = (one: PushWish, other: PushWish) =>
  JSON.stringify(one.extra) === JSON.stringify(other.extra)
const isSeen = ({ window, version }: Report) => window.shown >= version

/** Opens what the user wants to see of a push. A critical value comes back until its report has been on the screen. */
export function useTappedPushes() {
  const page = usePage()
  /** Open critical values: such a wish is fulfilled when the user leaves a report that has been on the screen. */
  const reports = shallowReactive(new Map<string, Report>())

  function noticeclick({ title, text, extra }: PushWish, name?: string) {
    push.setBadge(0)
    takeBack({ title, text, extra })
    const { lowers, unmarks, open, keepsWords } = routeOf(extra) ?? {}
    if (lowers) storage.set(lowers, 0)
    if (unmarks) page.send('UpdateTipModules', { module: unmarks })
    const { raised } = topWindow()
    open?.(extra, { text, name })
    const window = topWindow()
    const words = [title, text].filter(Boolean).join('：')
    if (words && keepsWords && window.raised !== raised) window.told = [...new Set([words, ...window.told])]
  }

  function fulfil() {
    if (!isSignedIn() || isAsking()) return
    for (const wish of pushWishes()) {
      const id = idOf(wish)
      if (reports.has(id)) continue
      // At first: one that can't be fulfilled must not come back with every start.
      dropWish(id)
      const route = routeOf(wish.extra)
      if (wish.isPrompted) (route?.prompt?.view ?? route?.open)?.(wish.extra)
      else noticeclick(wish)
      if (!route?.isUrgent) continue
      keepWish(wish)
      const window = topWindow()
      reports.set(id, { wish, window, version: window.version, user: whoIsIn() })
    }
  }
  page.on<PushWish>('pushWish', wish => {
    const open = [...reports.values()].find(report => isSeen(report) && isSameSubject(report.wish, wish))
    if (open && !isAsking()) {
      const { window } = open
      noticeclick(wish, window.name)
      reports.set(idOf(wish), { ...open, wish, version: window.version })
      return
    }
    // By now the report may be there.
    reports.delete(idOf(wish))
    fulfil()
  })
  // Outside the turn of the sign-in, which didn't ask for it.
  watch(isAsking, () => void setTimeout(fulfil))
  watch(
    () =>
      [...reports].filter(([, { window, version }]) => !windows.includes(window) || window.version > version),
    left =>
      left.forEach(([id, report]) => {
        reports.delete(id)
        dropWish(id)
        const { title, text, extra } = report.wish
        if (!isSeen(report) && report.user === whoIsIn()) notify({ title, text, extra, isUrgent: true })
      })
  )
  page.afterPaint(fulfil)
}
