import type { Loose } from './loose'
import type { ChatPatient } from './rows/chat'
import type { ClientSettings, SessionProfile } from './rows/session'

declare module '@/shell/storage' {
  interface Stored extends SessionProfile, ClientSettings {
    用户头像服务器地址: string
    /** No page writes it. */
    医院ID: Loose
    /** The user whose caches are on the phone, as `signedInUser` tells it. */
    staffCacheOwner: string
    YongHuKSCached: 1
    ContactsCached: 1 | ''
    /** The version whose first pages the user has seen. */
    LoginedAppVersion: string
    FirstAddMainGg: 'Yes' | 'No'
    CS_ShouCiDL: 'NO'

    当前会话ID: string
    /** The case to share in a chat, for so many days. */
    当前病历病人: ChatPatient & { YouXiaoTS: number }
    /** Receiver of a message to a patient that is being sent. */
    textUnderWay: string
  }
}
