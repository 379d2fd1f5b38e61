import { whenIdle } from '@/shell/whenIdle'
import { usePage } from '@/shell/page'
import { openDatabase, prefetchSqlEngine } from '@/shell/sql'
import { openWindow } from '@/shell/windows'
import { openClinicSettings, useClinicSettings } from './clinicSettings'

/** For a page with a queue: handles taps on the `ClinicButtons` and loads the settings that they show. */
export function useClinicButtons() {
  const page = usePage()
  page.on('ydzj_goSheZhi', openClinicSettings)
  page.on('ydzj_goAddJieZhen', () =>
    openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenContainer', swipeBack: false })
  )
  const settingsPromise = useClinicSettings().load()
  // Starts the database while the user reads the queue: the next visit looks for its draft there.
  const startDatabase = () => openDatabase('AppDB').catch(() => {})
  settingsPromise.then(prefetchSqlEngine).then(
    () => whenIdle(startDatabase, 1000),
    () => {}
  )
  return { settingsPromise }
}
