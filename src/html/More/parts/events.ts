import type { DoctorProfileRecord } from '@/script/rows/me'

declare module '@/shell/events' {
  interface Events {
    // The user centre
    /** The editor has saved something. Its window sends `updateUserMess` when it closes. */
    changeUserMess: undefined
    updateUserMess: undefined
    sendUserCode: { UserCode: string }

    /** Reminders of new messages. */
    refreshDoctorXiaoXiTX: Pick<
      DoctorProfileRecord,
      'JieShouXXTZ' | 'ShengYinZD' | 'MianDaRao' | 'KaiShiSJ' | 'JieShuSJ'
    >

    // The unlock pattern
    /** `pattern`: digest of the new pattern, '' if the lock was turned off. */
    PatternLockColsed: { close: boolean; pattern: string }
    IsUsePatternLock: { isUsed: boolean }
    SetStyle: { close: boolean }
    /** The user has forgotten the pattern. */
    ClearPatternLock: { isClearPatternLock: true }

    OpenBianJiOrSave: { bianJieOrSave: boolean }
  }
}
