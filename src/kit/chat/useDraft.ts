import { customRef, type Ref } from 'vue'
import { afterComposition } from '@/shell/inputMethod'
import { storage } from '@/shell/storage'

const drafts = () => storage.get('drafts') ?? {}

const draftOf = (conversation: string) =>
  customRef<string>((track, trigger) => ({
    get() {
      track()
      return drafts()[conversation] ?? ''
    },
    set(text) {
      storage.set('drafts', { ...drafts(), [conversation]: text || undefined })
      trigger()
    }
  }))
const known = new Map<string, Ref<string>>()

/** Removes the sent text from an input field. What the user has typed since, after that text or instead, stays. */
export function removeSent(text: Ref<string>, sent: string): void {
  const remove = () => void (text.value.startsWith(sent) && (text.value = text.value.slice(sent.length)))
  remove()
  afterComposition(text, remove)
}

/** The unsent text of a conversation, kept on the phone. Its pages share the text: once sent, it is gone from all. */
export function useDraft(conversation: string): Ref<string> {
  const draft = known.get(conversation) ?? draftOf(conversation)
  known.set(conversation, draft)
  return draft
}
