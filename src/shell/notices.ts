import { computed, ref, shallowReactive, watch } from 'vue'
import { onEvent } from './events'
import { storage } from './storage'
import { system } from './system'

export interface Notice {
  title: string
  text: string
  /** What it is about. */
  extra: Record<string, any>
  /** Stays until it is tapped or pushed away. */
  isUrgent?: boolean
}

/** Notifications wait for their turn, the urgent ones first. */
const waiting = shallowReactive<Notice[]>([])
/** While it is on, none is shown. */
export const holdsNotices = ref(false)
/** The notification that lies over the app. */
export const shownNotice = computed(() => (holdsNotices.value ? undefined : waiting[0]))
let timer: ReturnType<typeof setTimeout> | undefined
let tapped = (_notice: Pick<Notice, 'title' | 'text' | 'extra'>) => {}

/** What nobody has dealt with yet outlives a restart of the app. */
const keepUrgent = () =>
  storage.set(
    'urgentNotices',
    waiting.filter(notice => notice.isUrgent)
  )
export function restoreNotices(): void {
  const others = waiting.filter(notice => !notice.isUrgent)
  waiting.splice(0, waiting.length, ...(storage.get('urgentNotices') ?? []), ...others)
}

function hideAll(isMeant: (notice: Notice) => boolean): void {
  waiting.splice(0, waiting.length, ...waiting.filter(notice => !isMeant(notice)))
  keepUrgent()
}
/** Another one may have come in front of it since. */
export const hideNotice = (notice: Notice) => hideAll(other => other === notice)
/** The time to read it begins when the user looks at the app. */
function hideSoon() {
  clearTimeout(timer)
  const notice = shownNotice.value
  if (notice && !notice.isUrgent && !document.hidden)
    timer = setTimeout(hideNotice, waiting[1] ? 3000 : 6000, notice)
}
watch(shownNotice, hideSoon, { flush: 'sync' })
onEvent('resume', hideSoon)
onEvent('pause', hideSoon)

async function closeOutside(isMeant: (notice: Notice) => boolean) {
  const worker = await navigator.serviceWorker?.getRegistration()
  for (const notification of (await worker?.getNotifications?.()) ?? []) {
    const { title, body: text, data: extra } = notification
    if (isMeant({ title, text, extra })) notification.close()
  }
}

/** Takes back all that nobody has tapped yet, those of the system and the count on the icon too. */
export function clearNotices(): void {
  waiting.length = 0
  keepUrgent()
  setAppIconBadge(0)
  void closeOutside(() => true)
}

/** Takes back what says the same of the same: the user is on the way there. Its words may be all that tells two values apart. */
export function takeBack(told: Partial<Notice>): void {
  const wordsOf = ({ title, text, extra }: Partial<Notice>) => JSON.stringify([title, text, extra])
  const isSame = (notice: Notice) => wordsOf(notice) === wordsOf(told)
  hideAll(isSame)
  void closeOutside(isSame)
}

const mayUseSystem = () => 'Notification' in globalThis && Notification.permission === 'granted'

/** False when the system does not take it. */
async function showOutside({ title, text, extra, isUrgent }: Notice): Promise<boolean> {
  try {
    const worker = await navigator.serviceWorker.getRegistration()
    await worker?.showNotification(title, { body: text, data: extra, requireInteraction: isUrgent })
    return !!worker
  } catch {
    return false
  }
}

/**
 * Shows a notification: the system's own while nobody looks at the app, else one over the open window. An urgent one
 * waits there in any case, for the system's may be swept away unread.
 */
export async function notify(notice: Partial<Notice> = {}): Promise<void> {
  const { title = system.appName, text = '您有一条新消息', extra = {}, isUrgent } = notice
  const isOutside = document.hidden && mayUseSystem() && showOutside({ title, text, extra, isUrgent })
  if (!isUrgent && (await isOutside)) return
  const place = isUrgent ? waiting.findLastIndex(other => other.isUrgent) + 1 : waiting.length
  waiting.splice(place, 0, { title, text, extra, isUrgent })
  if (isUrgent) keepUrgent()
}

/** Who takes a first notification is asked whether the system may show the next ones. */
export function tapNotice(notice: Notice): void {
  const { title, text, extra } = notice
  hideNotice(notice)
  if ('Notification' in globalThis && Notification.permission === 'default') Notification.requestPermission()
  tapped({ title, text, extra })
}

/** Hears every tapped notification, also the one that has started the app. */
export function onNoticeTapped(listener: typeof tapped): void {
  tapped = listener
  const worker = navigator.serviceWorker
  if (!worker) return
  const ask = () => worker.ready.then(({ active }) => active?.postMessage('tapped'))
  worker.onmessage = ({ data }) => {
    if (data?.tapped) tapped({ title: data.title, text: data.text, extra: data.tapped })
    else ask()
  }
  ask()
}

const counts = { app: 0, push: 0 }

/** The icon shows what the app counts and the pushes that nobody has seen; a tab shows it before the title. */
export function setIconBadge(part: keyof typeof counts, count: number): void {
  counts[part] = Math.max(count, 0)
  const all = counts.app + counts.push
  document.title = all ? `(${all}) ${system.appName}` : system.appName
  navigator.setAppBadge?.(all).catch(() => {})
}

export const setAppIconBadge = (count: number) => setIconBadge('app', count)
