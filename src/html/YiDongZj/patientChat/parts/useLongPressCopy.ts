import { transText } from '@/kit/chat/emotions'
import { M_toast } from '@/script/messages'
import { copyText } from '@/shell/media/apps'
import { usePage } from '@/shell/page'

async function copyWords(words: string) {
  const isCopied = await copyText(words)
  if (isCopied) M_toast('复制成功，去粘贴吧！')
  return isCopied
}

/** Copies the words of a message, without its emoticons, when a finger rests on it. */
export function useLongPressCopy() {
  const page = usePage()
  let cancelPress = () => {}
  /** The text of a long press, if the browser copies it only once the finger is lifted, as Safari does. */
  let uncopiedText = ''

  return {
    beginPress(content: string) {
      cancelPress()
      uncopiedText = ''
      cancelPress = page.setTimeout(800, async () => {
        const textPieces = transText(content).filter(piece => typeof piece === 'string')
        if (!(await copyWords(textPieces.join('')))) uncopiedText = textPieces.join('')
      })
    },
    cancelPress: () => cancelPress(),
    endPress() {
      cancelPress()
      if (uncopiedText) void copyWords(uncopiedText)
      uncopiedText = ''
    }
  }
}
