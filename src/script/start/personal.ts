import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { clearNotices } from '@/shell/notices'
import { restartOtherTabs } from '@/shell/persist'
import { preferences } from '@/shell/preferences'
import { storage, type StorageKey } from '@/shell/storage'
import { getEmailCachePath } from '../addresses'
import { dateToStr } from '../dates'
import { signInKeys } from './sessionProfile'

/**
 * Storage keys that stay when another user signs in, besides `CS_...`: those of the phone, and those that the new
 * sign-in has just written. All others are deleted, such as settings and drafts: a feature need not name its keys.
 */
const keysToKeep: StorageKey[] = [
  ...signInKeys,
  'staffCacheOwner',
  'LoginedAppVersion',
  'YunXiuFSJ',
  'PicServerPath',
  'PicClientPath',
  'ZhenDuanKuCached',
  'vue_model_header_height'
]
const personalPreferenceKeys = ['UserDeptList', 'PatternLock']
const personalPaths = ['Contacts.txt', getEmailCachePath(), 'image/', 'voice/']

function isPersonal(table: string, key: string): boolean {
  if (table === 'storage') return !key.startsWith('CS_') && !(keysToKeep as string[]).includes(key)
  return (table === 'preferences' ? personalPreferenceKeys : personalPaths).some(prefix =>
    key.startsWith(prefix)
  )
}

/**
 * Removes photos, voice clips and what was typed into forms, but no files that unsent messages need. With
 * `olderThan`, only what is older.
 */
export async function removeDraftsAndMedia(olderThan?: Date): Promise<void> {
  for (const key of storage.keys())
    if (key.startsWith('typed ') && !(olderThan && storage.get(key as `typed ${string}`)!.at > +olderThan))
      storage.remove(key)
  const outboxText = JSON.stringify(storage.get('chatOutbox') ?? [])
  function mustKeepFile(path: string) {
    // File names contain the time of creation, some in milliseconds and some as a date.
    const createdAt = /\d{13,14}/.exec(path)?.[0] ?? ''
    const isDate = createdAt.length === 14
    const isRecent =
      olderThan && createdAt >= (isDate ? dateToStr(olderThan, 'yyyyMMddhhmmss') : String(+olderThan))
    return isRecent || outboxText.includes(files.toLocalPath(path))
  }
  // Removed one by one: thousands at once would delay all other reading and saving.
  for (const path of ['image', 'voice'].flatMap(folder => files.list(folder)))
    if (!mustKeepFile(path)) await files.remove(path)
}

export function removeFormerUserData(): void {
  clearNotices()
  for (const key of storage.keys()) if (isPersonal('storage', key)) storage.remove(key)
  for (const key of personalPreferenceKeys) preferences.remove(key)
  for (const path of personalPaths) void files.remove(path)
  downloads.clearList()
  void restartOtherTabs(isPersonal)
}
