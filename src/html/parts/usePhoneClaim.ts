import { getActionUrl } from '@/script/actions'
import { M_alert } from '@/script/messages'
import { sendRequest } from '@/script/request'
import { isSignedIn } from '@/script/session'
import { isAsking } from '@/script/signInWindows'
import { dialogs } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { isOpen } from '@/shell/windows'

const deafText = '本机现在收不到推送消息，包括危急值。请检查网络，如仍收不到，请联系信息科。'

/**
 * Ties the phone to its user. Pushes end with the sign-in, and a phone that only waits for them learns of it by
 * nothing else: the claim is made again whenever the phone or the line is back, and while the phone stays in hand.
 */
export function usePhoneClaim() {
  const page = usePage()
  /** Minutes for which a claim that was accepted need not be made again. */
  let rest = 0
  /** Minutes in hand in which no push could come: no claim was accepted, or the line was broken. */
  let deaf = 0

  function claimPhone(isRepeated = false) {
    if (!isSignedIn()) return
    rest = 0
    if (!isRepeated) deaf = 0
    const params = { JiGuangToken: push.getRegistrationId() }
    sendRequest(page, getActionUrl().SaveJiGuangToken, params, {
      success: accepted,
      progress: 'none',
      byItself: isRepeated
    })
  }
  function accepted() {
    rest = 10
    if (push.isBroken()) return
    deaf = 0
    dialogs.find(({ text }) => text === deafText)?.answer(-1, '')
  }
  const claimAgain = () => void (isOpen('Login_win') || claimPhone(true))
  for (const event of ['resume', 'online', 'pushRestored']) page.on(event, claimAgain)

  page.every(60_000, () => {
    const isDeaf = --rest < 0 || push.isBroken()
    if (isDeaf && !document.hidden && !isAsking() && ++deaf === 5) M_alert(deafText)
    if (rest <= 0) claimAgain()
  })
  // One that has only slept gets a minute to be back.
  page.on('resume', () => deaf === 4 && deaf--)

  return () => claimPhone()
}
