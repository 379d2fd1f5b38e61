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
const noticeQueue = shallowReactive<Notice[]>([])
/** While true, no notification is shown over the app. */
export const areNoticesPaused = ref(false)
/** The notification that lies over the app. */
export const shownNotice = computed(() => (areNoticesPaused.value ? undefined : noticeQueue[0]))
let hideTimer: ReturnType<typeof setTimeout> | undefined
let tapHandler = (_notice: Pick<Notice, 'title' | 'text' | 'extra'>) => {}

/** Urgent notifications that nobody has dealt with outlive a restart of the app. */
const storeUrgentNotices = () =>
  storage.set(
    'urgentNotices',
    noticeQueue.filter(notice => notice.isUrgent)
  )
export function restoreUrgentNotices(): void {
  const otherNotices = noticeQueue.filter(notice => !notice.isUrgent)
  noticeQueue.splice(0, noticeQueue.length, ...(storage.get('urgentNotices') ?? []), ...otherNotices)
}

function removeMatchingNotices(matches: (notice: Notice) => boolean): void {
  noticeQueue.splice(0, noticeQueue.length, ...noticeQueue.filter(notice => !matches(notice)))
  storeUrgentNotices()
}
/** Removes this very notification: another one may have come in front of it since. */
export const removeNotice = (notice: Notice) => removeMatchingNotices(other => other === notice)
/** Hides the shown notification after a time to read it, which begins when the user looks at the app. */
function updateHideTimer() {
  clearTimeout(hideTimer)
  const notice = shownNotice.value
  if (notice && !notice.isUrgent && !document.hidden)
    hideTimer = setTimeout(removeNotice, noticeQueue[1] ? 3000 : 6000, notice)
}
watch(shownNotice, updateHideTimer, { flush: 'sync' })
onEvent('resume', updateHideTimer)
onEvent('pause', updateHideTimer)

async function closeSystemNotifications(matches: (notice: Notice) => boolean) {
  const registration = await navigator.serviceWorker?.getRegistration()
  for (const notification of (await registration?.getNotifications?.()) ?? []) {
    const { title, body: text, data: extra } = notification
    if (matches({ title, text, extra })) notification.close()
  }
}

/** Removes all notifications that nobody has tapped, those of the system too, and the count on the icon. */
export function clearNotices(): void {
  noticeQueue.length = 0
  storeUrgentNotices()
  setAppBadgeCount(0)
  void closeSystemNotifications(() => true)
}

/** Removes notifications equal to an opened one. Texts count too: two critical values may differ only there. */
export function withdrawNotice(openedNotice: Partial<Notice>): void {
  const contentOf = ({ title, text, extra }: Partial<Notice>) => JSON.stringify([title, text, extra])
  const isSameNotice = (notice: Notice) => contentOf(notice) === contentOf(openedNotice)
  removeMatchingNotices(isSameNotice)
  void closeSystemNotifications(isSameNotice)
}

const hasNotificationPermission = () => 'Notification' in globalThis && Notification.permission === 'granted'

/** Lets the system show a notification; false when it can't. */
async function showSystemNotification({ title, text, extra, isUrgent }: Notice): Promise<boolean> {
  try {
    const registration = await navigator.serviceWorker.getRegistration()
    await registration?.showNotification(title, { body: text, data: extra, requireInteraction: isUrgent })
    return !!registration
  } catch {
    return false
  }
}

/**
 * Shows a notification: by the system while nobody looks at the app, otherwise over the open window. An urgent one
 * waits over the window in any case, because the system's may be swept away unread.
 */
export async function notifyUser(notice: Partial<Notice> = {}): Promise<void> {
  const { title = system.appName, text = '您有一条新消息', extra: pushData = {}, isUrgent } = notice
  const systemAttempt =
    document.hidden &&
    hasNotificationPermission() &&
    showSystemNotification({ title, text, extra: pushData, isUrgent })
  if (!isUrgent && (await systemAttempt)) return
  const position = isUrgent ? noticeQueue.findLastIndex(other => other.isUrgent) + 1 : noticeQueue.length
  noticeQueue.splice(position, 0, { title, text, extra: pushData, isUrgent })
  if (isUrgent) storeUrgentNotices()
}

/** The first tapped notification also asks the user whether the system may show the next ones. */
export function openNotice(notice: Notice): void {
  const { title, text, extra } = notice
  removeNotice(notice)
  if ('Notification' in globalThis && Notification.permission === 'default') Notification.requestPermission()
  tapHandler({ title, text, extra })
}

/** Sets the handler of tapped notifications, also of the one that has started the app. */
export function onNoticeTapped(listener: typeof tapHandler): void {
  tapHandler = listener
  const serviceWorker = navigator.serviceWorker
  if (!serviceWorker) return
  const requestTappedNotices = () => serviceWorker.ready.then(({ active }) => active?.postMessage('tapped'))
  serviceWorker.onmessage = ({ data }) => {
    if (data?.tapped) tapHandler({ title: data.title, text: data.text, extra: data.tapped })
    else requestTappedNotices()
  }
  requestTappedNotices()
}

const badgeCounts = { app: 0, push: 0 }

/** The app's icon shows the app's own count plus the unseen pushes; a browser tab shows it before the title. */
export function setBadgeCount(source: keyof typeof badgeCounts, count: number): void {
  badgeCounts[source] = Math.max(count, 0)
  const totalCount = badgeCounts.app + badgeCounts.push
  document.title = totalCount ? `(${totalCount}) ${system.appName}` : system.appName
  navigator.setAppBadge?.(totalCount).catch(() => {})
}

export const setAppBadgeCount = (count: number) => setBadgeCount('app', count)
