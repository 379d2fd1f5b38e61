import { countUnread } from '@/kit/clinic/unread'
import { markedModules, setMarked } from '@/kit/modules/modules'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import type { PushKind } from '@/script/rows/home'
import { whoIsIn } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { routeOf, type PushMessageExtra, type PushPrompt } from './pushKinds'
import { openPush } from './tappedPushes'

/** Marks what a push is about as new, tells the open pages of it, and asks about what can't wait. */
export function usePushArrivals() {
  const page = usePage()
  const service = useService()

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

  /** What the questions that nobody has answered yet are about, each with the newest push of its kind. */
  const open = new Map<string, { extra: PushMessageExtra; user: string }>()

  async function ask({ text, everyMinute, raises }: PushPrompt, extra: PushMessageExtra) {
    if (everyMinute && !isFirstOfMinute(everyMinute)) return
    if (raises) storage.set(raises, 1)
    const isAsked = open.has(text)
    open.set(text, { extra, user: whoIsIn() })
    if (isAsked) return
    const answer = await confirm({ title: '提示', text, buttons: ['知道了', '查看'], stays: true })
    const newest = open.get(text)!
    open.delete(text)
    if (answer === 1 && newest.user === whoIsIn()) openPush({ extra: newest.extra, isPrompted: true })
  }

  push.setListener(({ extra }) => arrive(extra))
}

function isFirstOfMinute(key: string): boolean {
  const minute = dateToStr(new Date(), 'yyyyMMddhhmm')
  if (storage.get(key) === minute) return false
  storage.set(key, minute)
  return true
}
