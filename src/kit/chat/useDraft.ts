import { customRef, type Ref } from 'vue'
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

/** What stays in a field once its text has been sent: whatever was written meanwhile, behind it or in its place. */
export const withoutSent = (text: string, sent: string) =>
  text.startsWith(sent) ? text.slice(sent.length) : text

/**
 * What is written in a conversation but not sent yet: it waits there, whatever comes between. Once it has been sent
 * it is gone, also when its page is closed by then or open anew.
 */
export function useDraft(conversation: string): Ref<string> {
  const draft = known.get(conversation) ?? draftOf(conversation)
  known.set(conversation, draft)
  return draft
}
