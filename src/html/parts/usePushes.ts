import { watchEffect } from 'vue'
import { updateUnreadBadge } from '@/kit/clinic/unread'
import { useService } from '@/script/api'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { isAppCovered } from '@/script/signInWindows'
import { clearNotices, areNoticesPaused, restoreUrgentNotices } from '@/shell/notices'
import { usePage } from '@/shell/page'
import { push } from '@/shell/push'
import { storage } from '@/shell/storage'
import { usePushClaim } from './usePushClaim'
import { usePushArrivals } from './usePushArrivals'
import { useTappedPushes } from './useTappedPushes'

/** Receives the user's pushes for the whole app. */
export function usePushes() {
  const page = usePage()
  const service = useService()
  const claimPushes = usePushClaim()
  usePushArrivals()
  useTappedPushes()

  // Notifications name patients, so they wait while a sign-in or a lock covers the app.
  watchEffect(() => (areNoticesPaused.value = isAppCovered()))

  function registerForPushes() {
    push.setBadge(0)
    updateUnreadBadge(service)
    const pushGroups = [
      session('JiGuangYYID'),
      ...readStoredText('JiGuangKSID').split('|'),
      readStoredText('JiGuangYSZH')
    ]
    push.init(settings.socketAddress)
    push.bindAliasAndTags('', pushGroups.filter(Boolean))
    storage.set('JiGuangToken', push.getRegistrationId())
    claimPushes()
  }

  page.on('Relogin', registerForPushes)
  page.on('logout', () => {
    push.bindAliasAndTags('', [])
    clearNotices()
    storage.remove('tappedPushes')
  })
  registerForPushes()
  restoreUrgentNotices()
}

const readStoredText = (key: 'JiGuangKSID' | 'JiGuangYSZH') => storage.get(key) ?? ''
