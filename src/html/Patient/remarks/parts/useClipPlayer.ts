import { shallowRef } from 'vue'
import type { RemarkAttachment } from '@/script/rows/notes'
import { alert } from '@/shell/dialogs'
import { cachePathOf, download } from '@/shell/download'
import { usePlayer } from '@/shell/media/voice'
import { usePage } from '@/shell/page'

/** Plays one voice clip at a time from its local file, downloading it if it is missing. */
export function useClipPlayer() {
  const page = usePage()
  const player = usePlayer()
  const playingClip = shallowRef<RemarkAttachment>()
  let newestRequestId = 0

  function stopClip() {
    newestRequestId++
    player.stop()
    playingClip.value = undefined
  }

  async function downloadClip(url: string) {
    page.showProgress({ text: '语音下载中', canGoBack: true })
    const { state } = await download({ url, resume: true })
    page.hideProgress()
    return state === 1
  }

  /** While a clip plays, a tap on any clip only stops it. */
  async function toggleClip(clip: RemarkAttachment, path = cachePathOf(clip.WenJianLJ)) {
    if (playingClip.value) return stopClip()
    const requestId = ++newestRequestId
    const isWanted = () => requestId === newestRequestId && !page.closed
    playingClip.value = clip
    let result = await player.play(path)
    if (result === 'failed' && isWanted() && (await downloadClip(clip.WenJianLJ)) && isWanted())
      result = await player.play(cachePathOf(clip.WenJianLJ))
    if (!isWanted()) return
    stopClip()
    if (result === 'failed') alert({ title: '系统提示', text: '语音下载失败' })
  }
  return { playingClip, toggleClip, stopClip }
}
