import { toast } from '../dialogs'
import { takeTestAnswer } from '../testAnswers'

/** Opens the phone's share sheet; without one the text and address go to the clipboard. */
export async function shareText(content: { text: string; url?: string }): Promise<void> {
  if (takeTestAnswer('share')) return
  if (navigator.share) return navigator.share(content).catch(() => {})
  if (await copyText([content.text, content.url].filter(Boolean).join(' '))) toast('已复制，去粘贴分享吧')
}

/** Puts a text on the clipboard; false when the phone refuses. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyByCommand(text)
  }
}

/**
 * The old way to copy, and the only one without https or in a chat program's own browser on Android. A field in use
 * keeps the focus and the keyboard.
 */
function copyByCommand(text: string): boolean {
  const abortController = new AbortController()
  const setText = (event: ClipboardEvent) => {
    event.preventDefault()
    event.clipboardData?.setData('text/plain', text)
  }
  // Without a selection WebKit copies only if this event has been cancelled first.
  document.addEventListener('beforecopy', event => event.preventDefault(), abortController)
  document.addEventListener('copy', setText, abortController)
  const isCopied = document.execCommand('copy')
  abortController.abort()
  return isCopied
}

/** Calls the first number in a text, without its extension. The phone asks the user first. */
export function callNumber(text: string): void {
  const phoneNumber = text.split(/[/,，、;；转]/).find(part => /\d/.test(part)) ?? ''
  if (!takeTestAnswer('call')) followLink(`tel:${phoneNumber.replace(/[^\d+*#]/g, '')}`)
}

/** Always true outside tests: a browser can't know, and `launchApp` reports an app that is missing. */
export const mayAppBeInstalled = (_iosIdentifier: string, _androidIdentifier: string): boolean =>
  takeTestAnswer<boolean>('installed')?.value ?? true

export const NOT_INSTALLED_TEXT = '未安装该应用'

/** Starts another app by an address of its own scheme; resolves to '' or the reason why it did not start. */
export async function launchApp(address: string): Promise<string> {
  const testAnswer = takeTestAnswer<string>('launch')
  if (testAnswer) return testAnswer.value ?? ''
  if (!/^[a-z][a-z\d+.-]*:/i.test(address) || /^(https?|javascript|data|blob|file|about):/i.test(address))
    return '应用地址有误'
  const launchSuccess = new Promise<string>(resolve =>
    document.addEventListener('visibilitychange', () => resolve(''), { once: true })
  )
  const launchFailure = new Promise<string>(resolve => {
    let remainingTicks = 25
    const timer = setInterval(() => {
      // The phone may first ask the user for permission. The time of that question doesn't count.
      if (!document.hasFocus() || --remainingTicks) return
      clearInterval(timer)
      resolve(NOT_INSTALLED_TEXT)
    }, 100)
  })
  followLink(address)
  return Promise.race([launchSuccess, launchFailure])
}

function followLink(address: string) {
  const link = document.createElement('a')
  link.href = address
  link.click()
}
