import { computed, ref, shallowRef } from 'vue'
import { subjectOf } from '@/kit/clinic/appointment'
import { useService, type PostOptions } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/loose'
import { M_toast } from '@/script/messages'
import type { Appointment, ConsultationMessage } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { savingWhileOpen } from '@/shell/pendingInputs'
import {
  waitForPending,
  dispatch,
  forget,
  isIn,
  newMessage,
  resend,
  unsentIn,
  update
} from '@/shell/chatOutbox'
import type { ChatAnswer, ChatMessage, Target } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { keepTurn } from '@/shell/turn'
import { lineOf, pictureLine, type Line } from './lines'

/** Texts being sent. A chat that is reopened meanwhile still has the text in its field, but must not resend it. */
const pendingTexts = new Map<string, Promise<boolean>>()

/** The conversation about an appointment, loaded every twelve seconds while the page is open. */
export function useConversation(appointment: Appointment) {
  const page = usePage()
  const { postList, postSave, upload } = useService()
  const field = (name: keyof Appointment) => appointment[name] ?? ''
  const parties = {
    BingRenID: field('BingRenID'),
    JiuZhenKH: field('JiuZhenKH'),
    YiShengID: session('ZhiGongID'),
    YuYueJLUID: field('YuYueJLUID')
  }
  const target: Target = { conversationType: 'CLINIC', targetId: asText(subjectOf(appointment)) }
  const receiver = `患者${field('BingRenXM')}`
  const received = shallowRef<Line[]>([])
  /** The pictures in the outbox, sorted by time, so that a retry doesn't move them in the chat. */
  const unsentPictures = () =>
    unsentIn(target)
      .sort((one, other) => one.sentTime - other.sentTime)
      .map(pictureLine)
  const unsent = shallowRef(unsentPictures())
  /** Whether the conversation has been loaded at least once. Undefined before the first answer. */
  const isLoaded = ref<boolean>()
  /** Content and time of the newest message shown. */
  let newest = ''
  let lastRequest = 0
  let lastAnswered = 0

  /** Loads the conversation. False after a failure. */
  async function getInformation(progress: PostOptions['progress']) {
    const request = ++lastRequest
    const params = { ...parties, DangQianYe: '', JieShiSJ: '', KaiShiSJ: '' }
    const rows = await postList<ConsultationMessage>('GetWenZhenJL', params, { progress })
    isLoaded.value ||= !!rows
    if (rows?.length && request > lastAnswered) {
      lastAnswered = request
      show(rows)
    }
    return !!rows
  }
  function show(rows: ConsultationMessage[]) {
    const last = rows.at(-1)!
    const mark = JSON.stringify([last.NeiRong, last.CaoZuoSJ])
    if (mark === newest) return
    newest = mark
    // A picture that is in the conversation has been sent, even if the answer to its save was lost.
    for (const message of unsentIn(target))
      if (rows.some(({ NeiRong }) => NeiRong && NeiRong === message.content.extra)) forget(message)
    received.value = rows.map(lineOf)
    unsent.value = unsentPictures()
  }
  getInformation('modal').then(() => page.send('update_WLBRList'))
  page.every(12_000, () => getInformation('none'))

  async function saveMessage(NeiRong: string, NeiRongLX: '1' | 2, progress: PostOptions['progress']) {
    const params = {
      ...parties,
      NeiRong,
      NeiRongLX,
      BingRenXM: field('BingRenXM'),
      JieZhenJLUID: field('JieZhenUID'),
      OpenID: field('OpenID'),
      TuPianDZ: '',
      YiShengHFBZ: '1',
      YiShengXM: field('YuYueYSXM'),
      YuYueLY: field('YuYueLY')
    }
    return !!(await postSave('SaveWenZhenJL', params, { progress }))
  }

  /**
   * To call after a message was sent, because answers to earlier requests may lack it. The phone shows its own copy
   * until the next request returns the message.
   */
  function ignorePendingAnswers() {
    lastAnswered = lastRequest
    newest = ''
  }

  /** Uploads a picture, even if the chat is left meanwhile, and returns its address. */
  async function uploadPicture(fuJian: string) {
    const options = { isAnonymous: true, progress: 'none' } as const
    const stored = await upload('UploadFuJian', { fuJian }, [1, 'jpg', 0, 'default'], options)
    return asText(stored?.WenJianLJ)
  }

  function deliverPicture(message: ChatMessage) {
    const takeOwnTurn = keepTurn(page)
    async function deliver(message: ChatMessage): Promise<ChatAnswer<ChatMessage>> {
      await takeOwnTurn()
      const { content } = message
      // By this address, `show` finds out whether the picture has reached the patient.
      content.extra ||= await uploadPicture(content.imageUrl!)
      update(message)
      const isSent = content.extra && (await saveMessage(content.extra, 2, 'none'))
      return isSent ? { result: { ...message, sentStatus: undefined } } : { code: -1 }
    }
    dispatch(message, now => page.send('addMessage', { message: now, isMe: true }), deliver)
  }

  page.on('addMessage', ({ message }) => {
    if (!isIn(target, message)) return
    if (message.sentStatus !== 'SENDING') ignorePendingAnswers()
    if (message.content && !message.sentStatus) received.value = [...received.value, pictureLine(message)]
    unsent.value = unsentPictures()
  })

  async function deliverText(content: string) {
    const takeOwnTurn = keepTurn(page)
    // The text waits until earlier pictures are sent, because it may speak of them.
    const areAllSent = await waitForPending(target)
    await takeOwnTurn()
    if (areAllSent) {
      // If the app ends before the answer, its next start warns that a text to this patient may not have been sent.
      storage.set('textUnderWay', receiver)
      return saveMessage(content, '1', 'modal').finally(() => storage.remove('textUnderWay'))
    }
    M_toast('图片未发出，文字也没有发送')
    return false
  }

  return {
    lines: computed(() => [...received.value, ...unsent.value]),
    /** Nothing could be loaded so far. An empty chat would look as if the patient hadn't written. */
    failed: computed(() => isLoaded.value === false),
    retry: () => getInformation('modal'),
    /** Whether the text has been sent. */
    async sendText(content: string) {
      const key = `${target.targetId} ${content}`
      const pending = pendingTexts.get(key)
      const sent = pending ?? deliverText(content).finally(() => pendingTexts.delete(key))
      pendingTexts.set(key, sent)
      if (!(await sent)) return false
      ignorePendingAnswers()
      if (pending) return getInformation('none').then(() => true)
      const time = getCurrentTime().slice(0, 16)
      received.value = [...received.value, { content, isPicture: false, own: true, time, state: 'sent' }]
      return true
    },
    sendPicture: (imageUrl: string) =>
      deliverPicture(newMessage({ ...target, receiver }, session('ZhiGongID'), 'RC:ImgMsg', { imageUrl })),
    async sendAgain({ message }: Line) {
      // The picture may have arrived after all. Until that is known, no text about it can be sent.
      if (!(await savingWhileOpen(page, getInformation('none')))) return
      const kept = unsentIn(target).find(({ messageUId }) => messageUId === message!.messageUId)
      if (kept) await resend(kept, deliverPicture)
    }
  }
}
