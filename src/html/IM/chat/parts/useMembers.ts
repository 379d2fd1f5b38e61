import { reactive, watch, type Ref } from 'vue'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import type { ChatUser } from '@/script/rows/chat'
import { chat } from '@/shell/chat'
import { usePage } from '@/shell/page'
import { affectedMembers, type Line } from './lines'

/** Returns `nameOf` for present and former members of a discussion. `onName` gets the discussion's own name. */
export function useMembers(id: string, lines: Ref<Line[]>, onName: (name: string) => void) {
  const { postList } = useService()
  /** Names by staff number. */
  const names = reactive(new Map<string, string>())
  const requested = new Set<string>()

  async function lookUp(people: string[]) {
    const unknown = [...new Set(people)].filter(person => !requested.has(person))
    if (!unknown.length) return
    for (const person of unknown) requested.add(person)
    const params = { YongHuIDList: unknown.join('|') }
    const rows = await postList<ChatUser>('getRongYunUserInfo', params, { progress: 'none' })
    // After a failure, the next message requests the names again.
    if (!rows) for (const person of unknown) requested.delete(person)
    for (const row of rows ?? []) names.set(asText(row.ZhiGongGH), asText(row.YongHuMing))
  }

  async function readDiscussion() {
    const { result } = await chat.getDiscussion(id)
    if (result?.name) onName(result.name)
    await lookUp(result?.memberIdList ?? [])
  }
  void readDiscussion()
  // Requests names again that could not be loaded.
  const page = usePage()
  for (const event of ['chatConnected', 'Relogin'] as const) page.on(event, readDiscussion)

  watch(lines, (now, before) => {
    void lookUp(now.flatMap(({ message }) => [message.senderUserId, ...affectedMembers(message.content)]))
    const newest = now.at(-1)
    if (before.length && newest?.kind === 'notice' && newest !== before.at(-1)) void readDiscussion()
  })

  return (person: string) => names.get(person.split('_')[1]) ?? ''
}
