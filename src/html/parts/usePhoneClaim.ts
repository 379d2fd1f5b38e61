import { getActionUrl } from '@/script/actions'
import { M_alert } from '@/script/messages'
import { sendRequest } from '@/script/request'
import { isSignedIn } from '@/script/session'
import { isAppLocked } from '@/script/signInWindows'
import { dialogs } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { isOpen } from '@/shell/windows'

const unreachableText = '本机现在收不到推送消息，包括危急值。请检查网络，如仍收不到，请联系信息科。'

/**
 * Claims the user's pushes for this phone. Pushes end when the sign-in expires, which a phone without other requests
 * would not notice. So the claim is repeated when the app or the connection is back, and at least every ten minutes.
 */
export function usePhoneClaim() {
  const page = usePage()
  /** Minutes until an accepted claim is repeated. */
  let minutesToClaim = 0
  /** Minutes of use in which no push could arrive: no claim was accepted, or the push connection was broken. */
  let unreachableMinutes = 0

  function claimPhone(isRepeated = false) {
    if (!isSignedIn()) return
    minutesToClaim = 0
    if (!isRepeated) unreachableMinutes = 0
    const params = { JiGuangToken: push.getRegistrationId() }
    sendRequest(page, getActionUrl().SaveJiGuangToken, params, {
      success: accepted,
      progress: 'none',
      isSilent: isRepeated
    })
  }
  function accepted() {
    minutesToClaim = 10
    if (push.isBroken()) return
    unreachableMinutes = 0
    dialogs.find(({ text }) => text === unreachableText)?.answer(-1, '')
  }
  const claimAgain = () => void (isOpen('Login_win') || claimPhone(true))
  for (const event of ['resume', 'online', 'pushRestored'] as const) page.on(event, claimAgain)

  page.every(60_000, () => {
    const isUnreachable = --minutesToClaim < 0 || push.isBroken()
    if (isUnreachable && !document.hidden && !isAppLocked() && ++unreachableMinutes === 5)
      M_alert(unreachableText)
    if (minutesToClaim <= 0) claimAgain()
  })
  // A phone that was only asleep gets one more minute to reconnect.
  page.on('resume', () => unreachableMinutes === 4 && unreachableMinutes--)

  return () => claimPhone()
}
