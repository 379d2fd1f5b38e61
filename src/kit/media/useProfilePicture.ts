import { useService } from '@/script/api'
import { readJson } from '@/script/json'
import { showOutcomeUnknown } from '@/script/outcome'
import { showUploadedPicture } from '@/script/pictures'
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
    const answer = await upload<{ TouXiangURL: string } | null>('UploadYongHuTX', { TouXiangURL: picurl })
    if (answer === undefined) return
    const { TouXiangURL } = readJson<{ TouXiangURL?: string }>(answer?.TouXiangURL) ?? {}
    if (!TouXiangURL) return showOutcomeUnknown()
    // The new picture may have the address of the former one.
    await showUploadedPicture(TouXiangURL, picurl)
    storage.set('YongHuTX', TouXiangURL)
    onChange(TouXiangURL)
  })

  return () => chooseAndClip(page)
}
