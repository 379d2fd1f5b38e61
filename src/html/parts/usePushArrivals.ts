import { updateUnreadBadge } from '@/kit/clinic/unread'
import { moduleCodeByPush, markModule } from '@/kit/modules/modules'
import { useService } from '@/script/api'
import { dateToStr } from '@/script/dates'
import type { PushKind } from '@/script/rows/home'
import { signedInUserId } from '@/script/session'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage, type StorageKeyOf } from '@/shell/storage'
import { routeOf, type PushMessageExtra, type PushPrompt } from './pushKinds'
import { openPushWhenSignedIn } from './tappedPushes'

/** Handles arriving pushes: marks their modules as new, sends an event to open pages, and shows prompts. */
export function usePushArrivals() {
  const page = usePage()
  const service = useService()

  function handlePush(pushData: PushMessageExtra) {
    const { isAnnounced, isUrgent, flagKeyToSet, prompt } = routeOf(pushData) ?? {}
    if (flagKeyToSet) storage.set(flagKeyToSet, 1)
    if (isAnnounced) announcePush(pushData.新消息模块!)
    if (pushData.新消息模块 === '患者问诊消息') updateUnreadBadge(service)
    if (prompt) showPrompt(prompt, pushData)
    return { tellsUserItself: !!prompt, isUrgent }
  }

  function announcePush(kind: PushKind) {
    const moduleCode = moduleCodeByPush[kind]
    // Marked in storage too, because a home page that is still loading misses the event.
    if (moduleCode) markModule(moduleCode, true)
    page.send('ajpushMessEvent', { type: kind })
  }

  /** Open prompts by their text, each with its newest push, which "查看" opens. */
  const pushByPromptText = new Map<string, { extra: PushMessageExtra; userId: string }>()

  async function showPrompt(
    { text, lastPromptTimeKey, flagKeyToSet }: PushPrompt,
    pushData: PushMessageExtra
  ) {
    if (lastPromptTimeKey && !storeIfNewMinute(lastPromptTimeKey)) return
    if (flagKeyToSet) storage.set(flagKeyToSet, 1)
    const isPromptOpen = pushByPromptText.has(text)
    pushByPromptText.set(text, { extra: pushData, userId: signedInUserId() })
    if (isPromptOpen) return
    const buttonIndex = await confirm({ title: '提示', text, buttons: ['知道了', '查看'], staysOpen: true })
    const newestPush = pushByPromptText.get(text)!
    pushByPromptText.delete(text)
    if (buttonIndex === 1 && newestPush.userId === signedInUserId())
      openPushWhenSignedIn({ extra: newestPush.extra, isPrompted: true })
  }

  push.setListener(({ extra }) => handlePush(extra))
}

function storeIfNewMinute(key: StorageKeyOf<string>): boolean {
  const minute = dateToStr(new Date(), 'yyyyMMddhhmm')
  if (storage.get(key) === minute) return false
  storage.set(key, minute)
  return true
}
