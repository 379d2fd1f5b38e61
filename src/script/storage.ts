import type { ServiceValue } from './serviceValue'
import type { ChatPatient } from './rows/chat'
import type { ClientSettings, SessionProfile } from './rows/session'

declare module '@/shell/storage' {
  interface StoredValues extends SessionProfile, ClientSettings {
    用户头像服务器地址: string
    /** No page writes it. */
    医院ID: ServiceValue
    /** The user whose caches are on the phone, as `signedInUserId` tells it. */
    staffCacheOwner: string
    YongHuKSCached: 1
    ContactsCached: 1 | ''
    /** The days on which the departments and the staff directory were fetched. */
    YongHuKSDay: string
    ContactsDay: string
    /** The version whose introduction the user has seen. */
    LoginedAppVersion: string
    FirstAddMainGg: 'Yes' | 'No'
    /** No page reads it. */
    CS_ShouCiDL: 'NO'

    当前会话ID: string
    /** The case to share in a chat. It can be opened for `YouXiaoTS` days. */
    当前病历病人: ChatPatient & { YouXiaoTS: number }
    /** The patient to whom a text is being sent, such as "患者周建国". */
    textUnderWay: string
  }
}
