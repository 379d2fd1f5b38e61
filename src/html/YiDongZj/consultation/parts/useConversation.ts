import { ref, shallowRef } from 'vue'
import { useService, type PostOptions } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/loose'
import type { Appointment, ConsultationMessage } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { allTried, dispatch, isIn, mayResend, newMessage, unsentIn } from '@/shell/chatOutbox'
import type { ChatAnswer, ChatMessage, Target } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'
import { takeTurn, turnOf } from '@/shell/turn'
import { lineOf, pictureLine, type Line } from './lines'

/** The conversation about an appointment, asked for every twelve seconds while the page lives. */
export function useConversation(appointment: Appointment) {
  const page = usePage()
  const { postList, postForCode, upload } = useService()
  const field = (name: keyof Appointment) => appointment[name] ?? ''
  const target: Target = { conversationType: 'CLINIC', targetId: asText(appointment.YuYueJLUID) }
  const lines = shallowRef<Line[]>(unsentIn(target).map(pictureLine))
  /** Nothing could be loaded so far: the patient may well have written. */
  const failed = ref(false)
  /** Content and time of the newest message shown. */
  let newest = ''
  let isHeard = false
  let asked = 0
  let answered = 0

  async function getInformation(isProgress: PostOptions['isProgress']) {
    const turn = ++asked
    const params = {
      BingRenID: field('BingRenID'),
      DangQianYe: '',
      JieShiSJ: '',
      JiuZhenKH: field('JiuZhenKH'),
      KaiShiSJ: '',
      YiShengID: session('ZhiGongID'),
      YuYueJLUID: field('YuYueJLUID')
    }
    const rows = await postList<ConsultationMessage>('GetWenZhenJL', params, { isProgress })
    isHeard ||= !!rows
    failed.value = !isHeard
    const last = rows?.at(-1)
    if (!last || turn <= answered) return
    answered = turn
    const mark = JSON.stringify([last.NeiRong, last.CaoZuoSJ])
    if (mark === newest) return
    newest = mark
    lines.value = [...rows!.map(lineOf), ...lines.value.filter(({ state }) => state && state !== 'sent')]
  }
  getInformation(true).then(() => page.send('update_WLBRList'))
  page.every(12_000, () => getInformation('false'))

  async function initChatSend(NeiRong: string, NeiRongLX: '1' | 2, isProgress: PostOptions['isProgress']) {
    const params = {
      NeiRong,
      BingRenID: field('BingRenID'),
      BingRenXM: field('BingRenXM'),
      JieZhenJLUID: field('JieZhenUID'),
      JiuZhenKH: field('JiuZhenKH'),
      NeiRongLX,
      OpenID: field('OpenID'),
      TuPianDZ: '',
      YiShengHFBZ: '1',
      YiShengID: session('ZhiGongID'),
      YiShengXM: field('YuYueYSXM'),
      YuYueJLUID: field('YuYueJLUID'),
      YuYueLY: field('YuYueLY')
    }
    return !!(await postForCode('SaveWenZhenJL', params, { isProgress }))
  }

  /** Answers on their way may or may not hold what was sent: the next one asked for tells, and replaces the copy. */
  function awaitNext() {
    answered = asked
    newest = ''
  }

  /** The address of a picture once it is at the hospital. It goes on its way also when the chat is left. */
  async function UploadFuJian(fuJian: string) {
    const options = { isAnonymous: true, isProgress: 'false' } as const
    const stored = await upload('UploadFuJian', { fuJian }, [1, 'jpg', 0, 'default'], options)
    return asText(stored?.WenJianLJ)
  }

  function deliverPicture(message: ChatMessage) {
    // The chat may have been left when its turn comes: what is told then names the patient.
    const turn = { ...turnOf(page)!, about: page.heading }
    async function deliver(): Promise<ChatAnswer<ChatMessage>> {
      await takeTurn(turn)
      const address = await UploadFuJian(message.content.imageUrl!)
      const isSent = address && (await initChatSend(address, 2, 'false'))
      return isSent ? { result: { ...message, sentStatus: undefined } } : { code: -1 }
    }
    void dispatch(message, now => page.send('addMessage', { message: now, isMe: true }), deliver)
  }

  page.on('addMessage', ({ message }: { message: ChatMessage }) => {
    if (!isIn(target, message)) return
    if (!message.sentStatus) awaitNext()
    const isSame = (line: Line) => line.message?.messageUId === message.messageUId
    const now = message.content ? [pictureLine(message)] : []
    lines.value = lines.value.some(isSame)
      ? lines.value.flatMap(line => (isSame(line) ? now : line))
      : [...lines.value, ...now]
  })

  return {
    lines,
    failed,
    retry: () => getInformation(true),
    /** Whether it has been sent. */
    async sendText(content: string) {
      // It may speak of the pictures before it.
      await allTried(target)
      if (!(await initChatSend(content, '1', true))) return false
      awaitNext()
      const time = getCurrentTime().slice(0, 16)
      lines.value = [...lines.value, { content, isPicture: false, own: true, time, state: 'sent' }]
      return true
    },
    sendPicture: (imageUrl: string) =>
      deliverPicture(newMessage(target, session('ZhiGongID'), 'RC:ImgMsg', { imageUrl })),
    sendAgain: async ({ message }: Line) => {
      if (await mayResend(message!)) deliverPicture(message!)
    }
  }
}
