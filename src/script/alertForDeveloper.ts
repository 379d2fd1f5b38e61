import { alert } from '@/shell/dialogs'
import { isDevelopMode } from './actions'
import { session } from './session'

const secretKeyPattern = /token|mima|mm$|yanzhengma|密码|验证码/i
export const MASK = '***'

/** JSON with tokens, passwords and codes masked, also inside texts that hold JSON themselves. */
export function maskSecrets(json: string): string {
  try {
    const maskValue = (key: string, value: unknown): unknown => {
      if (secretKeyPattern.test(key) && value) return MASK
      return typeof value === 'string' && /^\s*[[{]/.test(value) ? maskSecrets(value) : value
    }
    return JSON.stringify(JSON.parse(json, maskValue))
  } catch {
    return json
  }
}

/** In developer mode, shows what the chosen requests send and receive. */
export function alertForDeveloper(url: string, getText: () => string): void {
  if (isDevelopMode() && url.includes(session('CS_ServicerTestURL_NAME'))) alert(getText())
}
