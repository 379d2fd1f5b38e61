import { showActionSheet } from '@/shell/dialogs'
import { takePicture, type PictureOptions } from '@/shell/media/pictures'
import type { Page } from '@/shell/page'
import { openWindow } from '@/shell/windows'

/** Lets the user choose a picture from the album or take one. Resolves to its local path, '' without one. */
export async function choosePicture(options?: PictureOptions): Promise<string> {
  const source = (['album', 'camera'] as const)[await showActionSheet({ buttons: ['相册', '拍照'] })]
  return source ? takePicture(source, options) : ''
}

/** Like `choosePicture`, then opens a window to crop the picture. Resolves to the uncropped one. */
export async function chooseAndClip(page: Page, isCard = false): Promise<string> {
  const picUrl = await choosePicture({ quality: 50, onChosen: () => page.showProgress({ canGoBack: true }) })
  page.hideProgress()
  const openClipWindow = () =>
    openWindow({ page: 'html/ViewTools/ImageClip', pageParam: { picUrl, isCard }, bgColor: '#000' })
  if (picUrl) void page.untilInFront().then(openClipWindow)
  return picUrl
}
