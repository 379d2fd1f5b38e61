import { whenIdle } from '@/shell/whenIdle'
import { usePage } from '@/shell/page'
import { openDatabase, prepareDatabases } from '@/shell/sql'
import { openWindow } from '@/shell/windows'
import { openClinicSettings, useClinicSettings } from './clinicSettings'

/** For a page with a queue: handles taps on the `ClinicButtons` and loads the settings that they show. */
export function useClinicHost() {
  const page = usePage()
  page.on('ydzj_goSheZhi', openClinicSettings)
  page.on('ydzj_goAddJieZhen', () =>
    openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenContainer', swipeBack: false })
  )
  const loaded = useClinicSettings().load()
  // Starts the database while the user reads the queue: the next visit looks for its draft there.
  const start = () => openDatabase('AppDB').catch(() => {})
  loaded.then(prepareDatabases).then(
    () => whenIdle(start, 1000),
    () => {}
  )
  return { loaded }
}
