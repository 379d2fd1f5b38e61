import { computed, ref, shallowRef } from 'vue'
import { subjectOf } from '@/kit/clinic/appointment'
import { useService, type PostOptions } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/loose'
import { M_toast } from '@/script/messages'
import type { Appointment, ConsultationMessage } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { savingHere } from '@/shell/arrivals'
import { allArrive, dispatch, forget, isIn, newMessage, resend, unsentIn, update } from '@/shell/chatOutbox'
import type { ChatAnswer, ChatMessage, Target } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { keepTurn } from '@/shell/turn'
import { lineOf, pictureLine, type Line } from './lines'

/** Texts on their way: a chat that is left and opened again still has them in its field. */
const textsUnderWay = new Map<string, Promise<boolean>>()

/** The conversation about an appointment, asked for every twelve seconds while the page lives. */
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
  const arrived = shallowRef<Line[]>([])
  /** The pictures that still wait on the phone. One that is sent again keeps its place among them. */
  const onPhone = () =>
    unsentIn(target)
      .sort((one, other) => one.sentTime - other.sentTime)
      .map(pictureLine)
  const unsent = shallowRef(onPhone())
  /** The conversation has been loaded at least once; undefined before the first answer. */
  const isHeard = ref<boolean>()
  /** Content and time of the newest message shown. */
  let newest = ''
  let asked = 0
  let answered = 0

  /** Loads the conversation. False after a failure. */
  async function getInformation(progress: PostOptions['progress']) {
    const own = ++asked
    const params = { ...parties, DangQianYe: '', JieShiSJ: '', KaiShiSJ: '' }
    const rows = await postList<ConsultationMessage>('GetWenZhenJL', params, { progress })
    isHeard.value ||= !!rows
    if (rows?.length && own > answered) {
      answered = own
      show(rows)
    }
    return !!rows
  }
  function show(rows: ConsultationMessage[]) {
    const last = rows.at(-1)!
    const mark = JSON.stringify([last.NeiRong, last.CaoZuoSJ])
    if (mark === newest) return
    newest = mark
    // Of a picture that stands in the conversation only the answer was lost: the patient has it.
    for (const message of unsentIn(target))
      if (rows.some(({ NeiRong }) => NeiRong && NeiRong === message.content.extra)) forget(message)
    arrived.value = rows.map(lineOf)
    unsent.value = onPhone()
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
   * After something was sent, answers that are already on their way may lack it, and don't count. The next one that is
   * asked for has it, and takes the place of the copy that the phone shows until then.
   */
  function awaitNext() {
    answered = asked
    newest = ''
  }

  /** Gives the address of a picture once the hospital has it. The upload goes on when the chat is left. */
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
      // The message keeps the address: it tells whether the picture is among those that the patient has.
      content.extra ||= await uploadPicture(content.imageUrl!)
      update(message)
      const isSent = content.extra && (await saveMessage(content.extra, 2, 'none'))
      return isSent ? { result: { ...message, sentStatus: undefined } } : { code: -1 }
    }
    dispatch(message, now => page.send('addMessage', { message: now, isMe: true }), deliver)
  }

  page.on('addMessage', ({ message }: { message: ChatMessage }) => {
    if (!isIn(target, message)) return
    if (message.sentStatus !== 'SENDING') awaitNext()
    if (message.content && !message.sentStatus) arrived.value = [...arrived.value, pictureLine(message)]
    unsent.value = onPhone()
  })

  async function deliverText(content: string) {
    const takeOwnTurn = keepTurn(page)
    // The text may speak of the pictures before it, and waits for them.
    const isNext = await allArrive(target)
    await takeOwnTurn()
    if (isNext) {
      // If the app ends before the answer, its next start says that a text to this patient may not have been sent.
      storage.set('textUnderWay', receiver)
      return saveMessage(content, '1', 'modal').finally(() => storage.remove('textUnderWay'))
    }
    M_toast('图片未发出，文字也没有发送')
    return false
  }

  return {
    lines: computed(() => [...arrived.value, ...unsent.value]),
    /** Nothing could be loaded so far: an empty chat would say that the patient hasn't written. */
    failed: computed(() => isHeard.value === false),
    retry: () => getInformation('modal'),
    /** Whether it has been sent. */
    async sendText(content: string) {
      const key = `${target.targetId} ${content}`
      const before = textsUnderWay.get(key)
      const sent = before ?? deliverText(content).finally(() => textsUnderWay.delete(key))
      textsUnderWay.set(key, sent)
      if (!(await sent)) return false
      awaitNext()
      if (before) return getInformation('none').then(() => true)
      const time = getCurrentTime().slice(0, 16)
      arrived.value = [...arrived.value, { content, isPicture: false, own: true, time, state: 'sent' }]
      return true
    },
    sendPicture: (imageUrl: string) =>
      deliverPicture(newMessage({ ...target, receiver }, session('ZhiGongID'), 'RC:ImgMsg', { imageUrl })),
    async sendAgain({ message }: Line) {
      // The patient may have it by now. Until that is known no text is sent: it may speak of the picture.
      if (!(await savingHere(page, getInformation('none')))) return
      const kept = unsentIn(target).find(({ messageUId }) => messageUId === message!.messageUId)
      if (kept) await resend(kept, deliverPicture)
    }
  }
}
