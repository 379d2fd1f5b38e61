import type { Service } from '@/script/api'
import { session } from '@/script/session'
import { setAppBadgeCount } from '@/shell/notices'

/** Shows on the app's icon how many messages of the online clinic the user has not read. */
export async function updateUnreadBadge({ post }: Pick<Service, 'post'>): Promise<void> {
  const answer = await post('GetWenZhenXXWDS', session('ZhiGongID'), { progress: 'none' })
  if (answer) setAppBadgeCount(parseInt(answer.ID) || 0)
}
