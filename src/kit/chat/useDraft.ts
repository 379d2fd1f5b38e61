import { ref, watch } from 'vue'
import { storage } from '@/shell/storage'

const drafts = () => storage.get<Record<string, string>>('drafts') ?? {}

/** What is written in a conversation but not sent yet: it waits there, whatever comes between. */
export function useDraft(conversation: string) {
  const text = ref(drafts()[conversation] ?? '')
  watch(text, now => storage.set('drafts', { ...drafts(), [conversation]: now || undefined }))
  return text
}
