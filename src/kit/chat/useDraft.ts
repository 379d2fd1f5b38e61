import { customRef, type Ref } from 'vue'
import { repeatAfterComposition } from '@/shell/inputMethod'
import { storage } from '@/shell/storage'

const storedDrafts = () => storage.get('drafts') ?? {}

const createDraftRef = (conversationId: string) =>
  customRef<string>((track, trigger) => ({
    get() {
      track()
      return storedDrafts()[conversationId] ?? ''
    },
    set(text) {
      storage.set('drafts', { ...storedDrafts(), [conversationId]: text || undefined })
      trigger()
    }
  }))
const draftRefs = new Map<string, Ref<string>>()

/** Removes the sent text from an input field. What the user has typed since, after that text or instead, stays. */
export function removeSentText(text: Ref<string>, sentText: string): void {
  const removeFromField = () =>
    void (text.value.startsWith(sentText) && (text.value = text.value.slice(sentText.length)))
  removeFromField()
  repeatAfterComposition(text, removeFromField)
}

/** The unsent text of a conversation, kept on the phone. Its pages share the text: once sent, it is gone from all. */
export function useDraft(conversationId: string): Ref<string> {
  const draft = draftRefs.get(conversationId) ?? createDraftRef(conversationId)
  draftRefs.set(conversationId, draft)
  return draft
}
