import { reactive, ref, shallowRef } from 'vue'
import { useService, type PostOptions } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/loose'
import type { Appointment, ConsultationMessage } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { lineOf, type Line } from './lines'

/** The conversation about an appointment, asked for every twelve seconds while the page lives. */
export function useConversation(appointment: Appointment) {
  const page = usePage()
  const { postList, postForCode, upload } = useService()
  const field = (name: keyof Appointment) => appointment[name] ?? ''
  const lines = shallowRef<Line[]>([])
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
    if (!(await postForCode('SaveWenZhenJL', params, { isProgress }))) return false
    // Answers on their way may or may not hold it: the next one asked for tells, and replaces the copy.
    answered = asked
    newest = ''
    return true
  }

  function addItem(content: string, isPicture: boolean, state: Line['state']) {
    const line = reactive({ content, isPicture, own: true, time: getCurrentTime().slice(0, 16), state })
    lines.value = [...lines.value, line]
    return line
  }

  /** The address of a picture once it is at the hospital. It goes on its way also when the chat is left. */
  async function UploadFuJian(fuJian: string) {
    const options = { isAnonymous: true, isProgress: 'false' } as const
    const stored = await upload('UploadFuJian', { fuJian }, [1, 'jpg', 0, 'default'], options)
    return asText(stored?.WenJianLJ)
  }

  /** What is sent waits for the pictures before it: a text may speak of them. */
  let uploads: Promise<unknown> = Promise.resolve()

  async function deliverPicture(line: Line) {
    line.state = 'sending'
    const stored = uploads.then(() => UploadFuJian(line.content))
    uploads = stored
    const address = await stored
    line.state = address && (await initChatSend(address, 2, 'false')) ? 'sent' : 'unsent'
  }

  return {
    lines,
    failed,
    retry: () => getInformation(true),
    /** Whether it has been sent. */
    async sendText(text: string) {
      await uploads
      const isSent = await initChatSend(text, '1', true)
      if (isSent) addItem(text, false, 'sent')
      return isSent
    },
    sendPicture: (path: string) => deliverPicture(addItem(path, true, 'sending')),
    sendAgain: deliverPicture
  }
}
