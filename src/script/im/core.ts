import { chat } from '@/shell/chat'
import { queueMessage, createMessage, resend } from '@/shell/chatOutbox'
import type { ChatMessage, MessageContent, ChatTarget } from '@/shell/chatTypes'
import { download } from '@/shell/download'
import { files } from '@/shell/files'
import { pickPictures, takePicture, type PickedPicture } from '@/shell/media/pictures'
import { usePlayer, useRecorder } from '@/shell/media/voice'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { M_alert, M_toast } from '../messages'
import { oneAtATime } from '../oneAtATime'
import { session } from '../session'
import { isAppCovered } from '../signInWindows'
import { toCaseCard, chatIdOf } from './extra'

/** The message that the event `sendMessage` carries. */
export type MessageInput =
  | { type: 'text'; content: string }
  | { type: 'pic'; sourceType: 'camera'; imgSrc: string }
  | { type: 'pic'; sourceType: 'album'; imgSrc: PickedPicture[] }
  | { type: 'voi'; voicePath: string; duration: number }

/** Makes and sends the messages of one conversation. `isScrolledUp`: the user has scrolled up to older messages. */
export function useChatSender(
  conversation: ChatTarget,
  getConversationName: () => string,
  isScrolledUp: () => boolean
) {
  const page = usePage()
  const recorder = useRecorder()
  const createNameFields = () => ({ userName: getConversationName(), sendName: session('YongHuXM') })

  const deliverMessage = (message: ChatMessage) =>
    queueMessage(message, updatedMessage => {
      page.send('addMessage', { message: updatedMessage, position: 'Right', isMe: true, sending: 'sending' })
      if (updatedMessage.sentStatus !== 'FAILED') return
      // The message's failure mark is out of sight. Unlike a toast, an alert stays while the phone is put away.
      if (page.closed || !page.visible || isScrolledUp())
        M_alert(`${isAppCovered() ? '' : `发给${getConversationName()}的`}消息发送失败`)
      // Without this alert, the receiver might take the user's next text to be about an earlier picture.
      else if (updatedMessage.objectName !== 'RC:TxtMsg')
        M_alert('图片、语音或病历没有发出，请先重发，再写说明。')
    })
  function sendMessage(objectName: string, content: MessageContent) {
    const receiver = getConversationName()
    const sender = chatIdOf(session('HospitalID'), session('ZhiGongID'))
    deliverMessage(createMessage({ ...conversation, receiver }, sender, objectName, content))
  }
  const sendPicture = (imageUrl: string, extra: string) => sendMessage('RC:ImgMsg', { imageUrl, extra })

  function emitInput(input: MessageInput) {
    const payload = { ...input, targetId: conversation.targetId, extra: JSON.stringify(createNameFields()) }
    // A page that was closed while the camera was open doesn't receive the event.
    if (page.closed) sendInput(payload)
    else page.send('sendMessage', payload)
  }
  function sendInput(input: MessageInput & { targetId: string; extra: string }) {
    const { targetId, extra } = input
    if (targetId !== conversation.targetId) return
    if (input.type === 'text') sendMessage('RC:TxtMsg', { text: input.content, extra })
    else if (input.type === 'voi')
      sendMessage('RC:VcMsg', { voicePath: input.voicePath, duration: Math.trunc(input.duration), extra })
    else if (input.sourceType === 'camera') sendPicture(input.imgSrc, extra)
    else
      for (const { path, suffix } of input.imgSrc)
        if (['png', 'jpg'].includes(suffix)) sendPicture(path, extra)
  }
  page.onSameWindow('sendMessage', sendInput)

  return {
    resend: (message: ChatMessage) => resend(message, deliverMessage),
    sendText: (content: string) => emitInput({ type: 'text', content }),

    async getPicture(sourceType: 'camera' | 'album') {
      if (sourceType === 'album') return emitInput({ type: 'pic', sourceType, imgSrc: await pickPictures() })
      // In full size a PNG would be tens of megabytes.
      const onChosen = (imgSrc: string) => emitInput({ type: 'pic', sourceType, imgSrc })
      await takePicture('camera', { type: 'png', quality: 80, maxWidth: 1600, toAlbum: true, onChosen })
    },

    isRecording: recorder.isRecording,
    prepareRecord: recorder.prepare,
    startRecord: recorder.start,
    cancelRecord: recorder.cancel,
    async stopRecord() {
      const clip = recorder.stop()
      if (!clip) return
      const { path: voicePath, duration } = clip
      if (duration >= 1) return emitInput({ type: 'voi', voicePath, duration })
      const path = files.fromLocalPath(voicePath)
      await files.read(path)
      await files.remove(path)
    },

    /** Shares the case that the page `IMBingLiYXTS` has stored. */
    sendBingLi() {
      const card = toCaseCard(storage.get('当前病历病人')!, conversation.targetId, createNameFields())
      sendMessage('RC:ImgTextMsg', { ...card, imageUrl: '' })
    }
  }
}

/** Returns `playVoice`: it plays one voice message at a time, and resolves at its end. */
export function useVoicePlayer() {
  const page = usePage()
  const player = usePlayer()
  return oneAtATime(async (voicePath: string) => {
    const isLocal = !!files.fromLocalPath(voicePath)
    const path = isLocal ? voicePath : (await download({ url: voicePath, reuse: true })).savePath
    if (!page.closed && (await player.play(path)) === 'failed') M_toast('语音播放失败')
  })
}

export const openVideo = () => M_toast('该功能尚未开通')

/** Leaves a discussion. If that fails, toasts `failureText` and the error code. */
export async function outGroup(discussionId: string, failureText: string): Promise<boolean> {
  const { code } = await chat.quitDiscussion(discussionId)
  if (code) M_toast(`${failureText}${code}`)
  return !code
}
