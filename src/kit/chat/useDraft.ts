import { customRef, type Ref } from 'vue'
import { afterWord } from '@/shell/inputMethod'
import { storage } from '@/shell/storage'

const drafts = () => storage.get<Record<string, string>>('drafts') ?? {}

const draftOf = (conversation: string) =>
  customRef<string>((track, trigger) => ({
    get() {
      track()
      return drafts()[conversation] ?? ''
    },
    set(now) {
      storage.set('drafts', { ...drafts(), [conversation]: now || undefined })
      trigger()
    }
  }))
const known = new Map<string, Ref<string>>()

/** Takes out of a field what has been sent. What was written meanwhile stays, behind it or in its place. */
export function takeSent(text: Ref<string>, sent: string): void {
  const take = () => void (text.value.startsWith(sent) && (text.value = text.value.slice(sent.length)))
  take()
  afterWord(text, take)
}

/**
 * What is written in a conversation but not sent yet: it waits there, whatever comes between. Once it has been sent
 * it is gone, also when its page is closed by then or open anew.
 */
export function useDraft(conversation: string): Ref<string> {
  const draft = known.get(conversation) ?? draftOf(conversation)
  known.set(conversation, draft)
  return draft
}
