import { shallowRef } from 'vue'
import type { RemarkAttachment } from '@/script/rows/notes'
import { alert } from '@/shell/dialogs'
import { cachePath, download } from '@/shell/download'
import { usePlayer } from '@/shell/media/voice'
import { usePage } from '@/shell/page'

/** Plays one voice clip at a time from its local file, downloading it if it is missing. */
export function useClips() {
  const page = usePage()
  const player = usePlayer()
  const playing = shallowRef<RemarkAttachment>()
  let newest = 0

  function stop() {
    newest++
    player.stop()
    playing.value = undefined
  }

  async function fetchClip(url: string) {
    page.showProgress({ text: '语音下载中', mayLeave: true })
    const { state } = await download({ url, resume: true })
    page.hideProgress()
    return state === 1
  }

  /** While a clip plays, a tap on any clip only stops it. */
  async function toggle(clip: RemarkAttachment, path = cachePath(clip.WenJianLJ)) {
    if (playing.value) return stop()
    const request = ++newest
    const isWanted = () => request === newest && !page.closed
    playing.value = clip
    let result = await player.play(path)
    if (result === 'failed' && isWanted() && (await fetchClip(clip.WenJianLJ)) && isWanted())
      result = await player.play(cachePath(clip.WenJianLJ))
    if (!isWanted()) return
    stop()
    if (result === 'failed') alert({ title: '系统提示', text: '语音下载失败' })
  }
  return { playing, toggle, stop }
}
