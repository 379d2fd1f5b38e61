import { ref } from 'vue'
import { sendEvent } from './events'
import { phoneIdFor } from './preferences'

declare const __APP_VERSION__: string

const userAgent = globalThis.navigator?.userAgent ?? ''

const detectPlatform = (): 'ios' | 'android' => (/iPhone|iPad|Macintosh/.test(userAgent) ? 'ios' : 'android')

/** The phone and the app. `platform` can be changed, so that tests can try both kinds. */
export const system = {
  platform: detectPlatform(),
  osVersion: /(?:Android|OS) ([\d._]+)/.exec(userAgent)?.[1]?.replaceAll('_', '.') ?? '',
  appName: '禾苗台',
  appVersion: __APP_VERSION__,
  debug: import.meta.env.DEV,
  get deviceId() {
    return phoneIdFor('deviceId')
  },
  get online() {
    return navigator.onLine
  }
}

/** Logs for developers. Never give it tokens, keys or patient rows. */
export const log = (text: string, ...details: unknown[]) => console.info(`[禾苗台] ${text}`, ...details)

export { reloadApp as restart } from './disk'

/** Whether the server has another version of the app than the running one; false when it can't be reached. */
export async function isAppOutdated(): Promise<boolean> {
  const scriptAddressesOf = (page: Document) =>
    [...page.querySelectorAll('script[type=module][src]')].map(script => script.getAttribute('src'))
  try {
    const answer = await fetch(import.meta.env.BASE_URL, {
      cache: 'no-store',
      signal: AbortSignal.timeout(10_000)
    })
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html')
    // A gateway may answer with a page of its own.
    return (
      answer.ok &&
      page.title === system.appName &&
      `${scriptAddressesOf(page)}` !== `${scriptAddressesOf(document)}`
    )
  } catch {
    return false
  }
}

const currentDayText = () => new Date().toDateString()
/** The current day. It changes at midnight, or when the user returns to the app on another day. */
export const today = ref(currentDayText())

/** Does nothing, because a browser page can't put itself in the background. */
export const moveToBackground = () => {}

export function watchSystem(signal: AbortSignal) {
  addEventListener('online', () => sendEvent('online'), { signal })
  addEventListener('offline', () => sendEvent('offline'), { signal })
  document.addEventListener('visibilitychange', () => sendEvent(document.hidden ? 'pause' : 'resume'), {
    signal
  })
  const updateToday = () => document.hidden || (today.value = currentDayText())
  document.addEventListener('visibilitychange', updateToday, { signal })
  const timer = setInterval(updateToday, 60_000)
  signal.addEventListener('abort', () => clearInterval(timer))
}
