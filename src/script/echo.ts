import { alert } from '@/shell/dialogs'
import { isDevelopMode } from './actions'
import { session } from './session'

const secret = /token|mima|mm$|yanzhengma|密码|验证码/i
export const MASK = '***'

/** JSON with tokens, passwords and codes masked, also inside texts that hold JSON themselves. */
export function masked(json: string): string {
  try {
    const maskSecret = (key: string, value: unknown): unknown => {
      if (secret.test(key) && value) return MASK
      return typeof value === 'string' && /^\s*[[{]/.test(value) ? masked(value) : value
    }
    return JSON.stringify(JSON.parse(json, maskSecret))
  } catch {
    return json
  }
}

/** In developer mode, shows what the chosen requests send and receive. */
export function echo(url: string, text: () => string): void {
  if (isDevelopMode() && url.includes(session('CS_ServicerTestURL_NAME'))) alert(text())
}
