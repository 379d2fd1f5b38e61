import { asNumber } from '@/script/serviceValue'
import { storage, type StorageKeyOf } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

interface Channel {
  icon: string
  page?: string
  /** Storage key that a push sets to 1. */
  unreadKey?: StorageKeyOf<0 | 1>
}

/** The entries of the message menu, in order. All but the first only show if the hospital's settings name them. */
export const channels = {
  系统消息: { icon: 'icon-bell' },
  会诊消息: { icon: 'icon-consult', page: 'html/Message/HuiZhenList_win' },
  会话消息: { icon: 'icon-messages', page: 'html/IM/IMLiaoTianLB_win' },
  图文咨询: { icon: 'icon-picture', page: 'html/YiDongZj/ydzj_LiaoTianLB_win', unreadKey: '新的未读消息' },
  危急值消息: { icon: 'icon-critical', page: 'html/WeiJiZhi/WeiJiZhiList_win', unreadKey: '危机值推送' },
  抗生素审批: { icon: 'icon-antibiotic', page: 'html/Message/KangShengSuList_win', unreadKey: '抗生素审批' }
} satisfies Record<string, Channel>

export const hasNews = ({ unreadKey }: Channel) => !!unreadKey && (asNumber(storage.get(unreadKey)) ?? 0) > 0

export function openChannel({ page, unreadKey }: Channel): void {
  if (unreadKey) storage.set(unreadKey, 0)
  if (page) openWindow({ page })
}
