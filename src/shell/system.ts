import { ref } from 'vue'
import { send } from './events'
import { ownId } from './preferences'

declare const __APP_VERSION__: string

const userAgent = globalThis.navigator?.userAgent ?? ''

const kindOfDevice = (): 'ios' | 'android' => (/iPhone|iPad|Macintosh/.test(userAgent) ? 'ios' : 'android')

/** The phone and the app; `kind` is a switch, so that both ways can be tried anywhere. */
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

/** For developers; never given tokens, keys or patient rows. */
export const log = (text: string, ...details: unknown[]) => console.info(`[禾苗台] ${text}`, ...details)

export { reload as restart } from './disk'

/** Whether the server has another version of the app than the one that runs. Out of reach it has none. */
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
/** The day that the user sees: it turns when a phone that was put away is taken up, or before their eyes. */
export const today = ref(dayNow())

/** A browser page can't put itself away: the app stays as it is. */
export const toBackground = () => {}

export function watchSystem(signal: AbortSignal) {
  addEventListener('online', () => send('online'), { signal })
  addEventListener('offline', () => send('offline'), { signal })
  document.addEventListener('visibilitychange', () => send(document.hidden ? 'pause' : 'resume'), { signal })
  const look = () => document.hidden || (today.value = dayNow())
  document.addEventListener('visibilitychange', look, { signal })
  const looking = setInterval(look, 60_000)
  signal.addEventListener('abort', () => clearInterval(looking))
}
