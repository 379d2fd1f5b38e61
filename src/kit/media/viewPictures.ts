import { openWindow } from '@/shell/windows'

/**
 * Shows pictures, by address or local path, from the given position on. With `album` they fill a black screen that
 * a tap closes, and a long press offers to save one.
 */
export function viewPictures(pictures: string[], startIndex = 0, { album = false } = {}): void {
  if (album)
    openWindow({
      page: 'html/ViewTools/PicShow',
      pageParam: { 图片: pictures, 当前页: startIndex, album },
      bgColor: '#000',
      animation: 'none',
      swipeBack: false
    })
  else
    openWindow({
      page: 'html/ViewTools/PictureShowContainer',
      pageParam: { 图片URL: pictures, 当前图片下标: startIndex },
      swipeBack: false
    })
}
