import { computed, nextTick, ref, shallowRef } from 'vue'
import { arrivedMessagesBottom, scrollToLatestMessage } from '@/kit/chat/showLatest'
import { usePullDown } from '@/kit/list/usePullDown'
import { chat } from '@/shell/chat'
import { removeFromOutbox, isInConversation, readUnsentMessagesIn } from '@/shell/chatOutbox'
import type { ChatMessage, LostMessage, ChatTarget } from '@/shell/chatTypes'
import type { EventPayloads } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { toBatches, withMessages, type MessageLine } from './lines'
import { useReadingPlace } from './useReadingPlace'
import { useReadMark } from './useReadMark'

const PAGE_SIZE = 20
/** Older messages drawn at a time, so that the page stays responsive. */
const BATCH_SIZE = 5
/** Height in px of the older messages that comes into sight at once. */
const REVEALED_HEIGHT = 80

/** The lines of a conversation: the latest, older ones on a pull-down, and all that come while it is open. */
export function useHistory(chatTarget: ChatTarget) {
  const page = usePage()
  const lines = shallowRef<MessageLine[]>([])
  const hasLoadedAll = ref(false)
  const loadFailed = ref(false)
  /** Id of the oldest message that was loaded, if any was. */
  let oldestMessageId: number | undefined
  /** Ids of the messages after which a new batch begins. */
  const batchEndIds = new Set<number>()
  const batches = computed<MessageLine[][]>(previousBatches =>
    toBatches(lines.value, batchEndIds, previousBatches)
  )

  const mergeMessages = (messages: (ChatMessage | LostMessage)[]) =>
    (lines.value = withMessages(lines.value, messages))
  /** Whether the user reads older messages, over a screen above the end. New ones must not scroll the page then. */
  const isScrolledUp = () => {
    const { scrollHeight, scrollTop, clientHeight } = page.element
    return scrollHeight - scrollTop > 2 * clientHeight
  }
  const countUnsentLines = () => lines.value.filter(({ message }) => message.sentStatus).length
  /** Scrolls to the last arrived message, or to the very end for the user's own unsent one. */
  async function goBottom(isUnsent = false) {
    await nextTick()
    scrollToLatestMessage(page.element, isUnsent ? 0 : countUnsentLines())
  }
  const { wasRotated, restorePlace } = useReadingPlace(isScrolledUp)
  /** Called when the input bar has moved. */
  const adjustScroll = async () => (await restorePlace()) || goBottom()

  storage.set('当前会话ID', chatTarget.targetId)
  page.onShown(() => storage.set('当前会话ID', chatTarget.targetId))
  /** The newest arrived message stands above the unsent ones, so it may be in sight even far from the end. */
  const isNewestInSight = () =>
    !isScrolledUp() || arrivedMessagesBottom(page.element, countUnsentLines()) <= page.element.clientHeight
  const markReadIfSeen = useReadMark(chatTarget, isNewestInSight)

  /** Loads the messages before a known one, or else the latest. */
  async function loadMessages(beforeMessageId?: number) {
    const { result } = await chat.getHistoryMessages(chatTarget, beforeMessageId ?? -1, PAGE_SIZE)
    loadFailed.value = !result
    // The latest messages may load again after older ones.
    if (result?.length && (beforeMessageId !== undefined || oldestMessageId === undefined))
      oldestMessageId = result.at(-1)!.messageId
    return result
  }

  async function loadLatestMessages() {
    const messages = (await loadMessages()) ?? []
    // An unsent message that the service has was sent after all: only its answer was lost.
    for (const unsentMessage of readUnsentMessagesIn(chatTarget))
      if (messages.some(({ messageUId }) => messageUId === unsentMessage.messageUId))
        removeFromOutbox(unsentMessage)
    const wasScrolledUp = isScrolledUp()
    mergeMessages([...messages, ...readUnsentMessagesIn(chatTarget)])
    if (!wasScrolledUp) await goBottom()
    if (!loadFailed.value) markReadIfSeen()
  }

  async function loadOlderMessages() {
    const messages = await loadMessages(oldestMessageId)
    pullDownControl.end()
    if (!messages) return
    pullDownControl.showReloadTime()
    if (!messages.length) hasLoadedAll.value = true
    await insertOlderMessages(messages)
  }
  const pullDownControl = usePullDown(loadOlderMessages, '下拉加载...')

  async function insertOlderMessages(messages: ChatMessage[]) {
    for (let startIndex = 0; startIndex < messages.length && !page.closed; startIndex += BATCH_SIZE) {
      const batch = messages.slice(startIndex, startIndex + BATCH_SIZE)
      const previousHeight = page.element.scrollHeight
      batchEndIds.add(batch[0].messageId)
      mergeMessages(batch)
      await nextTick()
      // Keeps what the user was reading in sight, below the added messages.
      const addedHeight = page.element.scrollHeight - previousHeight
      page.element.scrollTop += addedHeight - (startIndex ? 0 : REVEALED_HEIGHT)
      await new Promise<void>(resolve => page.afterPaint(resolve))
    }
  }

  function addOrUpdateMessage({ message }: Pick<EventPayloads['addMessage'], 'message'>) {
    if (!isInConversation(chatTarget, message)) return
    const wasScrolledUp = isScrolledUp()
    mergeMessages([message])
    if (message.sentStatus === 'SENDING' || !wasScrolledUp) void goBottom(!!message.sentStatus)
  }
  page.on('addMessage', addOrUpdateMessage)
  // Unlike `addMessage`, this event also comes for a chat below another.
  page.on('addLiaoTianLBEvent', ({ message }) => {
    addOrUpdateMessage({ message })
    if (isInConversation(chatTarget, message)) markReadIfSeen()
  })
  page.on('chatConnected', () => {
    if (loadFailed.value || readUnsentMessagesIn(chatTarget).length > 0) void loadLatestMessages()
    // Marks messages that were read offline, unless the first ones are still loading.
    else if (lines.value.length) markReadIfSeen()
  })
  void loadLatestMessages()

  const retryLoad = () => (oldestMessageId === undefined ? loadLatestMessages() : loadOlderMessages())
  return { lines, batches, hasLoadedAll, loadFailed, wasRotated, retryLoad, adjustScroll, isScrolledUp }
}
