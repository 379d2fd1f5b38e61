import { storage } from '@/shell/storage'
import { downLoadImg } from '../pictures'

/** Keeps a copy of the user's picture on the phone, for all pages that show it. */
export function fetchUserPicture(onFetched?: (localPath: string) => void): void {
  const address = storage.get('用户头像服务器地址')
  if (!address) return
  downLoadImg(address, localPath => {
    // Somebody else may have signed in meanwhile.
    if (!localPath || storage.get('用户头像服务器地址') !== address) return
    storage.set('YongHuTX', localPath)
    onFetched?.(localPath)
  })
}
