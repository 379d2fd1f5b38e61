import { watchEffect } from 'vue'
import { countUnread } from '@/kit/clinic/unread'
import { useService } from '@/script/api'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { isAsking } from '@/script/signInWindows'
import { clearNotices, holdsNotices, restoreNotices } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { usePhoneClaim } from './usePhoneClaim'
import { usePushArrivals } from './usePushArrivals'
import { useTappedPushes } from './useTappedPushes'

/** The app's one receiver of pushes. */
export function usePushes() {
  const page = usePage()
  const service = useService()
  const claimPhone = usePhoneClaim()
  usePushArrivals()
  useTappedPushes()

  // Notifications name patients: they wait until it is known who looks.
  watchEffect(() => (holdsNotices.value = isAsking()))

  function registerForPushes() {
    push.setBadge(0)
    countUnread(service)
    const groups = [
      session('JiGuangYYID'),
      ...storedText('JiGuangKSID').split('|'),
      storedText('JiGuangYSZH')
    ]
    push.init(settings.live)
    push.bindAliasAndTags('', groups.filter(Boolean))
    storage.set('JiGuangToken', push.getRegistrationId())
    claimPhone()
  }

  page.on('Relogin', registerForPushes)
  page.on('logout', () => {
    push.bindAliasAndTags('', [])
    clearNotices()
    storage.remove('tappedPushes')
  })
  registerForPushes()
  restoreNotices()
}

const storedText = (key: string): string => storage.get(key) ?? ''
