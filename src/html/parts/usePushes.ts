import { shallowReactive, watch, watchEffect } from 'vue'
import { countUnread } from '@/kit/clinic/unread'
import { markedModules, setMarked } from '@/kit/modules/modules'
import { getActionUrl } from '@/script/actions'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import { M_alert } from '@/script/messages'
import { send } from '@/script/request'
import type { PushKind } from '@/script/rows/home'
import { isSignedIn, session, whoIsIn } from '@/script/session'
import { settings } from '@/script/settings'
import { isAsking } from '@/script/windows'
import { confirm } from '@/shell/dialogs'
import { clearNotices, holdsNotices, notify, restoreNotices, takeBack } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { isOpen, openWindow, reloadPage, topWindow, windows, type Window } from '@/shell/windows'
import { pushKinds, type PushMessageExtra, type PushPrompt } from './pushKinds'
import { dropWish, idOf, keepWish, makeWish, pushWishes, type PushWish } from './pushWishes'

const deaf = '本机现在收不到推送消息，包括危急值。'
const unseen = { title: '危急值', text: '刚才的报告未能打开，请点击重新查看', isUrgent: true }

interface Report {
  wish: PushWish
  window: Window
  /** Another one shows something else. */
  version: number
  user: string
}
const isSeen = ({ window, version }: Report) => window.shown >= version

const routeOf = ({ 新消息模块: kind }: PushMessageExtra) => (kind ? pushKinds[kind] : undefined)

/** The app's one receiver of pushes. */
export function usePushes() {
  const page = usePage()
  const service = useService()
  /** Open critical values: such a wish is fulfilled when the user leaves a report that has been on the screen. */
  const reports = shallowReactive(new Map<string, Report>())

  function fulfil() {
    if (!isSignedIn() || isAsking()) return
    for (const wish of pushWishes()) {
      const id = idOf(wish)
      if (reports.has(id)) continue
      // At first: one that can't be fulfilled must not come back with every start.
      dropWish(id)
      const route = routeOf(wish.extra)
      if (wish.isPrompted) (route?.prompt?.view ?? route?.open)?.(wish.extra)
      else noticeclick(wish.extra)
      if (!route?.isUrgent) continue
      keepWish(wish)
      const window = topWindow()
      reports.set(id, { wish, window, version: window.version, user: whoIsIn() })
    }
  }
  page.on<PushWish>('pushWish', wish => {
    const open = reports.get(idOf(wish))
    if (open && isSeen(open)) {
      const { window } = open
      openWindow({ ...window.options, reload: false })
      // Only now, for the new value: what starts afresh is about whoever is in front.
      if (window.options.reload) reloadPage(window.name)
      open.version = window.version
      return
    }
    // By now the report may be there.
    reports.delete(idOf(wish))
    fulfil()
  })
  watch(isAsking, fulfil)
  watch(
    () =>
      [...reports].filter(([, { window, version }]) => !windows.includes(window) || window.version > version),
    left =>
      left.forEach(([id, report]) => {
        reports.delete(id)
        dropWish(id)
        const { wish, user } = report
        if (!isSeen(report) && user === whoIsIn()) notify({ ...unseen, extra: wish.extra })
      })
  )

  // Notifications name patients: they wait until it is known who looks.
  watchEffect(() => (holdsNotices.value = isAsking()))

  function initJiPush() {
    push.setBadge(0)
    countUnread(service)
    const groups = [
      session('JiGuangYYID'),
      ...storedText('JiGuangKSID').split('|'),
      storedText('JiGuangYSZH')
    ]
    push.init(settings.live)
    push.bindAliasAndTags('', groups.filter(Boolean))
    storage.set('JiGuangToken', push.getRegistrationId())
    claimPhone()
  }

  /** The sign-in whose phone the service doesn't want, for a reason that asking again won't change. */
  let refused = ''
  /** Minutes for which a claim that was accepted need not be made again. */
  let rest = 0
  /** Minutes in which none was accepted. From the fifth on, or once the line has been given up, the user knows. */
  let vain = 0

  /**
   * Ties the phone to its user. Pushes end with the sign-in, and a phone that only waits for them learns of it by
   * nothing else: the claim is made again whenever the phone or the line is back, and while the phone stays in hand.
   */
  function claimPhone(isRepeated = false) {
    const token = session('Token')
    if (!isSignedIn() || token === refused) return
    rest = 0
    if (!isRepeated) vain = 0
    const params = { JiGuangToken: push.getRegistrationId() }
    const fail = (refusal?: unknown) => {
      if (!refusal) return
      refused = token
      vain = 5
      M_alert(`${deaf}重新登录后会再试；仍然如此，请联系信息科。`)
    }
    const success = () => ([rest, vain] = [10, 0])
    send(page, getActionUrl().SaveJiGuangToken, params, {
      success,
      error: fail,
      progress: 'none',
      isRepeated
    })
  }
  const claimAgain = () => void (isOpen('Login_win') || claimPhone(true))
  for (const event of ['resume', 'online', 'pushRestored']) page.on(event, claimAgain)
  function tellDeaf() {
    vain = 5
    if (isSignedIn() && !isAsking()) M_alert(`${deaf}请检查网络。`)
  }
  page.every(60_000, () => {
    if (--rest > 0) return
    // One that was put away may only have slept.
    if (!document.hidden && ++vain === 5) tellDeaf()
    claimAgain()
  })
  page.on('pushLost', () => vain < 5 && tellDeaf())

  function arrive(extra: PushMessageExtra) {
    const { isAnnounced, isUrgent, raises, prompt } = routeOf(extra) ?? {}
    if (raises) storage.set(raises, 1)
    if (isAnnounced) announce(extra.新消息模块!)
    if (extra.新消息模块 === '患者问诊消息') countUnread(service)
    if (prompt) ask(prompt, extra)
    return { isTold: !!prompt, isUrgent }
  }

  function announce(type: PushKind) {
    const module = markedModules[type]
    // The home page, which hears the event, may still be loading.
    if (module) setMarked(module, true)
    page.send('ajpushMessEvent', { type })
  }

  async function ask({ text, everyMinute, raises }: PushPrompt, extra: PushMessageExtra) {
    if (everyMinute && !isFirstOfMinute(everyMinute)) return
    if (raises) storage.set(raises, 1)
    const asked = whoIsIn()
    const answer = await confirm({ title: '提示', text, buttons: ['知道了', '查看'], stays: true })
    if (answer === 1 && asked === whoIsIn()) makeWish({ extra, isPrompted: true })
  }

  function noticeclick(extra: PushMessageExtra) {
    push.setBadge(0)
    takeBack(extra)
    const { lowers, unmarks, open } = routeOf(extra) ?? {}
    if (lowers) storage.set(lowers, 0)
    if (unmarks) page.send('UpdateTipModules', { module: unmarks })
    open?.(extra)
  }

  push.setListener(({ extra }) => arrive(extra))
  page.on('Relogin', initJiPush)
  page.on('logout', () => {
    push.bindAliasAndTags('', [])
    clearNotices()
    storage.remove('pushWishes')
  })
  initJiPush()
  restoreNotices()
  page.afterPaint(fulfil)
}

const storedText = (key: string): string => storage.get(key) ?? ''

function isFirstOfMinute(key: string): boolean {
  const minute = dateToStr(new Date(), 'yyyyMMddhhmm')
  if (storage.get(key) === minute) return false
  storage.set(key, minute)
  return true
}
