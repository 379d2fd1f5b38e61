import { computed, nextTick, ref, shallowRef } from 'vue'
import { endOfArrived, showLatest } from '@/kit/chat/showLatest'
import { usePullDown } from '@/kit/list/usePullDown'
import { chat } from '@/shell/chat'
import { forget, isIn, unsentIn } from '@/shell/chatOutbox'
import type { ChatMessage, Target } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { inBatches, withMessages, type Line } from './lines'
import { usePlace } from './usePlace'

const PAGE = 20
/** Older messages are drawn so many at a time, without holding the page up. */
const BATCH = 5

/** The lines of a conversation: the latest, older ones on a pull-down, and all that come while it is open. */
export function useHistory(target: Target) {
  const page = usePage()
  const lines = shallowRef<Line[]>([])
  const hasNoMore = ref(false)
  const hasFailed = ref(false)
  /** Id of the oldest message that was loaded. */
  let oldest = -1
  /** Ids of the messages that a batch ends with. */
  const ends = new Set<number>()
  const batches = computed<Line[][]>(before => inBatches(lines.value, ends, before))

  const add = (messages: ChatMessage[]) => (lines.value = withMessages(lines.value, messages))
  /** The end is more than a screen away: nothing that comes may move the page. */
  const isReadingBack = () => {
    const { scrollHeight, scrollTop, clientHeight } = page.element
    return scrollHeight - scrollTop > 2 * clientHeight
  }
  const countUnsent = () => lines.value.filter(({ message }) => message.sentStatus).length
  /** To the very end for what is the user's own and has not arrived. */
  async function goBottom(isUnsent = false) {
    await nextTick()
    showLatest(page.element, isUnsent ? 0 : countUnsent())
  }
  const { isResized, keep } = usePlace(isReadingBack)
  /** The bar below the lines has moved. */
  const follow = async () => (await keep()) || goBottom()
  /** Something has come that nobody can have seen. */
  let hasUnseen = false
  function markRead() {
    // Above a screenful that could not be sent it is in sight, far from the end.
    const isBelow = () => endOfArrived(page.element, countUnsent()) > page.element.clientHeight
    hasUnseen = !page.visible || document.hidden || (isReadingBack() && isBelow())
    if (!hasUnseen) void chat.clearMessagesUnreadStatus(target)
  }
  page.onScrollEnd(() => hasUnseen && markRead(), 60)

  async function load(before: number) {
    const { result } = await chat.getHistoryMessages(target, before, PAGE)
    hasFailed.value = !result
    if (result?.length && (oldest === -1 || before !== -1)) oldest = result.at(-1)!.messageId
    return result
  }

  async function loadLatest() {
    const messages = (await load(-1)) ?? []
    // Only the answer was lost: the message has arrived.
    for (const unsent of unsentIn(target))
      if (messages.some(({ messageUId }) => messageUId === unsent.messageUId)) forget(unsent)
    const staysThere = isReadingBack()
    add([...messages, ...unsentIn(target)])
    if (!staysThere) await goBottom()
    if (!hasFailed.value) markRead()
  }

  async function loadOlder() {
    const messages = await load(oldest)
    pull.end()
    if (messages) pull.renewed()
    if (messages?.length === 0) hasNoMore.value = true
    for (let at = 0; messages && at < messages.length && !page.closed; at += BATCH) {
      const batch = messages.slice(at, at + BATCH)
      const height = page.element.scrollHeight
      ends.add(batch[0].messageId)
      add(batch)
      await nextTick()
      // The reader's place stays in sight, below the end of what is new.
      page.element.scrollTop += page.element.scrollHeight - height - (at ? 0 : 80)
      await new Promise<void>(resolve => page.afterPaint(resolve))
    }
  }
  const pull = usePullDown(loadOlder, '下拉加载...')

  function hear({ message }: { message: ChatMessage }) {
    if (!isIn(target, message)) return
    const staysThere = isReadingBack()
    add([message])
    if (message.sentStatus === 'SENDING' || !staysThere) void goBottom(!!message.sentStatus)
  }
  page.on('addMessage', hear)
  // This one also tells a conversation that lies below another.
  page.on('addLiaoTianLBEvent', ({ message }: { message: ChatMessage }) => {
    hear({ message })
    if (isIn(target, message)) markRead()
  })
  page.on('chatConnected', () => {
    if (hasFailed.value || unsentIn(target).length > 0) void loadLatest()
    // What was read without a line is marked now, but not what is still on its way.
    else if (lines.value.length) markRead()
  })

  storage.set('当前会话ID', target.targetId)
  page.onShown(() => {
    storage.set('当前会话ID', target.targetId)
    markRead()
  })
  // The phone is taken out again: what came meanwhile has not been seen before.
  page.on('resume', markRead)
  void loadLatest()

  const retry = () => (oldest === -1 ? loadLatest() : loadOlder())
  return { lines, batches, hasNoMore, hasFailed, isResized, retry, follow, isReadingBack }
}
