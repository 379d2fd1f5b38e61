import { computed, ref, shallowRef } from 'vue'
import { appointmentKeyOf } from '@/kit/clinic/appointment'
import { useService, type PostOptions } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText, equals } from '@/script/serviceValue'
import { M_toast } from '@/script/messages'
import type { Appointment, ClinicChatMessage } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import {
  waitForPendingMessages,
  queueMessage,
  removeFromOutbox,
  isInConversation,
  createMessage,
  resend,
  readUnsentMessagesIn,
  updateInOutbox
} from '@/shell/chatOutbox'
import type { ChatAnswer, ChatMessage, ChatTarget } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { captureContext } from '@/shell/tapContext'
import { lineOf, pictureLineOf, type ChatLine } from './lines'

/** Texts being sent. A chat that is reopened meanwhile still has the text in its field, but must not resend it. */
const pendingTexts = new Map<string, Promise<boolean>>()

/** The conversation about an appointment, loaded every twelve seconds while the page is open. */
export function useConversation(appointment: Appointment) {
  const page = usePage()
  const { postList, postSave, upload } = useService()
  const fieldOrEmpty = (name: keyof Appointment) => appointment[name] ?? ''
  const conversationParams = {
    BingRenID: fieldOrEmpty('BingRenID'),
    JiuZhenKH: fieldOrEmpty('JiuZhenKH'),
    YiShengID: session('ZhiGongID'),
    YuYueJLUID: fieldOrEmpty('YuYueJLUID')
  }
  const chatTarget: ChatTarget = {
    conversationType: 'CLINIC',
    targetId: asText(appointmentKeyOf(appointment))
  }
  const receiverLabel = `患者${fieldOrEmpty('BingRenXM')}`
  const deliveredLines = shallowRef<ChatLine[]>([])
  /** The pictures in the outbox, sorted by time, so that a retry doesn't move them in the chat. */
  const getOutboxLines = () =>
    readUnsentMessagesIn(chatTarget)
      .sort((one, other) => one.sentTime - other.sentTime)
      .map(pictureLineOf)
  const outboxLines = shallowRef(getOutboxLines())
  /** Whether the conversation has been loaded at least once. Undefined before the first answer. */
  const isLoaded = ref<boolean>()
  /** Texts and times of the messages shown. What follows the "?" of a picture's address may be renewed. */
  let shownMessagesKey = ''
  let lastRequestNumber = 0
  /** Answers to this request and to earlier ones no longer count. */
  let lastSettledNumber = 0

  /** Loads the conversation. False after a failure. */
  async function getInformation(progress: PostOptions['progress']) {
    const requestNumber = ++lastRequestNumber
    const params = { ...conversationParams, DangQianYe: '', JieShiSJ: '', KaiShiSJ: '' }
    const rows = await postList<ClinicChatMessage>('GetWenZhenJL', params, { progress })
    isLoaded.value ||= !!rows
    if (rows?.length && requestNumber > lastSettledNumber) {
      lastSettledNumber = requestNumber
      showMessages(rows)
    }
    return !!rows
  }
  function showMessages(rows: ClinicChatMessage[]) {
    const messagesKey = JSON.stringify(
      rows.map(({ NeiRong, NeiRongLX, CaoZuoSJ }) => [
        equals(NeiRongLX, 2) ? asText(NeiRong).split('?')[0] : NeiRong,
        CaoZuoSJ
      ])
    )
    if (messagesKey === shownMessagesKey) return
    shownMessagesKey = messagesKey
    // A picture that is in the conversation has been sent, even if the answer to its save was lost.
    for (const message of readUnsentMessagesIn(chatTarget))
      if (rows.some(({ NeiRong }) => NeiRong && NeiRong === message.content.extra)) removeFromOutbox(message)
    deliveredLines.value = rows.map(lineOf)
    outboxLines.value = getOutboxLines()
  }
  getInformation('modal').then(() => page.send('update_WLBRList'))
  page.setInterval(12_000, () => getInformation('none'))

  async function saveMessage(NeiRong: string, NeiRongLX: '1' | 2, progress: PostOptions['progress']) {
    const params = {
      ...conversationParams,
      NeiRong,
      NeiRongLX,
      BingRenXM: fieldOrEmpty('BingRenXM'),
      JieZhenJLUID: fieldOrEmpty('JieZhenUID'),
      OpenID: fieldOrEmpty('OpenID'),
      TuPianDZ: '',
      YiShengHFBZ: '1',
      YiShengXM: fieldOrEmpty('YuYueYSXM'),
      YuYueLY: fieldOrEmpty('YuYueLY')
    }
    return !!(await postSave('SaveWenZhenJL', params, { progress }))
  }

  /**
   * To call after a message was sent, because answers to earlier requests may lack it. The phone shows its own copy
   * until the next request returns the message.
   */
  function ignorePendingAnswers() {
    lastSettledNumber = lastRequestNumber
    shownMessagesKey = ''
  }

  /** Uploads a picture, even if the chat is left meanwhile, and returns its address. */
  async function uploadPicture(fuJian: string) {
    const options = { isAnonymous: true, progress: 'none' } as const
    const uploadedFile = await upload('UploadFuJian', { fuJian }, [1, 'jpg', 0, 'default'], options)
    return asText(uploadedFile?.WenJianLJ)
  }

  function deliverPicture(message: ChatMessage) {
    const resumePageContext = captureContext(page)
    async function uploadAndSave(message: ChatMessage): Promise<ChatAnswer<ChatMessage>> {
      await resumePageContext()
      const { content } = message
      // By this address, `showMessages` finds out whether the picture has reached the patient.
      content.extra ||= await uploadPicture(content.imageUrl!)
      updateInOutbox(message)
      const isSent = content.extra && (await saveMessage(content.extra, 2, 'none'))
      return isSent ? { result: { ...message, sentStatus: undefined } } : { code: -1 }
    }
    queueMessage(
      message,
      updatedMessage => page.send('addMessage', { message: updatedMessage, isMe: true }),
      uploadAndSave
    )
  }

  page.on('addMessage', ({ message }) => {
    if (!isInConversation(chatTarget, message)) return
    if (message.sentStatus !== 'SENDING') ignorePendingAnswers()
    if (message.content && !message.sentStatus)
      deliveredLines.value = [...deliveredLines.value, pictureLineOf(message)]
    outboxLines.value = getOutboxLines()
  })

  async function deliverText(content: string) {
    const resumePageContext = captureContext(page)
    // The text waits until earlier pictures are sent, because it may speak of them.
    const areAllSent = await waitForPendingMessages(chatTarget)
    await resumePageContext()
    if (areAllSent) {
      // If the app ends before the answer, its next start warns that a text to this patient may not have been sent.
      storage.set('textUnderWay', receiverLabel)
      return saveMessage(content, '1', 'modal').finally(() => storage.remove('textUnderWay'))
    }
    M_toast('图片未发出，文字也没有发送')
    return false
  }

  return {
    lines: computed(() => [...deliveredLines.value, ...outboxLines.value]),
    /** Nothing could be loaded so far. An empty chat would look as if the patient hadn't written. */
    failed: computed(() => isLoaded.value === false),
    retry: () => getInformation('modal'),
    /** Whether the text has been sent. */
    async sendText(content: string) {
      const pendingKey = `${chatTarget.targetId} ${content}`
      const pendingSend = pendingTexts.get(pendingKey)
      const sendTask = pendingSend ?? deliverText(content).finally(() => pendingTexts.delete(pendingKey))
      pendingTexts.set(pendingKey, sendTask)
      if (!(await sendTask)) return false
      ignorePendingAnswers()
      if (pendingSend) return getInformation('none').then(() => true)
      const time = getCurrentTime().slice(0, 16)
      deliveredLines.value = [
        ...deliveredLines.value,
        { content, isPicture: false, isOwn: true, time, state: 'sent' }
      ]
      return true
    },
    sendPicture: (imageUrl: string) =>
      deliverPicture(
        createMessage({ ...chatTarget, receiver: receiverLabel }, session('ZhiGongID'), 'RC:ImgMsg', {
          imageUrl
        })
      ),
    async sendAgain({ message }: ChatLine) {
      // The picture may have arrived after all. Until that is known, no text about it can be sent.
      if (!(await trackSaveWhileOpen(page, getInformation('none')))) return
      const unsentMessage = readUnsentMessagesIn(chatTarget).find(
        ({ messageUId }) => messageUId === message!.messageUId
      )
      if (unsentMessage) await resend(unsentMessage, deliverPicture)
    }
  }
}
