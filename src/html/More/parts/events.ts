import type { DoctorProfileRecord } from '@/script/rows/me'

declare module '@/shell/events' {
  interface EventPayloads {
    // The user centre
    /** The editor has saved something. Its window sends `updateUserMess` when it closes. */
    changeUserMess: undefined
    updateUserMess: undefined
    /** No page listens. */
    sendUserCode: { UserCode: string }

    /** Settings for the reminders of new messages. */
    refreshDoctorXiaoXiTX: Pick<
      DoctorProfileRecord,
      'JieShouXXTZ' | 'ShengYinZD' | 'MianDaRao' | 'KaiShiSJ' | 'JieShuSJ'
    >

    // The unlock pattern
    /** The lock was turned on or off, or its pattern changed. `pattern` is the new digest, '' if the lock is off. */
    PatternLockColsed: { close: boolean; pattern: string }
    /** The user has forgotten the pattern. */
    ClearPatternLock: { isClearPatternLock: true }
    /** No page listens. */
    IsUsePatternLock: { isUsed: boolean }
    /** No page listens. */
    SetStyle: { close: boolean }

    /** Whether the sample page of a doctor is being edited. */
    OpenBianJiOrSave: { bianJieOrSave: boolean }
  }
}
