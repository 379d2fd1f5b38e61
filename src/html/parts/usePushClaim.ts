import { getActionUrl } from '@/script/actions'
import { M_alert } from '@/script/messages'
import { sendRequest } from '@/script/request'
import { isSignedIn } from '@/script/session'
import { isAppCovered } from '@/script/signInWindows'
import { dialogs } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { getUnusedMinutes } from '@/shell/whenIdle'
import { isWindowOpen } from '@/shell/windows'

/** Minutes for which an accepted claim counts. It is repeated at least this often. */
const MAX_CLAIM_AGE = 10
/** Minutes of use without pushes after which the user is told. */
const MINUTES_BEFORE_ALERT = 5
/** Minutes between two claims: one on a phone in use, more the longer it lies unused. */
const claimIntervalAfter = (unusedMinutes: number) =>
  Math.min(MAX_CLAIM_AGE, 1 + Math.floor(unusedMinutes / 5))

const unreachableText = '本机现在收不到推送消息，包括危急值。请检查网络，如仍收不到，请联系信息科。'

/**
 * Claims the user's pushes for this phone. Pushes end when the sign-in expires, which a phone without other requests
 * would not notice. So the claim is repeated when the app or the connection is back, and at least every ten minutes.
 *
 * Some hospitals send a user's pushes only to the device that claimed last. So a device that is in use claims more
 * often than the user's others. These don't stop, because they can't know whether any other device is still there.
 */
export function usePushClaim() {
  const page = usePage()
  let isClaimAccepted = false
  /** Minutes since this sign-in's last accepted claim, which holds even if a later one is refused. */
  let claimAge = Infinity
  /** Minutes of use in which no push could arrive: no claim had been accepted, or the push connection was broken. */
  let unreachableMinutes = 0

  function claimPushes(isRepeated = false) {
    if (!isSignedIn()) return
    isClaimAccepted = false
    if (!isRepeated) [claimAge, unreachableMinutes] = [Infinity, 0]
    const params = { JiGuangToken: push.getRegistrationId() }
    sendRequest(page, getActionUrl().SaveJiGuangToken, params, {
      success: onClaimAccepted,
      progress: 'none',
      hidesErrors: isRepeated
    })
  }
  function onClaimAccepted() {
    isClaimAccepted = true
    claimAge = 0
    if (push.isConnectionBroken()) return
    unreachableMinutes = 0
    dialogs.find(({ text }) => text === unreachableText)?.answer(-1, '')
  }
  const repeatClaim = () => void (isWindowOpen('Login_win') || claimPushes(true))
  for (const eventName of ['resume', 'online', 'pushRestored'] as const) page.on(eventName, repeatClaim)

  page.setInterval(60_000, () => {
    claimAge++
    const isUnreachable = claimAge > MAX_CLAIM_AGE || push.isConnectionBroken()
    if (isUnreachable && !document.hidden && !isAppCovered()) {
      unreachableMinutes++
      if (unreachableMinutes === MINUTES_BEFORE_ALERT) M_alert(unreachableText)
    }
    if (!isClaimAccepted || claimAge >= claimIntervalAfter(getUnusedMinutes())) repeatClaim()
  })
  page.on('resume', () => {
    // A phone that was only asleep gets one more minute to reconnect.
    if (unreachableMinutes === MINUTES_BEFORE_ALERT - 1) unreachableMinutes--
  })

  return () => claimPushes()
}
