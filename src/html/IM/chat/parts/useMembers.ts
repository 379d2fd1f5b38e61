import { reactive, watch, type Ref } from 'vue'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import type { ChatUser } from '@/script/rows/chat'
import { chat } from '@/shell/chat'
import { usePage } from '@/shell/page'
import { concerned, type Line } from './lines'

/** `nameOf` for those who are, or were, in a discussion; `named` hears the discussion's own name. */
export function useMembers(id: string, lines: Ref<Line[]>, named: (name: string) => void) {
  const { postList } = useService()
  /** By staff number. */
  const names = reactive(new Map<string, string>())
  const asked = new Set<string>()

  async function lookUp(people: string[]) {
    const unknown = [...new Set(people)].filter(person => !asked.has(person))
    if (!unknown.length) return
    for (const person of unknown) asked.add(person)
    const params = { YongHuIDList: unknown.join('|') }
    const rows = await postList<ChatUser>('getRongYunUserInfo', params, { progress: 'none' })
    // They are asked for again with the next line.
    if (!rows) for (const person of unknown) asked.delete(person)
    for (const row of rows ?? []) names.set(asText(row.ZhiGongGH), asText(row.YongHuMing))
  }

  async function readDiscussion() {
    const { result } = await chat.getDiscussion(id)
    if (result?.name) named(result.name)
    await lookUp(result?.memberIdList ?? [])
  }
  void readDiscussion()
  // Names that could not be had are asked for again.
  const page = usePage()
  for (const event of ['chatConnected', 'Relogin']) page.on(event, readDiscussion)

  watch(lines, (now, before) => {
    void lookUp(now.flatMap(({ message }) => [message.senderUserId, ...concerned(message.content)]))
    const newest = now.at(-1)
    if (before.length && newest?.kind === 'notice' && newest !== before.at(-1)) void readDiscussion()
  })

  return (person: string) => names.get(person.split('_')[1]) ?? ''
}
