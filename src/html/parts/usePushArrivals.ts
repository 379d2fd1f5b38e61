import { updateUnreadBadge } from '@/kit/clinic/unread'
import { markedModules, setMarked } from '@/kit/modules/modules'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import type { PushKind } from '@/script/rows/home'
import { signedInUser } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage, type KeyOf } from '@/shell/storage'
import { routeOf, type PushMessageExtra, type PushPrompt } from './pushKinds'
import { openPush } from './tappedPushes'

/** Handles arriving pushes: marks their modules as new, sends an event to open pages, and shows prompts. */
export function usePushArrivals() {
  const page = usePage()
  const service = useService()

  function arrive(extra: PushMessageExtra) {
    const { isAnnounced, isUrgent, setsFlag, prompt } = routeOf(extra) ?? {}
    if (setsFlag) storage.set(setsFlag, 1)
    if (isAnnounced) announce(extra.新消息模块!)
    if (extra.新消息模块 === '患者问诊消息') updateUnreadBadge(service)
    if (prompt) showPrompt(prompt, extra)
    return { isTold: !!prompt, isUrgent }
  }

  function announce(type: PushKind) {
    const module = markedModules[type]
    // Marked in storage too, because a home page that is still loading misses the event.
    if (module) setMarked(module, true)
    page.send('ajpushMessEvent', { type })
  }

  /** Open prompts by their text, each with its newest push, which "查看" opens. */
  const prompts = new Map<string, { extra: PushMessageExtra; user: string }>()

  async function showPrompt({ text, minuteKey, setsFlag }: PushPrompt, extra: PushMessageExtra) {
    if (minuteKey && !isFirstOfMinute(minuteKey)) return
    if (setsFlag) storage.set(setsFlag, 1)
    const isShown = prompts.has(text)
    prompts.set(text, { extra, user: signedInUser() })
    if (isShown) return
    const answer = await confirm({ title: '提示', text, buttons: ['知道了', '查看'], stays: true })
    const newest = prompts.get(text)!
    prompts.delete(text)
    if (answer === 1 && newest.user === signedInUser()) openPush({ extra: newest.extra, isPrompted: true })
  }

  push.setListener(({ extra }) => arrive(extra))
}

function isFirstOfMinute(key: KeyOf<string>): boolean {
  const minute = dateToStr(new Date(), 'yyyyMMddhhmm')
  if (storage.get(key) === minute) return false
  storage.set(key, minute)
  return true
}
