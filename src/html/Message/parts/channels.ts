import { asNumber } from '@/script/loose'
import { storage, type KeyOf } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

interface Channel {
  icon: string
  page?: string
  /** Storage key that a push sets to 1. */
  flag?: KeyOf<0 | 1>
}

/** The entries of the message menu, in order. All but the first only show if the hospital's settings name them. */
export const channels = {
  系统消息: { icon: 'icon-bell' },
  会诊消息: { icon: 'icon-consult', page: 'html/Message/HuiZhenList_win' },
  会话消息: { icon: 'icon-messages', page: 'html/IM/IMLiaoTianLB_win' },
  图文咨询: { icon: 'icon-picture', page: 'html/YiDongZj/ydzj_LiaoTianLB_win', flag: '新的未读消息' },
  危急值消息: { icon: 'icon-critical', page: 'html/WeiJiZhi/WeiJiZhiList_win', flag: '危机值推送' },
  抗生素审批: { icon: 'icon-antibiotic', page: 'html/Message/KangShengSuList_win', flag: '抗生素审批' }
} satisfies Record<string, Channel>

export const hasNews = ({ flag }: Channel) => !!flag && (asNumber(storage.get(flag)) ?? 0) > 0

export function openChannel({ page, flag }: Channel): void {
  if (flag) storage.set(flag, 0)
  if (page) openWindow({ page })
}
