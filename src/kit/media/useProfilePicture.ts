import { useService } from '@/script/api'
import { dropReplacedPicture } from '@/script/pictures'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { chooseAndClip } from './choosePicture'

/** Returns a function to choose, crop and upload a new profile picture; `onChange` gets its address. */
export function useProfilePicture(onChange: (address: string) => void): () => Promise<unknown> {
  const page = usePage()
  const { upload, moduleClickedLog } = useService()

  page.on('postHead', async ({ picurl }) => {
    if (!picurl) return
    moduleClickedLog('用户信息_修改头像')
    const answer = await upload<{ TouXiangURL: string }>('UploadYongHuTX', { TouXiangURL: picurl })
    if (!answer) return
    const { TouXiangURL } = JSON.parse(answer.TouXiangURL)
    // The new picture may have the address of the former one.
    await dropReplacedPicture(TouXiangURL)
    storage.set('YongHuTX', TouXiangURL)
    onChange(TouXiangURL)
  })

  return () => chooseAndClip(page)
}
