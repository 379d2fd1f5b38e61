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
import { isAsking } from '../signInWindows'
import { caseCard, chatId } from './extra'

/** What the event `sendMessage` asks for. */
type Wish =
  | { type: 'text'; content: string }
  | { type: 'pic'; sourceType: 'camera'; imgSrc: string }
  | { type: 'pic'; sourceType: 'album'; imgSrc: Picked[] }
  | { type: 'voi'; voicePath: string; duration: number }

/** Makes and sends the messages of one conversation, for the page that shows it; `isReadingBack`: but not its end. */
export function useChatCore(target: Target, conversationName: () => string, isReadingBack: () => boolean) {
  const page = usePage()
  const recorder = useRecorder()
  const names = () => ({ userName: conversationName(), sendName: session('YongHuXM') })

  const deliver = (message: ChatMessage) =>
    dispatch(message, now => {
      page.send('addMessage', { message: now, position: 'Right', isMe: true, sending: 'sending' })
      if (now.sentStatus !== 'FAILED') return
      // Whoever has moved on does not see the mark, and may have put the phone away.
      if (page.closed || !page.visible || isReadingBack())
        M_alert(`${isAsking() ? '' : `发给${conversationName()}的`}消息发送失败`)
      // What is written below it would be read as a word on an earlier picture.
      else if (now.objectName !== 'RC:TxtMsg') M_alert('图片、语音或病历没有发出，请先重发，再写说明。')
    })
  function send(objectName: string, content: MessageContent) {
    const receiver = conversationName()
    const sender = chatId(session('HospitalID'), session('ZhiGongID'))
    deliver(newMessage({ ...target, receiver }, sender, objectName, content))
  }
  const sendPicture = (imageUrl: string, extra: string) => send('RC:ImgMsg', { imageUrl, extra })

  function raise(wish: Wish) {
    const whole = { ...wish, targetId: target.targetId, extra: JSON.stringify(names()) }
    // Nobody hears a page that was left while the camera was open.
    if (page.closed) carryOut(whole)
    else page.send('sendMessage', whole)
  }
  function carryOut(wish: Wish & { targetId: string; extra: string }) {
    const { targetId, extra } = wish
    if (targetId !== target.targetId) return
    if (wish.type === 'text') send('RC:TxtMsg', { text: wish.content, extra })
    else if (wish.type === 'voi')
      send('RC:VcMsg', { voicePath: wish.voicePath, duration: Math.trunc(wish.duration), extra })
    else if (wish.sourceType === 'camera') sendPicture(wish.imgSrc, extra)
    else
      for (const { path, suffix } of wish.imgSrc)
        if (['png', 'jpg'].includes(suffix)) sendPicture(path, extra)
  }
  page.onOwn('sendMessage', carryOut)

  return {
    resend: (message: ChatMessage) => resend(message, deliver),
    sendText: (content: string) => raise({ type: 'text', content }),

    async getPicture(sourceType: 'camera' | 'album') {
      if (sourceType === 'album') return raise({ type: 'pic', sourceType, imgSrc: await pickPictures() })
      // In full size a PNG would be tens of megabytes.
      const onChosen = (imgSrc: string) => raise({ type: 'pic', sourceType, imgSrc })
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
      if (duration >= 1) return raise({ type: 'voi', voicePath, duration })
      const path = files.fromLocalPath(voicePath)
      await files.read(path)
      await files.remove(path)
    },

    /** Shares the case that the validity page has stored. */
    sendBingLi() {
      const card = caseCard(storage.get('当前病历病人')!, target.targetId, names())
      send('RC:ImgTextMsg', { ...card, imageUrl: '' })
    }
  }
}

/** `playVoice` for a page: one voice at a time, and it ends when that has. */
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

/** Leaves a discussion; a failure is told with these words and its code. */
export async function outGroup(id: string, failure: string): Promise<boolean> {
  const { code } = await chat.quitDiscussion(id)
  if (code) M_toast(`${failure}${code}`)
  return !code
}
