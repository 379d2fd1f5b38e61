import { actionSheet } from '@/shell/dialogs'
import { takePicture, type PictureOptions } from '@/shell/media/pictures'

/** Lets the user choose a picture of the album or take one; its local path, '' for none. */
export async function choosePicture(options?: PictureOptions): Promise<string> {
  const source = (['album', 'camera'] as const)[await actionSheet({ buttons: ['相册', '拍照'] })]
  return source ? takePicture(source, options) : ''
}
