import { computed, nextTick, ref, shallowRef } from 'vue'
import { endOfArrived, showLatest } from '@/kit/chat/showLatest'
import { usePullDown } from '@/kit/list/usePullDown'
import { chat } from '@/shell/chat'
import { forget, isIn, unsentIn } from '@/shell/chatOutbox'
import type { ChatMessage, LostMessage, Target } from '@/shell/chatTypes'
import type { Events } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { inBatches, withMessages, type Line } from './lines'
import { useReadingPlace } from './useReadingPlace'

const PAGE = 20
/** Older messages drawn at a time, so that the page stays responsive. */
const BATCH = 5

/** The lines of a conversation: the latest, older ones on a pull-down, and all that come while it is open. */
export function useHistory(target: Target) {
  const page = usePage()
  const lines = shallowRef<Line[]>([])
  const hasNoMore = ref(false)
  const hasFailed = ref(false)
  /** Id of the oldest message that was loaded. */
  let oldest = -1
  /** Ids of the messages after which a new batch begins. */
  const ends = new Set<number>()
  const batches = computed<Line[][]>(before => inBatches(lines.value, ends, before))

  const add = (messages: (ChatMessage | LostMessage)[]) => (lines.value = withMessages(lines.value, messages))
  /** Whether the user reads older messages, over a screen above the end. New ones must not scroll the page then. */
  const isReadingBack = () => {
    const { scrollHeight, scrollTop, clientHeight } = page.element
    return scrollHeight - scrollTop > 2 * clientHeight
  }
  const countUnsent = () => lines.value.filter(({ message }) => message.sentStatus).length
  /** Scrolls to the last arrived message, or to the very end for the user's own unsent one. */
  async function goBottom(isUnsent = false) {
    await nextTick()
    showLatest(page.element, isUnsent ? 0 : countUnsent())
  }
  const { isResized, keep } = useReadingPlace(isReadingBack)
  /** Called when the input bar has moved. */
  const follow = async () => (await keep()) || goBottom()
  let hasUnseen = false
  function markRead() {
    // The newest arrived message stands above the unsent ones, so it may be in sight even far from the end.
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
    // An unsent message that the service has was sent after all: only its answer was lost.
    for (const unsent of unsentIn(target))
      if (messages.some(({ messageUId }) => messageUId === unsent.messageUId)) forget(unsent)
    const wasReadingBack = isReadingBack()
    add([...messages, ...unsentIn(target)])
    if (!wasReadingBack) await goBottom()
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
      // Keeps what the user was reading in sight, below the added messages.
      page.element.scrollTop += page.element.scrollHeight - height - (at ? 0 : 80)
      await new Promise<void>(resolve => page.afterPaint(resolve))
    }
  }
  const pull = usePullDown(loadOlder, '下拉加载...')

  function addNew({ message }: Pick<Events['addMessage'], 'message'>) {
    if (!isIn(target, message)) return
    const wasReadingBack = isReadingBack()
    add([message])
    if (message.sentStatus === 'SENDING' || !wasReadingBack) void goBottom(!!message.sentStatus)
  }
  page.on('addMessage', addNew)
  // Unlike `addMessage`, this event also comes for a chat below another.
  page.on('addLiaoTianLBEvent', ({ message }) => {
    addNew({ message })
    if (isIn(target, message)) markRead()
  })
  page.on('chatConnected', () => {
    if (hasFailed.value || unsentIn(target).length > 0) void loadLatest()
    // Marks messages that were read offline, unless the first ones are still loading.
    else if (lines.value.length) markRead()
  })

  storage.set('当前会话ID', target.targetId)
  page.onShown(() => {
    storage.set('当前会话ID', target.targetId)
    markRead()
  })
  // Messages that came while the app was in the background are seen only now.
  page.on('resume', markRead)
  void loadLatest()

  const retry = () => (oldest === -1 ? loadLatest() : loadOlder())
  return { lines, batches, hasNoMore, hasFailed, isResized, retry, follow, isReadingBack }
}
