import { atRest } from '@/shell/atRest'
import { usePage } from '@/shell/page'
import { openDatabase, prepareDatabases } from '@/shell/sql'
import { openWindow } from '@/shell/windows'
import { openClinicSettings, useClinicSettings } from './clinicSettings'

/** What a page does that holds a queue: it answers the `ClinicButtons` and fetches the settings that they show. */
export function useClinicHost() {
  const page = usePage()
  page.on('ydzj_goSheZhi', openClinicSettings)
  page.on('ydzj_goAddJieZhen', () =>
    openWindow({ page: 'html/YiDongZj/ydzj_AddBingRenContainer', swipeBack: false })
  )
  const loaded = useClinicSettings().load()
  // The visit that follows looks for its draft: the engine comes now, and starts while the user reads.
  const start = () => openDatabase('AppDB').catch(() => {})
  loaded.then(prepareDatabases).then(
    () => atRest(start, 1000),
    () => {}
  )
  return { loaded }
}
