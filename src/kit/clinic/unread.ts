import type { Service } from '@/script/api'
import { session } from '@/script/session'
import { setAppIconBadge } from '@/shell/notices'

/** Shows on the app's icon how many consultation messages the user has not read. */
export async function updateUnreadBadge({ post }: Pick<Service, 'post'>): Promise<void> {
  const answer = await post('GetWenZhenXXWDS', session('ZhiGongID'), { progress: 'none' })
  if (answer) setAppIconBadge(parseInt(answer.ID) || 0)
}
