import type { PickerPerson } from './picker'

declare module '@/shell/storage' {
  interface StoredValues {
    /** Window that 返回 in a chat leads to; '' for the one below the chat. */
    聊天发起win: string
    /** Window and frame of the chat that a case is chosen for. */
    病历发起win: string
    病历发起frame: string
    IMselectPeople: PickerPerson[]
  }
}
