import { reactive, watch, type Ref } from 'vue'
import { useService } from '@/script/api'
import { asText } from '@/script/serviceValue'
import type { ChatUser } from '@/script/rows/chat'
import { chat } from '@/shell/chat'
import { usePage } from '@/shell/page'
import { affectedMemberIdsOf, type MessageLine } from './lines'

/** Finds the names of present and former members by chat id. `onDiscussionName` gets the discussion's own name. */
export function useMemberNames(
  discussionId: string,
  lines: Ref<MessageLine[]>,
  onDiscussionName: (name: string) => void
) {
  const { postList } = useService()
  const nameByStaffNumber = reactive(new Map<string, string>())
  const requestedChatIds = new Set<string>()

  async function loadNames(chatIds: string[]) {
    const newChatIds = [...new Set(chatIds)].filter(chatId => !requestedChatIds.has(chatId))
    if (!newChatIds.length) return
    for (const chatId of newChatIds) requestedChatIds.add(chatId)
    const params = { YongHuIDList: newChatIds.join('|') }
    const rows = await postList<ChatUser>('getRongYunUserInfo', params, { progress: 'none' })
    // After a failure, the next message requests the names again.
    if (!rows) for (const chatId of newChatIds) requestedChatIds.delete(chatId)
    for (const row of rows ?? []) nameByStaffNumber.set(asText(row.ZhiGongGH), asText(row.YongHuMing))
  }

  async function loadDiscussion() {
    const { result } = await chat.getDiscussion(discussionId)
    if (result?.name) onDiscussionName(result.name)
    await loadNames(result?.memberIdList ?? [])
  }
  void loadDiscussion()
  // Requests names again that could not be loaded.
  const page = usePage()
  for (const eventName of ['chatConnected', 'Relogin'] as const) page.on(eventName, loadDiscussion)

  watch(lines, (newLines, previousLines) => {
    void loadNames(
      newLines.flatMap(({ message }) => [message.senderUserId, ...affectedMemberIdsOf(message.content)])
    )
    const newestLine = newLines.at(-1)
    if (previousLines.length && newestLine?.kind === 'notice' && newestLine !== previousLines.at(-1))
      void loadDiscussion()
  })

  return (chatId: string) => nameByStaffNumber.get(chatId.split('_')[1]) ?? ''
}
