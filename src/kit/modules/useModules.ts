import type { ModuleRecord } from '@/script/rows/home'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { useList } from '../list/useList'
import { modulesByCategory } from './modules'

type CategoryModules = ReturnType<typeof modulesByCategory>[number]

/** The modules that the user may open, by category; requested only if they aren't stored. */
export function useModules(isShown: (group: CategoryModules) => unknown) {
  const visibleGroupsOf = (modules: ModuleRecord[]) => modulesByCategory(modules).filter(isShown)
  const list = useList(
    'GetMoKuaiQXList',
    () => ({ ZhiWu: session('ZhiWu'), ZhiGongLB: session('ZhiGongLB') }),
    {
      toRows(modules) {
        storage.set('modulelist', modules)
        return visibleGroupsOf(modules)
      }
    }
  )
  const storedModules = storage.get('modulelist')
  // Fifty icons would delay the window, so they are drawn after it.
  if (storedModules) usePage().afterPaint(() => list.changeRows(() => visibleGroupsOf(storedModules)))
  else list.reload()
  return list
}
