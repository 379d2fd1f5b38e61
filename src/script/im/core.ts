import { chat } from '@/shell/chat'
import { dispatch, newMessage, resend } from '@/shell/chatOutbox'
import type { ChatMessage, MessageContent, Target } from '@/shell/chatTypes'
import { download } from '@/shell/download'
import { files } from '@/shell/files'
import { pickPictures, takePicture, type Picked } from '@/shell/media/pictures'
import { usePlayer, useRecorder } from '@/shell/media/voice'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { M_alert, M_toast } from '../messages'
import { oneAtATime } from '../oneAtATime'
import { session } from '../session'
import { isAppLocked } from '../signInWindows'
import { caseCard, chatId } from './extra'

/** The message that the event `sendMessage` carries. */
export type MessageInput =
  | { type: 'text'; content: string }
  | { type: 'pic'; sourceType: 'camera'; imgSrc: string }
  | { type: 'pic'; sourceType: 'album'; imgSrc: Picked[] }
  | { type: 'voi'; voicePath: string; duration: number }

/** Makes and sends the messages of one conversation. `isReadingBack`: the user has scrolled up to older messages. */
export function useChatCore(target: Target, conversationName: () => string, isReadingBack: () => boolean) {
  const page = usePage()
  const recorder = useRecorder()
  const names = () => ({ userName: conversationName(), sendName: session('YongHuXM') })

  const deliver = (message: ChatMessage) =>
    dispatch(message, updated => {
      page.send('addMessage', { message: updated, position: 'Right', isMe: true, sending: 'sending' })
      if (updated.sentStatus !== 'FAILED') return
      // The message's failure mark is out of sight. Unlike a toast, an alert stays while the phone is put away.
      if (page.closed || !page.visible || isReadingBack())
        M_alert(`${isAppLocked() ? '' : `发给${conversationName()}的`}消息发送失败`)
      // Without this alert, the receiver might take the user's next text to be about an earlier picture.
      else if (updated.objectName !== 'RC:TxtMsg') M_alert('图片、语音或病历没有发出，请先重发，再写说明。')
    })
  function send(objectName: string, content: MessageContent) {
    const receiver = conversationName()
    const sender = chatId(session('HospitalID'), session('ZhiGongID'))
    deliver(newMessage({ ...target, receiver }, sender, objectName, content))
  }
  const sendPicture = (imageUrl: string, extra: string) => send('RC:ImgMsg', { imageUrl, extra })

  function emit(input: MessageInput) {
    const payload = { ...input, targetId: target.targetId, extra: JSON.stringify(names()) }
    // A page that was closed while the camera was open doesn't receive the event.
    if (page.closed) carryOut(payload)
    else page.send('sendMessage', payload)
  }
  function carryOut(input: MessageInput & { targetId: string; extra: string }) {
    const { targetId, extra } = input
    if (targetId !== target.targetId) return
    if (input.type === 'text') send('RC:TxtMsg', { text: input.content, extra })
    else if (input.type === 'voi')
      send('RC:VcMsg', { voicePath: input.voicePath, duration: Math.trunc(input.duration), extra })
    else if (input.sourceType === 'camera') sendPicture(input.imgSrc, extra)
    else
      for (const { path, suffix } of input.imgSrc)
        if (['png', 'jpg'].includes(suffix)) sendPicture(path, extra)
  }
  page.onOwn('sendMessage', carryOut)

  return {
    resend: (message: ChatMessage) => resend(message, deliver),
    sendText: (content: string) => emit({ type: 'text', content }),

    async getPicture(sourceType: 'camera' | 'album') {
      if (sourceType === 'album') return emit({ type: 'pic', sourceType, imgSrc: await pickPictures() })
      // In full size a PNG would be tens of megabytes.
      const onChosen = (imgSrc: string) => emit({ type: 'pic', sourceType, imgSrc })
      await takePicture('camera', { type: 'png', quality: 80, width: 1600, toAlbum: true, onChosen })
    },

    isRecording: recorder.isOn,
    prepareRecord: recorder.prepare,
    startRecord: recorder.start,
    cancelRecord: recorder.cancel,
    async stopRecord() {
      const clip = recorder.stop()
      if (!clip) return
      const { path: voicePath, duration } = clip
      if (duration >= 1) return emit({ type: 'voi', voicePath, duration })
      const path = files.fromLocalPath(voicePath)
      await files.read(path)
      await files.remove(path)
    },

    /** Shares the case that the page `IMBingLiYXTS` has stored. */
    sendBingLi() {
      const card = caseCard(storage.get('当前病历病人')!, target.targetId, names())
      send('RC:ImgTextMsg', { ...card, imageUrl: '' })
    }
  }
}

/** Returns `playVoice`: it plays one voice message at a time, and resolves at its end. */
export function useVoices() {
  const page = usePage()
  const player = usePlayer()
  return oneAtATime(async (voicePath: string) => {
    const isLocal = !!files.fromLocalPath(voicePath)
    const path = isLocal ? voicePath : (await download({ url: voicePath, reuse: true })).savePath
    if (!page.closed && (await player.play(path)) === 'failed') M_toast('语音播放失败')
  })
}

export const openVideo = () => M_toast('该功能尚未开通')

/** Leaves a discussion. If that fails, toasts `failure` and the error code. */
export async function outGroup(id: string, failure: string): Promise<boolean> {
  const { code } = await chat.quitDiscussion(id)
  if (code) M_toast(`${failure}${code}`)
  return !code
}
