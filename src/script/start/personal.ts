import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { clearNotices } from '@/shell/notices'
import { restartOtherTabs } from '@/shell/persist'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { getEmailCachePath } from '../addresses'
import { dateToStr } from '../dates'
import { signInKeys } from './sessionProfile'

/**
 * What belongs to the phone, or was written by the sign-in just made. Every other key of storage is taken for the
 * person's own: chosen patients, departments, settings, drafts. A feature need not name its keys.
 */
const sharedKeys = [
  ...signInKeys,
  'staffCacheOwner',
  'LoginedAppVersion',
  'YunXiuFSJ',
  'PicServerPath',
  'PicClientPath',
  'ZhenDuanKuCached',
  'vue_model_header_height'
]
const personalPreferences = ['UserDeptList', 'PatternLock']
const personalFiles = ['Contacts.txt', getEmailCachePath(), 'image/', 'voice/']

function isPersonal(table: string, key: string): boolean {
  if (table === 'storage') return !key.startsWith('CS_') && !sharedKeys.includes(key)
  return (table === 'preferences' ? personalPreferences : personalFiles).some(start => key.startsWith(start))
}

/**
 * Photos and clips go with whoever made them, but for those that unsent messages wait with, and so does what was typed
 * into forms; with `before`, only older ones do.
 */
export async function forgetRecordings(before?: Date): Promise<void> {
  for (const key of storage.keys())
    if (key.startsWith('typed ') && !(before && storage.get(key).at > +before)) storage.remove(key)
  const unsent = JSON.stringify(storage.get('chatOutbox') ?? [])
  // Their names tell when they were made, some in milliseconds and some as a date.
  const limits = before ? [String(before.getTime()), dateToStr(before, 'yyyyMMddhhmmss')] : []
  function isKept(path: string) {
    const made = /\d{13,14}/.exec(path)?.[0] ?? ''
    return (
      limits.some(limit => limit.length === made.length && limit <= made) ||
      unsent.includes(files.localPath(path))
    )
  }
  // One by one: thousands at once would hold up all else that is read and saved.
  for (const path of ['image', 'voice'].flatMap(folder => files.list(folder)))
    if (!isKept(path)) await files.remove(path)
}

/** Leaves nothing of the former person to the one who has signed in now. */
export function forgetFormerPerson(): void {
  clearNotices()
  for (const key of storage.keys()) if (isPersonal('storage', key)) storage.remove(key)
  for (const key of personalPreferences) preferences.remove(key)
  for (const file of personalFiles) void files.remove(file)
  downloads.forget()
  void restartOtherTabs(isPersonal)
}
