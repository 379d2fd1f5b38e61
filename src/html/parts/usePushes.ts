import { watch, watchEffect } from 'vue'
import { countUnread } from '@/kit/clinic/unread'
import { markedModules, setMarked } from '@/kit/modules/modules'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import type { PushKind } from '@/script/rows/home'
import { isSignedIn, session } from '@/script/session'
import { settings } from '@/script/settings'
import { confirm } from '@/shell/dialogs'
import { clearNotices, holdsNotices, onNoticeTapped } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { isOpen } from '@/shell/windows'
import { pushKinds, type PushMessageExtra, type PushPrompt } from './pushKinds'

/** Windows that ask who is there: nothing opens above them. */
const isAsking = () => ['Guide', 'Login_win', 'Login_win2'].some(isOpen)

const routeOf = ({ 新消息模块: kind }: PushMessageExtra) => (kind ? pushKinds[kind] : undefined)

/** The app's one receiver of pushes. */
export function usePushes() {
  const page = usePage()
  const service = useService()
  let waiting: { run: () => void; user: string } | undefined

  /** At once, or when the same person is in again; of several the last one counts. */
  function whenIn(run: () => void) {
    if (isSignedIn() && !isAsking()) run()
    else waiting = { run, user: session('YongHuID') }
  }
  watch(isAsking, () => {
    if (!waiting || !isSignedIn() || isAsking()) return
    const { run, user } = waiting
    waiting = undefined
    if (user === session('YongHuID')) run()
  })

  // Notifications name patients: they wait until it is known who looks.
  watchEffect(() => (holdsNotices.value = isAsking()))
  let receiver = session('YongHuID')

  function initJiPush() {
    if (receiver !== session('YongHuID')) clearNotices()
    receiver = session('YongHuID')
    push.setBadge(0)
    countUnread(service)
    const groups = [
      session('JiGuangYYID'),
      ...storedText('JiGuangKSID').split('|'),
      storedText('JiGuangYSZH')
    ]
    push.init(settings.live)
    push.bindAliasAndTags('', groups.filter(Boolean))
    const JiGuangToken = push.getRegistrationId()
    storage.set('JiGuangToken', JiGuangToken)
    if (session('OpenID')) service.post('SaveJiGuangToken', { JiGuangToken }, { isProgress: 'false' })
  }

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

  async function ask({ text, everyMinute, raises, view }: PushPrompt, extra: PushMessageExtra) {
    if (everyMinute && !isFirstOfMinute(everyMinute)) return
    if (raises) storage.set(raises, 1)
    const asked = session('YongHuID')
    const answer = await confirm({ title: '提示', text, buttons: ['知道了', '查看'], stays: true })
    if (answer === 1 && asked === session('YongHuID')) whenIn(() => (view ?? routeOf(extra)?.open)?.(extra))
  }

  function noticeclick(extra: PushMessageExtra) {
    push.setBadge(0)
    const { lowers, unmarks, open } = routeOf(extra) ?? {}
    if (lowers) storage.set(lowers, 0)
    if (unmarks) page.send('UpdateTipModules', { module: unmarks })
    open?.(extra)
  }

  push.setListener(({ extra }) => arrive(extra))
  onNoticeTapped(extra => whenIn(() => noticeclick(extra)))
  page.on('Relogin', initJiPush)
  page.on('logout', () => {
    push.bindAliasAndTags('', [])
    clearNotices()
  })
  initJiPush()
}

const storedText = (key: string): string => storage.get(key) ?? ''

function isFirstOfMinute(key: string): boolean {
  const minute = dateToStr(new Date(), 'yyyyMMddhhmm')
  if (storage.get(key) === minute) return false
  storage.set(key, minute)
  return true
}
