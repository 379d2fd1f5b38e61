import { ref } from 'vue'
import { cacheSize, clearCache as clearShellCache } from '@/shell/download'
import { files } from '@/shell/files'
import { usePage, type Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { getEmailCachePath, getInterFaceCachePath } from '../addresses'
import { M_toast } from '../messages'
import { downLoadImgClearCache } from '../pictures'
import { session } from '../session'
import { fetchOwnPicture } from './ownPicture'

/** Removes what can be fetched again; the sign-in stays. False when something could not be removed. */
export async function clearCache(): Promise<boolean> {
  for (const folder of [getEmailCachePath(), getInterFaceCachePath()]) void files.remove(folder)
  const isCleared = await clearShellCache()
  downLoadImgClearCache()
  storage.set('FirstAddMainGg', 'No')
  // A picture that was uploaded just now has no copy yet; the one known before must not come back.
  if (!session('YongHuTX').startsWith('http')) fetchOwnPicture()
  return isCleared
}

/** The same on the user's wish: departments and directory are fetched again as well, at the next start. */
async function clearCacheByHand(page: Page): Promise<void> {
  page.showProgress({ title: '正在清理缓存', text: '请耐心等待...' })
  storage.remove('YongHuKSCached')
  storage.set('ContactsCached', '')
  const isCleared = await clearCache()
  page.hideProgress()
  M_toast(isCleared ? '缓存清理成功。' : '缓存清理失败。')
}

/** For the entry of a menu: the size of the cache, "12.34M", and what a tap does. */
export function useCache() {
  const page = usePage()
  const size = ref('0.00M')
  const measure = async () => (size.value = `${((await cacheSize()) / 1048576).toFixed(2)}M`)
  measure()
  page.onShown(measure)
  return { size, clear: () => clearCacheByHand(page).then(measure) }
}
