import type { ModuleRecord } from '@/script/rows/home'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { useList } from '../list/useList'
import { modulesByCategory } from './modules'

type Group = ReturnType<typeof modulesByCategory>[number]

/** The modules that the user may use, by category; asked for unless the phone knows them. */
export function useModules(isShown: (group: Group) => unknown) {
  const groupsOf = (modules: ModuleRecord[]) => modulesByCategory(modules).filter(isShown)
  const list = useList(
    'GetMoKuaiQXList',
    () => ({ ZhiWu: session('ZhiWu'), ZhiGongLB: session('ZhiGongLB') }),
    {
      read(modules) {
        storage.set('modulelist', modules)
        return groupsOf(modules)
      }
    }
  )
  const known = storage.get<ModuleRecord[]>('modulelist')
  // Fifty icons would hold up the window that they come in.
  if (known) usePage().afterPaint(() => list.change(() => groupsOf(known)))
  else list.reload()
  return list
}
