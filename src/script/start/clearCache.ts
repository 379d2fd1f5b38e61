import { ref } from 'vue'
import { measureCacheSize, clearCache as clearShellCache } from '@/shell/download'
import { files } from '@/shell/files'
import { usePage, type Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { getEmailCachePath, getInterFaceCachePath } from '../addresses'
import { M_toast } from '../messages'
import { downLoadImgClearCache } from '../pictures'
import { session } from '../session'
import { fetchUserPicture } from './userPicture'

/** Beside the shell's own cache. */
const cacheFolders = [getEmailCachePath(), getInterFaceCachePath()]

/** Removes what can be fetched again; the sign-in stays. False when something could not be removed. */
export async function clearCache(): Promise<boolean> {
  for (const folder of cacheFolders) void files.remove(folder)
  const isCleared = await clearShellCache()
  downLoadImgClearCache()
  storage.set('FirstAddMainGg', 'No')
  // An "http" address works without a copy. After an upload, fetching would bring back the previous picture.
  if (!session('YongHuTX').startsWith('http')) fetchUserPicture()
  return isCleared
}

/** Clears the cache at the user's request: the next start then also fetches departments and directory again. */
async function clearCacheByHand(page: Page): Promise<void> {
  page.showProgress({ title: '正在清理缓存', text: '请耐心等待...' })
  storage.remove('YongHuKSCached')
  storage.set('ContactsCached', '')
  const isCleared = await clearCache()
  page.hideProgress()
  M_toast(isCleared ? '缓存清理成功。' : '缓存清理失败。')
}

/** For a menu entry: the cache's size, such as "12.34M", and the function that clears it. */
export function useCacheClearing() {
  const page = usePage()
  const sizeText = ref('0.00M')
  async function updateSize() {
    const sizes = await Promise.all([measureCacheSize(), ...cacheFolders.map(files.measure)])
    const totalSize = sizes.reduce((sum, size) => sum + size)
    sizeText.value = `${(totalSize / 1048576).toFixed(2)}M`
  }
  updateSize()
  page.onShown(updateSize)
  return { sizeText, clear: () => clearCacheByHand(page).then(updateSize) }
}
