import { watchEffect } from 'vue'
import { updateUnreadBadge } from '@/kit/clinic/unread'
import { useService } from '@/script/api'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { isAppLocked } from '@/script/signInWindows'
import { clearNotices, areNoticesPaused, restoreNotices } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { usePhoneClaim } from './usePhoneClaim'
import { usePushArrivals } from './usePushArrivals'
import { useTappedPushes } from './useTappedPushes'

/** Receives the user's pushes for the whole app. */
export function usePushes() {
  const page = usePage()
  const service = useService()
  const claimPhone = usePhoneClaim()
  usePushArrivals()
  useTappedPushes()

  // Notifications name patients, so they wait while a sign-in or a lock covers the app.
  watchEffect(() => (areNoticesPaused.value = isAppLocked()))

  function registerForPushes() {
    push.setBadge(0)
    updateUnreadBadge(service)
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

const storedText = (key: 'JiGuangKSID' | 'JiGuangYSZH') => storage.get(key) ?? ''
