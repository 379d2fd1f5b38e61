import { computed, ref, shallowReactive, watch } from 'vue'
import { onEvent } from './events'
import { storage } from './storage'
import { system } from './system'

export interface Notice {
  title: string
  text: string
  /** What the notification is about. */
  extra: Record<string, any>
  /** Stays until it is tapped or swiped away. */
  isUrgent?: boolean
}

/** Notifications to show one after another, the urgent ones first. */
const waiting = shallowReactive<Notice[]>([])
/** While true, no notification is shown over the app. */
export const areNoticesPaused = ref(false)
/** The notification that lies over the app. */
export const shownNotice = computed(() => (areNoticesPaused.value ? undefined : waiting[0]))
let timer: ReturnType<typeof setTimeout> | undefined
let onTapped = (_notice: Pick<Notice, 'title' | 'text' | 'extra'>) => {}

/** Urgent notifications that nobody has dealt with outlive a restart of the app. */
const keepUrgent = () =>
  storage.set(
    'urgentNotices',
    waiting.filter(notice => notice.isUrgent)
  )
export function restoreNotices(): void {
  const others = waiting.filter(notice => !notice.isUrgent)
  waiting.splice(0, waiting.length, ...(storage.get('urgentNotices') ?? []), ...others)
}

function hideAll(matches: (notice: Notice) => boolean): void {
  waiting.splice(0, waiting.length, ...waiting.filter(notice => !matches(notice)))
  keepUrgent()
}
/** Hides this very notification: another one may have come in front of it since. */
export const hideNotice = (notice: Notice) => hideAll(other => other === notice)
/** Hides the shown notification after a time to read it, which begins when the user looks at the app. */
function hideSoon() {
  clearTimeout(timer)
  const notice = shownNotice.value
  if (notice && !notice.isUrgent && !document.hidden)
    timer = setTimeout(hideNotice, waiting[1] ? 3000 : 6000, notice)
}
watch(shownNotice, hideSoon, { flush: 'sync' })
onEvent('resume', hideSoon)
onEvent('pause', hideSoon)

async function closeInSystem(matches: (notice: Notice) => boolean) {
  const worker = await navigator.serviceWorker?.getRegistration()
  for (const notification of (await worker?.getNotifications?.()) ?? []) {
    const { title, body: text, data: extra } = notification
    if (matches({ title, text, extra })) notification.close()
  }
}

/** Removes all notifications that nobody has tapped, those of the system too, and the count on the icon. */
export function clearNotices(): void {
  waiting.length = 0
  keepUrgent()
  setAppIconBadge(0)
  void closeInSystem(() => true)
}

/** Removes notifications equal to an opened one. Texts count too: two critical values may differ only there. */
export function withdrawNotice(opened: Partial<Notice>): void {
  const contentOf = ({ title, text, extra }: Partial<Notice>) => JSON.stringify([title, text, extra])
  const isSame = (notice: Notice) => contentOf(notice) === contentOf(opened)
  hideAll(isSame)
  void closeInSystem(isSame)
}

const mayUseSystem = () => 'Notification' in globalThis && Notification.permission === 'granted'

/** Lets the system show a notification; false when it can't. */
async function showInSystem({ title, text, extra, isUrgent }: Notice): Promise<boolean> {
  try {
    const worker = await navigator.serviceWorker.getRegistration()
    await worker?.showNotification(title, { body: text, data: extra, requireInteraction: isUrgent })
    return !!worker
  } catch {
    return false
  }
}

/**
 * Shows a notification: by the system while nobody looks at the app, otherwise over the open window. An urgent one
 * waits over the window in any case, because the system's may be swept away unread.
 */
export async function notify(notice: Partial<Notice> = {}): Promise<void> {
  const { title = system.appName, text = '您有一条新消息', extra = {}, isUrgent } = notice
  const isInSystem = document.hidden && mayUseSystem() && showInSystem({ title, text, extra, isUrgent })
  if (!isUrgent && (await isInSystem)) return
  const position = isUrgent ? waiting.findLastIndex(other => other.isUrgent) + 1 : waiting.length
  waiting.splice(position, 0, { title, text, extra, isUrgent })
  if (isUrgent) keepUrgent()
}

/** The first tapped notification also asks the user whether the system may show the next ones. */
export function tapNotice(notice: Notice): void {
  const { title, text, extra } = notice
  hideNotice(notice)
  if ('Notification' in globalThis && Notification.permission === 'default') Notification.requestPermission()
  onTapped({ title, text, extra })
}

/** Sets the handler of tapped notifications, also of the one that has started the app. */
export function onNoticeTapped(listener: typeof onTapped): void {
  onTapped = listener
  const worker = navigator.serviceWorker
  if (!worker) return
  const ask = () => worker.ready.then(({ active }) => active?.postMessage('tapped'))
  worker.onmessage = ({ data }) => {
    if (data?.tapped) onTapped({ title: data.title, text: data.text, extra: data.tapped })
    else ask()
  }
  ask()
}

const counts = { app: 0, push: 0 }

/** The app's icon shows the app's own count plus the unseen pushes; a browser tab shows it before the title. */
export function setIconBadge(part: keyof typeof counts, count: number): void {
  counts[part] = Math.max(count, 0)
  const all = counts.app + counts.push
  document.title = all ? `(${all}) ${system.appName}` : system.appName
  navigator.setAppBadge?.(all).catch(() => {})
}

export const setAppIconBadge = (count: number) => setIconBadge('app', count)
