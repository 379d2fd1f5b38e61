import { ref } from 'vue'
import { send } from './events'
import { ownId } from './preferences'

declare const __APP_VERSION__: string

const userAgent = globalThis.navigator?.userAgent ?? ''

const kindOfDevice = (): 'ios' | 'android' => (/iPhone|iPad|Macintosh/.test(userAgent) ? 'ios' : 'android')

/** The phone and the app. `kind` can be changed, so that tests can try both kinds. */
export const system = {
  kind: kindOfDevice(),
  version: /(?:Android|OS) ([\d._]+)/.exec(userAgent)?.[1]?.replaceAll('_', '.') ?? '',
  appName: '禾苗台',
  appVersion: __APP_VERSION__,
  debug: import.meta.env.DEV,
  get deviceId() {
    return ownId('deviceId')
  },
  get online() {
    return navigator.onLine
  }
}

/** Logs for developers. Never give it tokens, keys or patient rows. */
export const log = (text: string, ...details: unknown[]) => console.info(`[禾苗台] ${text}`, ...details)

export { reload as restart } from './disk'

/** Whether the server has another version of the app than the running one; false when it can't be reached. */
export async function isOutdated(): Promise<boolean> {
  const scriptsOf = (page: Document) =>
    [...page.querySelectorAll('script[type=module][src]')].map(script => script.getAttribute('src'))
  try {
    const answer = await fetch(import.meta.env.BASE_URL, {
      cache: 'no-store',
      signal: AbortSignal.timeout(10_000)
    })
    const page = new DOMParser().parseFromString(await answer.text(), 'text/html')
    // A gateway may answer with a page of its own.
    return answer.ok && page.title === system.appName && `${scriptsOf(page)}` !== `${scriptsOf(document)}`
  } catch {
    return false
  }
}

const dayNow = () => new Date().toDateString()
/** The current day. It changes at midnight, or when the user returns to the app on another day. */
export const today = ref(dayNow())

/** Does nothing, because a browser page can't put itself in the background. */
export const toBackground = () => {}

export function watchSystem(signal: AbortSignal) {
  addEventListener('online', () => send('online'), { signal })
  addEventListener('offline', () => send('offline'), { signal })
  document.addEventListener('visibilitychange', () => send(document.hidden ? 'pause' : 'resume'), { signal })
  const updateToday = () => document.hidden || (today.value = dayNow())
  document.addEventListener('visibilitychange', updateToday, { signal })
  const timer = setInterval(updateToday, 60_000)
  signal.addEventListener('abort', () => clearInterval(timer))
}
