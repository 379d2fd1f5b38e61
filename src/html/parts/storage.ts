import type { TappedPush } from './tappedPushes'

declare module '@/shell/storage' {
  interface StoredValues {
    tappedPushes: TappedPush[]

    // Flags of the message centre, 1 after a push
    新的未读消息: 0 | 1
    危机值推送: 0 | 1
    抗生素审批: 0 | 1

    // Minutes of the last prompts, as "202606010830"
    ydzj_havetwzxTime: string
    ydzj_havewzTime: string
    ydzj_havefzpyTime: string

    // Groups whose pushes the phone gets. No page writes them.
    JiGuangKSID: string
    JiGuangYSZH: string

    /** When the app was last repaired. */
    YunXiuFSJ: string
  }
}
