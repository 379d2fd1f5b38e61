import { usePage } from '@/shell/page'
import { openWindow } from '@/shell/windows'
import { openClinicSettings, useClinicSettings } from './clinicSettings'

/** What a page does that holds a queue: it answers the `ClinicButtons` and fetches the settings that they show. */
export function useClinicHost() {
  const page = usePage()
  page.on('ydzj_goSheZhi', openClinicSettings)
  page.on('ydzj_goAddJieZhen', () =>
    openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenContainer', swipeBack: false })
  )
  return { loaded: useClinicSettings().load() }
}
