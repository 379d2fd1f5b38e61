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

export const restart = () => location.reload()

/** A browser page can't put itself away: the app stays as it is. */
export const toBackground = () => {}

export function watchSystem(signal: AbortSignal) {
  addEventListener('online', () => send('online'), { signal })
  addEventListener('offline', () => send('offline'), { signal })
  document.addEventListener('visibilitychange', () => send(document.hidden ? 'pause' : 'resume'), { signal })
}
